#include "framework/core/GlobalContext.h"

#include "../FrameworkTest.h"

using namespace Vek;
using testing::ElementsAre;

namespace Aerials
{
struct Radio : BaseManager<Radio>
{
};
struct Antenna : BaseManager<Antenna>
{
    Radio& radio = Radio::Instance(); // must have been added before
};
struct Counter : StaticSingleton<Counter>
{
    static inline int made = 0;
    int number = ++made;
};
}
using namespace Aerials;

class GlobalContextTest : public FrameworkTest
{
};

TEST_F(GlobalContextTest, FindsRegisteredManagers)
{
    GlobalContext& context = GlobalContext::Instance();
    EXPECT_FALSE(context.Exist<Radio>());
    EXPECT_THROW(
        {
            try
            {
                context.Get<Radio>();
            }
            catch (const std::exception& error)
            {
                EXPECT_STREQ(error.what(), "Manager not found: Aerials::Radio");
                throw;
            }
        },
        std::invalid_argument);
    Radio& radio = context.Add<Radio>();
    EXPECT_EQ(&Radio::Instance(), &radio);
    EXPECT_EQ(&context.Add<Antenna>().radio, &radio);
    EXPECT_THROW(context.Add<Radio>(), std::invalid_argument);
    EXPECT_EQ(&Radio::Instance(), &radio);
    EXPECT_TRUE(Radio::IsInitializedAsContext());
    EXPECT_FALSE(Radio::IsInitializedAsSingleton());
    EXPECT_TRUE(errors.empty());
}

TEST_F(GlobalContextTest, UnregisteredManagersAreSingletonsUntilOneIsRegistered)
{
    Radio& alone = Radio::Instance();
    EXPECT_EQ(&Radio::Instance(), &alone);
    EXPECT_TRUE(Radio::IsInitializedAsSingleton());
    EXPECT_THAT(errors, ElementsAre("BaseManager Aerials::Radio not presented in GlobalContext"));
    Radio& registered = GlobalContext::Instance().Add<Radio>();
    EXPECT_NE(&registered, &alone);
    EXPECT_EQ(&Radio::Instance(), &registered);
}

TEST_F(GlobalContextTest, SingletonsAreCreatedOnFirstUseAndAfterAReset)
{
    EXPECT_FALSE(Counter::IsInitialized());
    EXPECT_EQ(Counter::Instance().number, 1);
    Counter::Initialize();
    EXPECT_EQ(Counter::Instance().number, 2);
    Counter::ResetInstance();
    EXPECT_FALSE(Counter::IsInitialized());
    EXPECT_EQ(Counter::Instance().number, 3);
}
