#include "engine/sound/AudioListener.h"

#include "engine/core/Object.h"
#include "engine/sound/Mixer.h"

static Ref<AudioListener> current;

void AudioListener::OnEnabled()
{
    current = this;
}

void AudioListener::OnLateFrame()
{
    if (!current || !current->IsRunning())
        current = this; // the previous one was removed or switched off
    if (current == this)
        Mixer::SetListener(Owner().Position(), Owner().Right());
}

DESCRIBE(AudioListener, Component);
