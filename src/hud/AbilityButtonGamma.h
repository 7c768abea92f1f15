#pragma once
#include "combat/PowerUpDial.h"
#include "engine/interface/Pointer.h"
#include "engine/maths/Maths.h"

class Animator;
class Image;
class Shape;
class Text;

// The dial of a power-up: what is mounted, how many charges are left, and a ring that fills while it loads. Icon and
// count have their colour only when a press does something; a clock stands for the count while nobody may fire.
class AbilityButtonGamma : public PowerUpDial, public PointerReceiver
{
public:
    void SetCount(int count) override;
    void SetReloadState(float loaded) override;
    void SetBlocked(bool on); // nobody may use power-ups yet
    void Click() override;
    void Refuse() override;
    void ShowKick(bool on, bool isBackward); // a press kicks the ball instead

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnPress(const Pointer& pointer) override;
    void Show();
    Ref<Image> icon, reloadIndicator;
    Ref<Shape> plate; // behind the count
    Ref<Text> label;
    Ref<Animator> _anim;
    Color ready; // as the template has it
    int count = -1;
    bool isBlocked = false, isReady = true;
    std::string kept; // its own icon, while it kicks
};
