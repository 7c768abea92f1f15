#pragma once
#include "engine/core/Templates.h"

#include <memory>

namespace Vek
{
struct SettingsAttribute // where the table of a settings class is stored, if not in data/tables/CLASS.json
{
    std::string_view Name; // empty: the class name
    std::string_view Path; // subfolder of data/tables, or empty
};

// Settings from a table in the game's data:
//   class NetworkSettings : public BaseSettings<NetworkSettings>
//   {
//   public:
//       static constexpr SettingsAttribute Attribute{"Network", "online"};      optional
//       int UdpPort = 5055;
//   };
//   DESCRIBE_RECORD(NetworkSettings, UdpPort);                 in the source file
template <class T>
class BaseSettings
{
public:
    static T& Instance() // logs missing tables and invalid values, and uses the defaults instead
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
