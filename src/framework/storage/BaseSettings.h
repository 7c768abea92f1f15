#pragma once
#include "engine/core/Templates.h"

#include <memory>

namespace Vek
{
struct SettingsAttribute // where a settings table lies below data/tables
{
    std::string_view Name; // empty: the class's own
    std::string_view Path; // a folder; empty: none
};

// Settings that ship with the game as a table:
//   class NetworkSettings : public BaseSettings<NetworkSettings>
//   {
//   public:
//       static constexpr SettingsAttribute Attribute{"NetworkSettings", "settings"};
//       int UdpPort = 5055;
//   };
//   DESCRIBE_RECORD(NetworkSettings, UdpPort);                 in the source
template <class T>
class BaseSettings
{
public:
    static T& Instance() // with its defaults where the table is missing or wrong, which is logged
    {
        if (!_instance)
            LoadInstanceForResources();
        return *_instance;
    }
    static void SetInstance(T settings) { _instance = std::make_unique<T>(std::move(settings)); }
    static void LoadInstanceForResources() // anew
    {
        _instance = std::make_unique<T>();
        ReadTable(LoadingPath(), *_instance);
    }
    static std::string Name()
    {
        if constexpr (requires { T::Attribute; })
            if (!T::Attribute.Name.empty())
                return std::string(T::Attribute.Name);
        const std::string_view full = TypeName<T>();
        return std::string(full.substr(full.rfind(':') + 1));
    }
    static std::string LoadingPath()
    {
        std::string folder = "tables/";
        if constexpr (requires { T::Attribute; })
            if (!T::Attribute.Path.empty())
                folder += std::string(T::Attribute.Path) + '/';
        return folder + Name() + ".json";
    }

private:
    static inline std::unique_ptr<T> _instance;
};
}
