#include "combat/PowerUpText.h"

#include "combat/PowerUpsManager.h"
#include <charconv>

std::string PowerUpText::Number(float value)
{
    constexpr int digits = 7;
    const int before = value == 0 ? 1 : int(std::floor(std::log10(std::abs(value)))) + 1;
    char text[64];
    char* const end =
        std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, std::max(0, digits - before)).ptr;
    std::string number(text, end);
    if (number.find('.') != number.npos)
        number.erase(number.find_last_not_of('0') + 1);
    if (number.back() == '.')
        number.pop_back();
    return number;
}

namespace
{
using Manager = PowerUpsManager;

// Parses the fields one by one and records whether all were valid.
class Fields
{
public:
    explicit Fields(const std::string& text) : rest(text) { good = Next() == Manager::kActivation; }
    template <class T>
    void Take(T& value)
    {
        const std::string_view field = Next();
        const auto [end, error] = std::from_chars(field.data(), field.data() + field.size(), value);
        good = good && error == std::errc() && end == field.data() + field.size();
        if constexpr (std::is_floating_point_v<T>)
            good = good && std::isfinite(value);
    }
    bool AllGood() const { return good && ended; }

private:
    std::string_view Next()
    {
        good = good && !ended;
        const std::size_t end = std::min(rest.find(Manager::kParamsSeparator), rest.size());
        const std::string_view field = rest.substr(0, end);
        ended = end == rest.size();
        rest.remove_prefix(ended ? end : end + 1);
        return field;
    }
    std::string_view rest;
    bool good = true, ended = false;
};
}

std::string FireUse::Text() const
{
    constexpr char s = Manager::kParamsSeparator;
    return Join(Manager::kActivation, s, target, s, push, s, PowerUpText::Number(damage), s,
                PowerUpText::Number(hitTime));
}

std::optional<FireUse> FireUse::Read(const std::string& text)
{
    Fields fields(text);
    FireUse use;
    fields.Take(use.target), fields.Take(use.push), fields.Take(use.damage), fields.Take(use.hitTime);
    return fields.AllGood() && use.damage >= 0 ? std::optional(use) : std::nullopt;
}

std::string DropUse::Text() const
{
    constexpr char s = Manager::kParamsSeparator;
    using PowerUpText::Number;
    return Join(Manager::kActivation, s, owner, s, object, s, Number(place.x), s, Number(place.y), s, Number(place.z),
                s, Number(lifeTime), s, Number(value));
}

std::optional<DropUse> DropUse::Read(const std::string& text)
{
    Fields fields(text);
    DropUse use;
    fields.Take(use.owner), fields.Take(use.object);
    fields.Take(use.place.x), fields.Take(use.place.y), fields.Take(use.place.z);
    fields.Take(use.lifeTime), fields.Take(use.value);
    return fields.AllGood() && use.lifeTime >= 0 && use.value >= 0 ? std::optional(use) : std::nullopt;
}
