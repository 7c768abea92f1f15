#pragma once
#include "combat/PowerUpDial.h"
#include "engine/interface/Pointer.h"
#include "engine/maths/Maths.h"

class Animator;
class Image;
class Shape;
class Text;

// Round button of a power-up: icon, charges left, and a ring that fills while the power-up reloads. The icon and the
// count are only coloured while the power-up can be used. A clock replaces the count while power-ups are blocked.
class AbilityButtonGamma : public PowerUpDial, public PointerReceiver
{
public:
    void SetCount(int count) override;
    void SetReloadState(float loaded) override;
    void SetBlocked(bool on); // on: power-ups aren't allowed yet
    void Click() override;
    void Refuse() override;
    void ShowKick(bool on, bool isBackward); // on: the button kicks the ball instead

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnPress(const Pointer& pointer) override;
    void Show();
    Ref<Image> icon, reloadIndicator;
    Ref<Shape> plate; // behind the count
    Ref<Text> label;
    Ref<Animator> _anim;
    Color ready; // colour while usable, from the template
    int count = -1;
    bool isBlocked = false, isReady = true;
    std::string iconBeforeKick; // icon of the power-up while the kick icon is shown, otherwise empty
};
