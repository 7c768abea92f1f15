#include "framework/core/Event.h"

#include "../FrameworkTest.h"

using namespace Vek;
using testing::ElementsAre;

namespace
{
struct Bell : Event
{
};
struct LoudBell : Bell
{
};
}

class EventTest : public FrameworkTest
{
protected:
    std::string log;
    WeakDelegate<Bell&> Write(char letter)
    {
        return [this, letter](Bell&) { log += letter; };
    }
};

TEST_F(EventTest, ReachesObserversOfItsExactClassInOrder)
{
    Bell().Launch(); // no observers yet
    EventObserver<Bell> a, b;
    EventObserver<Event> base;
    base.Subscribe([](Event&) { ADD_FAILURE(); });
    a.Subscribe(Write('a'));
    b.Subscribe(Write('b'));
    Bell().Launch();
    LoudBell().Launch();
    a.Subscribe(Write('A'));
    Bell().Launch();
    a.Unsubscribe();
    Bell().Launch();
    EXPECT_EQ(log, "abbAb");
    EXPECT_EQ(Bell().Id(), Event::GetTypeId<Bell>());
    EXPECT_NE(Bell().Id(), LoudBell().Id());
}

TEST_F(EventTest, ObserversCanBeAddedAndRemovedDuringDelivery)
{
    EventObserver<Bell> first, again, added;
    auto removed = std::make_unique<EventObserver<Bell>>(), destroyed = std::make_unique<EventObserver<Bell>>();
    int deliveries = 0;
    first.Subscribe(
        [&](Bell&)
        {
            log += '1';
            if (++deliveries > 1)
                return;
            added.Subscribe(Write('n'));
            removed->Unsubscribe();
            destroyed.reset();
            Bell().Launch(); // a nested event reaches all observers, including the new one
            log += '|';
        });
    std::function<void(Bell&)> subscribeAgain = [&](Bell&)
    {
        log += 's';
        again.Subscribe(subscribeAgain);
    };
    again.Subscribe(subscribeAgain);
    removed->Subscribe(Write('x'));
    destroyed->Subscribe(Write('x'));
    Bell().Launch();
    EXPECT_EQ(log, "1"
                   "1sn"
                   "|");
    log.clear();
    Bell().Launch();
    EXPECT_EQ(log, "1ns");
}

TEST_F(EventTest, ErrorsAndDestroyedOwnersDoNotAffectOtherObservers)
{
    EventObserver<Bell> broken, orphan, last;
    auto owner = std::make_unique<Referable>();
    broken.Subscribe([](Bell&) { throw std::runtime_error("broken bell"); });
    orphan.Subscribe({owner.get(), [](Bell&) { ADD_FAILURE(); }});
    last.Subscribe(Write('l'));
    owner.reset();
    Bell().Launch();
    Bell().Launch();
    EXPECT_EQ(log, "ll");
    EXPECT_FALSE(orphan.IsSubscribed());
    EXPECT_TRUE(broken.IsSubscribed());
    EXPECT_THAT(errors, ElementsAre("broken bell", "broken bell"));
}
