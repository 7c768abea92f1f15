#include "framework/storage/DeviceId.h"

#include "engine/storage/Preferences.h"

#include <algorithm>
#include <array>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <random>

namespace Vek
{
static constexpr std::string_view _glyphRange = "QWERTYUIOPASDFGHJKLZXCVBNMqwertyuiopasdfghjklzxcvbnm0123456789";
static constexpr std::string_view _storageKey = "_unic_device_id_";

std::string DeviceId::Value()
{
    if (!InvalidUID(PlatformUid))
        return PlatformUid;
    if (!Preferences::Has(_storageKey))
    {
        Preferences::SetText(_storageKey, GenerateUID());
        Preferences::Save();
    }
    return Preferences::GetText(_storageKey);
}

std::string DeviceId::For(std::string_view serverAddress)
{
    const std::string id = Value();
    std::array<unsigned char, 32> digest{};
    HMAC(EVP_sha256(), id.data(), int(id.size()), reinterpret_cast<const unsigned char*>(serverAddress.data()),
         serverAddress.size(), digest.data(), nullptr);
    std::string uid;
    for (const unsigned char byte : digest)
        uid += _glyphRange[byte % _glyphRange.size()];
    return uid;
}

bool DeviceId::InvalidUID(std::string_view uid)
{
    static constexpr std::string_view invalid[] = {
        "",
        "00000000000000000000000000000000",
        "cd9e459ea708a948d5c2f5a6ca8838cf",
        "21371d265b5711b289344b479f583909",
        "a739e25e1b02fac2c9d8f5d10fbc8856",
        "5284047f4ffb4e04824a2fd1d1f0cd62",
    };
    return std::find(std::begin(invalid), std::end(invalid), uid) != std::end(invalid);
}

std::string DeviceId::GenerateUID()
{
    std::random_device entropy; // not the game's random generator: the id must be unpredictable
    std::uniform_int_distribution<std::size_t> glyph(0, _glyphRange.size() - 1);
    std::string uid(32, ' ');
    std::generate(uid.begin(), uid.end(), [&] { return _glyphRange[glyph(entropy)]; });
    return uid;
}
}
