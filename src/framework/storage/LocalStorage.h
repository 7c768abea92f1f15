#pragma once
#include "framework/core/Event.h"
#include "framework/timing/TimingManager.h"

#include <cstdint>
#include <map>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

namespace Vek
{
using StoredValue = std::variant<std::monostate, bool, std::int64_t, double, std::string>;

class ILocalStorageParam
{
public:
    virtual ~ILocalStorageParam() = default;
    virtual const std::string& Key() const = 0;
    virtual StoredValue Stored() const = 0;
    virtual void SetStored(const StoredValue& value) = 0;
    virtual bool IsDirty() const = 0; // changed in this run
};

// Named values of the framework and the online game, stored under one key of the preferences. They are loaded on first
// use. Changes are saved whenever the application is paused, resumed or closed, or its window gains or loses focus.
class LocalStorage : public StaticSingleton<LocalStorage>
{
public:
    static constexpr const char* PlayerPrefsKey = "b";
    static constexpr const char* UnreadableKey = "b_unreadable"; // backup of data that couldn't be read
    LocalStorage();
    void Add(ILocalStorageParam& param);
    void Remove(ILocalStorageParam& param);
    void Load();
    void Save();

private:
    void Restore(ILocalStorageParam& param) const;
    std::map<std::string, StoredValue> _loadedValues;
    bool _isLoaded = false;
    std::vector<ILocalStorageParam*> _params;
    EventObserver<ApplicationEvent> _appEventObserver;
};

void LogWrongType(const StoredValue& value, std::string_view type);

// A value in LocalStorage: a string, bool, integer or float.
template <class T>
class LocalStorageParam : public ILocalStorageParam
{
public:
    explicit LocalStorageParam(std::string key, T defaultValue = {})
        : _key(std::move(key)), _defaultValue(defaultValue), _currentValue(std::move(defaultValue))
    {
        LocalStorage::Instance().Add(*this);
    }
    ~LocalStorageParam() override { LocalStorage::Instance().Remove(*this); }
    LocalStorageParam(const LocalStorageParam&) = delete;
    LocalStorageParam& operator=(const LocalStorageParam&) = delete;

    const T& Value()
    {
        if (!_isValid)
            LocalStorage::Instance().Load();
        return _isValid ? _currentValue : _defaultValue;
    }
    void SetValue(T value)
    {
        if (value == Value())
            return;
        _currentValue = std::move(value);
        _isValid = _isDirty = true;
    }
    const std::string& Key() const override { return _key; }
    bool IsDirty() const override { return _isDirty; }
    StoredValue Stored() const override { return Wide(_currentValue); }
    void SetStored(const StoredValue& value) override
    {
        _isValid = true;
        _isDirty = false;
        if (const Wide* stored = std::get_if<Wide>(&value); stored && Wide(T(*stored)) == *stored)
            _currentValue = T(*stored);
        else
            LogWrongType(value, TypeName<T>());
    }

private:
    static constexpr bool isPlain = std::is_same_v<T, std::string> || std::is_same_v<T, bool>;
    using Number = std::conditional_t<std::is_integral_v<T>, std::int64_t, double>;
    using Wide = std::conditional_t<isPlain, T, Number>; // the type that StoredValue has for T
    std::string _key;
    T _defaultValue, _currentValue;
    bool _isValid = false, _isDirty = false;
};
}
