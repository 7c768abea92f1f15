#pragma once
#include "engine/core/Templates.h"

#include <memory>

namespace Vek
{
struct SettingsAttribute // where a settings table is stored, below data/tables
{
    std::string_view Name; // empty: the class name
    std::string_view Path; // a subfolder, or empty
};

// Settings from a table in the game's data:
//   class NetworkSettings : public BaseSettings<NetworkSettings>
//   {
//   public:
//       static constexpr SettingsAttribute Attribute{"NetworkSettings", "settings"};
//       int UdpPort = 5055;
//   };
//   DESCRIBE_RECORD(NetworkSettings, UdpPort);                 in the source file
template <class T>
class BaseSettings
{
public:
    static T& Instance() // uses the defaults if the table is missing or invalid, which is logged
    {
        if (!_instance)
            LoadInstanceForResources();
        return *_instance;
    }
    static void SetInstance(T settings) { _instance = std::make_unique<T>(std::move(settings)); }
    static void LoadInstanceForResources() // reloads the table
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
