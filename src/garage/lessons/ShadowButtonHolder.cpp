#include "garage/lessons/ShadowButtonHolder.h"

#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"

void ShadowButtonHolder::Register()
{
    if (!lib)
        lib.emplace();
    if (Ref<ShadowButtonHolder>& place = (*lib)[shadowBtnKey]; !place && !shadowBtnKey.empty())
        place = this;
}

void ShadowButtonHolder::SetNewKey(const std::string& newKey)
{
    if (lib)
        lib->erase(shadowBtnKey);
    shadowBtnKey = newKey;
    Register();
}

Object* ShadowButtonHolder::GetOriginal(const std::string& key)
{
    if (!lib)
    {
        LogError("ShadowButtons Not Exists");
        return nullptr;
    }
    const auto found = lib->find(key);
    return found != lib->end() && found->second ? &found->second->Owner() : nullptr;
}

Object* ShadowButtonHolder::GetItem(const std::string& key, Object& willParent)
{
    const Object* const original = GetOriginal(key);
    if (!original && lib)
        LogError("Can't find shadow button with key: ", key);
    return original ? &CopyOver(*original, willParent) : nullptr;
}

Object& ShadowButtonHolder::CopyOver(const Object& original, Object& parent)
{
    Interface::LayOutNow(); // the parent might have been activated in this frame
    Object& copy = Copy(original, &parent, original.IsSwitchedOn());
    if (ShadowButtonHolder* holder = copy.Get<ShadowButtonHolder>())
        copy.Destroy(*holder);
    if (const Rectangle* from = original.Get<Rectangle>())
    {
        Rectangle& place = Rectangle::Of(copy);
        place.SetAnchors({0, 0});
        place.SetSize(from->Size());
    }
    copy.SetLocalScale(original.WorldScale() / parent.WorldScale());
    copy.SetPose(original.Position(), original.Rotation());
    return copy;
}

DESCRIBE(ShadowButtonHolder, Component, shadowBtnKey);
