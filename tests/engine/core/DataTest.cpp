#include <gtest/gtest.h>

#include "Probe.h"

#include "engine/core/Copier.h"
#include "engine/core/DataFolder.h"

enum class Shade
{
    Dark,
    Light
};
namespace
{
struct Loot
{
    Ref<Object> prefab;
    int chance = 1;
};
}
DESCRIBE_RECORD(Loot, prefab, chance);

class Gate : public Component
{
public:
    Ref<Gate> next;
    Ref<Object> outside;
    int index = 0;
    float width = 1;
    Shade shade = Shade::Dark;
    std::vector<Loot> items;
    Actions tap;
    std::string said;
    int runtime = 0;
    void Say(const std::string& text) { said += text; }
    void Double(int value) { runtime = 2 * value; }
};
DESCRIBE_CHECK(Gate, index, Within<0, 50>);
DESCRIBE(Gate, Component, next, outside, index, width, shade, items, tap, Say, Double);

struct Written // overrides a data file during its lifetime
{
    std::string path;
    Written(std::string_view path, std::string_view text) : path(path) { OverrideData(path, std::string(text)); }
    ~Written() { OverrideData(path, std::nullopt); }
};

static std::vector<std::string> ErrorsOf(const std::function<void()>& action)
{
    std::vector<std::string> errors;
    LogSink before = SetLogSink(
        [&](LogLevel level, std::string_view line)
        {
            if (level == LogLevel::Error)
                errors.emplace_back(line);
        });
    action();
    SetLogSink(std::move(before));
    return errors;
}

TEST_F(CoreTest, ScenesInstantiateTemplatesAndResolveReferences)
{
    const Written templates("templates/ZzGate.txt", R"(
/ZzGate Gate width=3 next=Lamp
  /Lamp position=0,2,0 Gate index=9   // a lamp
/ZzWide =ZzGate Gate width=8
  .Lamp Gate index=10
)");
    const Written scene("scenes/ZzTest.txt", R"(
/First =ZzGate position=0,0,40 rotation=90 Gate next=Second items=[{prefab=@ZzWide chance=2}
    {prefab=none}]
  tap=[Second:Say("two words") Second:Double(*) Second:SetActive(false)]
/Second =ZzWide Gate next=First shade=Light outside=.
)");
    World::Load("ZzTest");
    Frame();
    ASSERT_TRUE(World::IsLoaded("ZzTest"));
    Gate& first = *World::Find("First")->Get<Gate>();
    Gate& second = *World::Find("Second")->Get<Gate>();
    EXPECT_EQ(first.next, &second);
    EXPECT_EQ(second.next, &first);
    EXPECT_EQ(second.outside, &second.Owner());
    EXPECT_EQ(second.shade, Shade::Light);
    EXPECT_EQ(second.width, 8);
    EXPECT_NEAR(first.Owner().Yaw(), 90, 1e-2);
    EXPECT_EQ(second.Owner().Find("Lamp")->Get<Gate>()->index, 10);
    ASSERT_EQ(first.items.size(), 2u);
    EXPECT_EQ(first.items[0].prefab, FindTemplate("ZzWide"));

    first.tap.Run(21);
    EXPECT_EQ(second.said, "two words");
    EXPECT_EQ(second.runtime, 42);
    EXPECT_FALSE(second.Owner().IsActive());

    // Copying a live object: references within its tree point into the copy, others stay the same, and fields that
    // aren't described start with their defaults.
    Gate& copy = Copy(Template<Gate>("ZzGate"), Vector3(1, 2, 3), NoTurn);
    EXPECT_EQ(copy.next, copy.Owner().Find("Lamp")->Get<Gate>());
    copy.outside = first.Owner();
    copy.runtime = 5;
    Gate& again = Copy(copy);
    EXPECT_EQ(again.next, again.Owner().Find("Lamp")->Get<Gate>());
    EXPECT_EQ(again.outside, &first.Owner());
    EXPECT_EQ(again.runtime, 0);
    EXPECT_EQ(again.Owner().Position(), Vector3(1, 2, 3));
}

