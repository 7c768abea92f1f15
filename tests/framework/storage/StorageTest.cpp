#include "framework/storage/BaseSettings.h"
#include "framework/storage/DeviceId.h"
#include "framework/storage/LocalStorage.h"
#include "spare/ConfigStorage.h"

#include "../FrameworkTest.h"
#include "engine/storage/Preferences.h"
#include "framework/core/Encryptor.h"

using namespace Vek;
using testing::ElementsAre;

class FrameworkStorageTest : public FrameworkTest
{
protected:
    FrameworkStorageTest()
    {
        Files::SetPrivateFolder("");
        Preferences::Load();
        NextRun();
    }
    static void NextRun()
    {
        Preferences::Load();
        LocalStorage::ResetInstance();
    }
    static void LeaveApplication() { ApplicationEvent(ApplicationEvent::Type::ApplicationPaused).Launch(); }
};

TEST_F(FrameworkStorageTest, ValuesPersistAcrossRuns)
{
    {
        LocalStorageParam<std::string> server("choosedServerIp");
        LocalStorageParam<int> visits("visits", 3);
        LocalStorageParam<float> volume("volume", 0.5f);
        EXPECT_EQ(server.Value(), "");
        server.SetValue("");
        visits.SetValue(3);
        LeaveApplication();
        EXPECT_FALSE(Preferences::Has("b")); // nothing was changed
        server.SetValue("10.0.0.7");
        visits.SetValue(-4);
        volume.SetValue(0.1f);
        LeaveApplication();
    }
    NextRun();
    {
        LocalStorageParam<std::string> server("choosedServerIp");
        EXPECT_EQ(server.Value(), "10.0.0.7");
        LocalStorageParam<float> volume("volume", 0.5f); // registered after the store was read
        EXPECT_EQ(volume.Value(), 0.1f);
        server.SetValue("");
        LeaveApplication();
    }
    NextRun();
    LocalStorageParam<int> visits("visits"); // not used in the previous run
    LocalStorageParam<std::string> server("choosedServerIp", "none");
    EXPECT_EQ(visits.Value(), -4);
    EXPECT_EQ(server.Value(), "");
}

TEST_F(FrameworkStorageTest, UnreadableStoresAreBackedUp)
{
    for (const std::string& text : {std::string("no Base64!"), Base64Encode("no document")})
    {
        Preferences::SetText("b", text);
        Preferences::Save();
        NextRun();
        LocalStorageParam<std::string> server("choosedServerIp", "none");
        EXPECT_EQ(server.Value(), "none");
        server.SetValue("new");
        LeaveApplication();
        EXPECT_EQ(Preferences::GetText("b_unreadable"), text);
        EXPECT_NE(Preferences::GetText("b"), text);
    }
}

TEST_F(FrameworkStorageTest, ValuesOfAnotherTypeAreLoggedAndIgnored)
{
    {
        LocalStorageParam<std::string> name("name");
        name.SetValue("text");
        LocalStorageParam<int> large("large");
        large.SetValue(100000);
        LeaveApplication();
    }
    NextRun();
    LocalStorageParam<int> name("name", 7);
    LocalStorageParam<std::int16_t> large("large", 5);
    EXPECT_EQ(name.Value(), 7);
    EXPECT_EQ(large.Value(), 5);
    EXPECT_THAT(errors, testing::Contains("saved value = \"text\"  typeof string cant cast to T = int"));
}

TEST_F(FrameworkStorageTest, DuplicateKeysPreventSaving)
{
    LocalStorageParam<int> first("same"), second("same");
    first.SetValue(1);
    LeaveApplication();
    EXPECT_FALSE(Preferences::Has("b"));
    EXPECT_THAT(errors, ElementsAre("two local storage values have the key same"));
}

TEST_F(FrameworkStorageTest, DeviceIdIsPersistent)
{
    const std::string id = DeviceId::Value();
    EXPECT_THAT(id, testing::MatchesRegex("[A-Za-z0-9]+"));
    EXPECT_EQ(id.size(), 32u);
    Preferences::Load();
    EXPECT_EQ(DeviceId::Value(), id);
    EXPECT_NE(DeviceId::GenerateUID(), DeviceId::GenerateUID());
    EXPECT_TRUE(lines.empty() && errors.empty());
}

TEST_F(FrameworkStorageTest, DeviceIdIsDifferentForEachServer)
{
    const std::string one = DeviceId::For("192.0.2.7:5055");
    EXPECT_THAT(one, testing::MatchesRegex("[A-Za-z0-9]+"));
    EXPECT_EQ(one.size(), 32u);
    EXPECT_EQ(DeviceId::For("192.0.2.7:5055"), one);
    EXPECT_NE(DeviceId::For("192.0.2.7:5056"), one);
    EXPECT_NE(DeviceId::Value(), one);
    Preferences::SetText("_unic_device_id_", DeviceId::GenerateUID());
    EXPECT_NE(DeviceId::For("192.0.2.7:5055"), one) << "another player gets another ID";
}

namespace StorageTests
{
struct GameSettings : BaseSettings<GameSettings>
{
    static constexpr SettingsAttribute Attribute{"NetworkSettings", "settings"};
    int port = 7;
};
struct PlainSettings : BaseSettings<PlainSettings>
{
    int port = 7;
};
}
DESCRIBE_RECORD(StorageTests::GameSettings, port);
DESCRIBE_RECORD(StorageTests::PlainSettings, port);

TEST_F(FrameworkStorageTest, SettingsAreLoadedByNameAndHaveDefaults)
{
    using namespace StorageTests;
    EXPECT_EQ(GameSettings::LoadingPath(), "tables/settings/NetworkSettings.json");
    EXPECT_EQ(PlainSettings::LoadingPath(), "tables/PlainSettings.json");
    EXPECT_EQ(PlainSettings::Instance().port, 7);
    EXPECT_FALSE(errors.empty());
    PlainSettings::SetInstance({.port = 8});
    EXPECT_EQ(PlainSettings::Instance().port, 8);
}

TEST_F(FrameworkStorageTest, InvalidConfigurationsKeepThePreviousOnes)
{
    SyncDictionaryConfigStorage<int, std::string> shared;
    DictionaryConfigStorage<std::string, int> storage;
    storage.InitConfigs(R"({"ConfigVersion":3,"DefaultConfigId":"b","Configs":{"a":1,"b":2}})");
    storage.InitConfigs(R"({"ConfigVersion":4,"DefaultConfigId":"b","Configs":{"a":"x"}})");
    shared.InitConfigs(R"({"ConfigVersion":5,"DefaultConfigId":9,"Configs":{"9":"nine"}})");
    EXPECT_EQ(storage.ConfigVersion(), 3);
    EXPECT_EQ(storage.GetDefaultConfig(), 2);
    EXPECT_EQ(storage.ConfigCollection.GetFirstExistingConfig(), 1);
    EXPECT_EQ(storage.GetConfig("c"), std::nullopt);
    storage.Replace("c", 7);
    EXPECT_EQ(storage.GetConfig("c"), 7);
    EXPECT_EQ(shared.GetDefaultConfig(), "nine");
    EXPECT_EQ(errors.size(), 1u);
}
