#pragma once
// Buttons before a flat camera: pictures that change while they are held or cannot be used.
#include "ui/TouchManager2D.h"

class Image;
class Text;
enum class Key : std::uint8_t;

class SpriteButton : public TouchRecivers2d
{
public:
    std::string spriteNormal, spritePressed, spriteDisabled;
    Ref<Text> label;
    Ref<Image> icon;
    Ref<ButtonClickReciver> reciver; // hears of its clicks
    std::string hotKey;              // "space"; presses it too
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

class SpriteButtonHold : public SpriteButton // clicks in every frame in which it is held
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
    Ref<Object> reloadIndicator; // grows while the ability loads
    void SetEnabled(bool isEn) override;
    void SetReloadState(float loaded) { reloadIndicator->SetLocalScale(Vector3(loaded)); }
};