TEST_F(CoreTest, DataErrorsNameFileLineAndField)
{
    const Written templates("templates/ZzBad.txt", R"(/ZzBad Gate tapp=3
  /A Gate index=two next=Nobody shade=Pink
  /B Gaate
  /C =ZzG
  /D Gate tap=A:Jump
    .Missing Gate
   /Deep
/ZzGood =ZzBad +Gate
  .A Probe
    /E Gate active=false index=99
)");
    std::vector<std::string> errors = ErrorsOf([] { LoadTemplates(); });
    std::sort(errors.begin(), errors.end());
    const std::vector<std::string> expected{
        "templates/ZzBad.txt:10: ZzGood/A/E.Gate: Gate has no field \"active\"; write it before the first component",
        "templates/ZzBad.txt:10: ZzGood/A/E.Gate: index: 99 is out of range; write 0 to 50",
        "templates/ZzBad.txt:1: ZzBad.Gate: Gate has no field \"tapp\"; write \"tap\"",
        "templates/ZzBad.txt:2: ZzBad/A.Gate: \"Pink\" is no Shade; write Dark, Light",
        "templates/ZzBad.txt:2: ZzBad/A.Gate: \"two\" is no whole number",
        "templates/ZzBad.txt:2: ZzBad/A.Gate: there is no \"Nobody\" with a Gate",
        "templates/ZzBad.txt:3: ZzBad/B: there is no component \"Gaate\"; write \"Gate\"",
        "templates/ZzBad.txt:4: there is no template \"ZzG\"; write ZzGood",
        "templates/ZzBad.txt:5: ZzBad/D.Gate: ZzBad/A has no operation \"Jump\"",
        "templates/ZzBad.txt:6: ZzBad/D has no object \"Missing\"",
        "templates/ZzBad.txt:7: indent by two spaces per level",
        "templates/ZzBad.txt:9: ZzGood/A: the template has no Probe here; write +Probe to add one",
    };
    EXPECT_EQ(errors, expected);
}

TEST_F(CoreTest, SurvivingObjectsPersistWhenAnotherSceneLoads)
{
    const Written one("scenes/ZzOne.txt", "/One Probe\n  /Inner Probe\n");
    const Written two("scenes/ZzTwo.txt", "/Two Probe\n");
    SceneLoad load = World::Load("ZzOne");
    EXPECT_FALSE(load.IsDone());
    Frame();
    EXPECT_TRUE(load.IsDone());
    World::Find("Inner")->MakePersistent();
    Probe::Take();
    std::string loaded;
    Referable listener;
    World::onSceneLoaded.Add(&listener,
                             [&](Scene& scene, bool additive)
                             {
                                 loaded += scene.Name() + (additive ? "+" : "");
                                 Probe::log += " |";
                             });
    World::Load("ZzTwo");
    World::RunFrame(0);
    EXPECT_EQ(Probe::Take(), "Oned Onex Twoc Twoe | Twos Innerf Twof Innerl Twol");
    World::Load("ZzOne", true);
    World::RunFrame(0);
    EXPECT_EQ(loaded, "ZzTwoZzOne+");
    EXPECT_EQ(World::ActiveScene().Name(), "ZzOne");
    EXPECT_EQ(World::ObjectCount(), 4);
    World::Unload("ZzOne");
    World::RunFrame(0);
    EXPECT_EQ(World::ObjectCount(), 2);
    EXPECT_EQ(ErrorsOf([] { World::Load("ZzNowhere"), World::RunFrame(0); }).size(), 1u);
    EXPECT_TRUE(World::IsLoaded("ZzTwo"));
}

TEST_F(CoreTest, JsonTablesFillRecords)
{
    const Written table("tables/zz.json", R"([{"chance": 3, "prefab": null}, /* two */ {"chance": 4}])");
    std::vector<Loot> loot;
    EXPECT_TRUE(ReadTable("tables/zz.json", loot));
    ASSERT_EQ(loot.size(), 2u);
    EXPECT_EQ(loot[1].chance, 4);
    const auto errorsOf = [&](std::string_view text)
    {
        const Written bad("tables/zzbad.json", text);
        return ErrorsOf([&] { ReadTable("tables/zzbad.json", loot); });
    };
    EXPECT_EQ(errorsOf("[{\"chance\": 3.5},\n {\"chanse\": 4},\n 5]"),
              (std::vector<std::string>{"tables/zzbad.json:1: \"3.5\" is no whole number",
                                        "tables/zzbad.json:2: Loot has no field \"chanse\"; write \"chance\"",
                                        "tables/zzbad.json:3: \"5\" is no Loot"}));
    std::vector<Vector4> points;
    const Written road("tables/zzroad.json", "[[0, 60, 16, 0],\n [0, 90, 16]]");
    EXPECT_EQ(ErrorsOf([&] { ReadTable("tables/zzroad.json", points); }),
              (std::vector<std::string>{"tables/zzroad.json:2: expected 4 numbers, found 3"}));
    EXPECT_EQ(errorsOf("[{\"prefab\": null\n \"chance\": 3}\n {}]"),
              (std::vector<std::string>{"tables/zzbad.json:1: missing comma after \"prefab\"",
                                        "tables/zzbad.json:2: missing comma after this value"}));
}

TEST_F(CoreTest, EveryTemplateAndSceneLoads)
{
    EXPECT_EQ(LoadTemplates(), 0);
    for (const std::string& path : ListData("scenes", ".txt"))
        EXPECT_TRUE(ErrorsOf(
                        [&]
                        {
                            const auto roots = ReadScene(path.substr(7, path.size() - 11));
                            for (Object* root : *roots)
                                root->Destroy();
                        })
                        .empty())
            << path;
}
