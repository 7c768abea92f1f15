#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Button;
class Fade;
class Graphic;

// Locks an entry of the play menu under a cover until the last lesson has shown what it is for.
class UI_GameModeTutorDisabler : public Component
{
public:
    static void Open() { onOpen(); } // all of them
    static inline Signal<> onOpen, onFinishShowAnimation;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void SetShow(bool isShow);
    void OpenAnim() { StartRoutine(Reveal()); }
    Routine Reveal();
    Ref<Object> big;                 // the cover
    Ref<Graphic> mvp1, mvp2, border; // what the entry is decorated with
    Ref<Fade> cover;
    Ref<Button> btn;
};
