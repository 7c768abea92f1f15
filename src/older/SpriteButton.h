#pragma once
// Buttons for an orthographic camera. They change their sprite while they are pressed or disabled.
#include "older/TouchManager2D.h"

class Image;
class Text;
enum class Key : std::uint8_t;

class SpriteButton : public TouchRecivers2d
{
public:
    std::string spriteNormal, spritePressed, spriteDisabled;
    Ref<Text> label;
    Ref<Image> icon;
    Ref<ButtonClickReciver> reciver;
    std::string hotKey; // key that also clicks the button, such as "space"
    virtual void SetEnabled(bool isEn);

protected:
    bool TouchDown(Vector2 pixel, int fingerID) override;
    void TouchUp(Vector2 pixel, int fingerID) override;
    void Click() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    const std::string& Resting() const { return isEnabled ? spriteNormal : spriteDisabled; }
    void Resize(float scale);
    bool wasEn = true;
    Key key{};
};

// Clicks in every frame while it is held.
class SpriteButtonHold : public SpriteButton
{
    void TouchMove(Vector2 pixels) override;
    void TouchMoveTo(Vector2 pixel) override;
    void UpClick() override;
};

class AbilityButton : public SpriteButton
{
public:
    std::string onEnableIcon, onDisableIcon;
    Ref<Image> iconRenderer;
    Ref<Object> reloadIndicator; // scaled by SetReloadState
    void SetEnabled(bool isEn) override;
    void SetReloadState(float loaded) { reloadIndicator->SetLocalScale(Vector3(loaded)); }
};
