#include "engine/animation/Animator.h"
#include "flow/Preloader.h"
#include "Garage.h"
#include "garage/older/Gui.h"
#include "profile/Library.h"

using State = GUIAnimationStates;

struct OlderGarageTest : GarageTest
{
    void SetUp() override
    {
        GarageTest::SetUp();
        World::Load("OlderGarage");
        person.WaitFor("Main/Play");
        person.Wait(1.5f);
        if (person.Sees("Daily/OK"))
            person.Tap("Daily/OK");
        person.Wait(0.5f);
    }
    static ShopGUIControllerGamma& Garage() { return *Gui(); }
    static State Shown()
    {
        return State(Garage().Owner().Get<Animator>()->GetInt(ShopGUIControllerGamma::kAnimStateMain));
    }
    void Back()
    {
        person.Press(Key::Escape);
        person.Wait(1);
    }
};

TEST_F(OlderGarageTest, EveryScreenLeadsBackToTheMenu)
{
    struct Way
    {
        const char* button;
        State state;
        const char* picture;
    };
    Look("main");
    for (const Way& way :
         {Way{"Menu/Garage", State::customizatoin, "cars"}, Way{"Menu/Gears", State::customizatoin, "gears"},
          Way{"Menu/Arms", State::customizatoin, "weapons"}, Way{"Menu/Decor", State::customizatoin, "decor"},
          Way{"Menu/Missions", State::chellenges, "missions"}, Way{"Menu/Events", State::chellenges, "events"},
          Way{"Menu/Shop", State::shop, "shop"}, Way{"Main/Play", State::playMenu, "play"},
          Way{"Waiting/Info", State::mainMenuWithNews, "news"}})
    {
        SCOPED_TRACE(way.picture);
        person.Tap(way.button);
        person.Wait(1);
        Look(way.picture);
        EXPECT_EQ(Shown(), way.state);
        Back();
        EXPECT_EQ(Shown(), State::mainMenu);
    }
}
