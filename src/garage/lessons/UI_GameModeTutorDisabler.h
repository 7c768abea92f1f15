#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Button;
class Fade;
class Graphic;

// Locks and covers a challenge in the play menu until the last garage tutorial has introduced the challenges.
class UI_GameModeTutorDisabler : public Component
{
public:
    static void Open() { onOpen(); } // unlocks all challenges
    static inline Signal<> onOpen, onFinishShowAnimation;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void SetShow(bool isShow);
    void OpenAnim() { StartRoutine(Reveal()); }
    Routine Reveal();
    Ref<Object> big;                 // the cover
    Ref<Graphic> mvp1, mvp2, border; // decoration, hidden while locked
    Ref<Fade> cover;
    Ref<Button> btn;
};
