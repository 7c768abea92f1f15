#include "older/SpriteButton.h"

#include "engine/input/Input.h"
#include "engine/interface/Image.h"

void SpriteButton::SetEnabled(bool isEn)
{
    isEnabled = isEn;
    if (icon && !spriteNormal.empty())
        icon->sprite = Resting();
}

void SpriteButton::Resize(float scale)
{
    if (Owner().LocalScale() != Vector3(0)) // scale 0 means hidden
        Owner().SetLocalScale(Vector3(scale));
}

bool SpriteButton::TouchDown(Vector2 pixel, int fingerID)
{
    if (!TouchRecivers2d::TouchDown(pixel, fingerID))
        return false;
    if (Image* face = Owner().Get<Image>(); face && !spritePressed.empty())
        face->sprite = spritePressed;
    else
        Resize(0.9f);
    return true;
}

void SpriteButton::TouchUp(Vector2 pixel, int fingerID)
{
    TouchRecivers2d::TouchUp(pixel, fingerID);
    if (Image* face = Owner().Get<Image>(); face && !spriteNormal.empty())
        face->sprite = Resting();
    Resize(1);
}

void SpriteButton::Click()
{
    if (reciver)
        reciver->ReciveClick(*this);
}

void SpriteButton::OnStarted()
{
    key = Input::KeyNamed(hotKey);
}

void SpriteButton::OnFrame()
{
    if (isEnabled != wasEn)
        SetEnabled(isEnabled);
    wasEn = isEnabled;
    if (isEnabled && key != Key::None && Owner().LocalScale() != Vector3(0) && Input::WentDown(key))
        Click();
}

// --- SpriteButtonHold

void SpriteButtonHold::TouchMove(Vector2 pixels)
{
    SpriteButton::TouchMove(pixels);
    Click();
}

void SpriteButtonHold::TouchMoveTo(Vector2 pixel)
{
    SpriteButton::TouchMoveTo(pixel);
    Click();
}

void SpriteButtonHold::UpClick()
{
    if (reciver)
        reciver->ReciveUpClick(*this);
}

// --- AbilityButton

void AbilityButton::SetEnabled(bool isEn)
{
    SpriteButton::SetEnabled(isEn);
    if (iconRenderer)
        iconRenderer->sprite = isEn ? onEnableIcon : onDisableIcon;
}

DESCRIBE(SpriteButton, TouchRecivers2d, spriteNormal, spritePressed, spriteDisabled, label, icon, reciver, hotKey);
DESCRIBE(SpriteButtonHold, SpriteButton);
DESCRIBE(AbilityButton, SpriteButton, onEnableIcon, onDisableIcon, iconRenderer, reloadIndicator);
