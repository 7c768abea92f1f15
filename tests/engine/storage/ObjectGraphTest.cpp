#include "engine/storage/ObjectGraph.h"
#include "engine/core/Clock.h"
#include <gtest/gtest.h>

namespace
{
enum class Fuel
{
    Petrol,
    Steam = 7
};
struct Wheel
{
    float pressure = 2;
    std::string maker;
};
struct Cart
{
    struct Load
    {
        int weight = 0;
    };
    int seats = 0;
    std::int64_t built = 0;
    double length = 0;
    bool open = false;
    std::string name;
    Fuel fuel = Fuel::Petrol;
    DateTime sold;
    std::vector<Wheel> wheels;
    std::deque<bool> doors;
    std::array<std::unique_ptr<Load>, 3> loads;
    std::optional<Wheel> spare;
    Dictionary<Fuel, Dictionary<int, std::string>> stations;
    int notStored = 5;
};
struct Impostor
{
    int seats = 0;
};
}
STORED(Wheel, pressure, maker);
STORED(Cart::Load, weight);
STORED(Cart, seats, built, length, open, name, fuel, sold, wheels, doors, loads, spare, stations);
STORED(Impostor, seats);

static Cart FullCart()
{
    Cart cart;
    cart.seats = -4;
    cart.built = 1LL << 40;
    cart.length = 0.1;
    cart.open = true;
    cart.name = std::string(300, 'x') + "Ö";
    cart.fuel = Fuel::Steam;
    cart.sold = DateTime::Of(2024, 2, 29, 12);
    cart.wheels = {{1.5f, "Ann"}, {2.5f, ""}};
    cart.doors = {true, false, true};
    cart.loads[1] = std::make_unique<Cart::Load>(Cart::Load{80});
    cart.spare = Wheel{3, "Bob"};
    cart.stations[Fuel::Steam][3] = "north";
    cart.stations[Fuel::Petrol];
    return cart;
}

TEST(ObjectGraph, RecordsSurviveARoundTrip)
{
    Cart read;
    ASSERT_EQ(ReadGraph(WriteGraph(FullCart()), read), "");
    EXPECT_EQ(read.seats, -4);
    EXPECT_EQ(read.built, 1LL << 40);
    EXPECT_EQ(read.length, 0.1);
    EXPECT_TRUE(read.open);
    EXPECT_EQ(read.name, FullCart().name);
    EXPECT_EQ(read.fuel, Fuel::Steam);
    EXPECT_EQ(read.sold.Text(), "2024-02-29 12:00:00");
    ASSERT_EQ(read.wheels.size(), 2u);
    EXPECT_EQ(read.wheels[0].maker, "Ann");
    EXPECT_EQ(read.wheels[1].pressure, 2.5f);
    EXPECT_EQ(read.doors, (std::deque<bool>{true, false, true}));
    EXPECT_FALSE(read.loads[0]);
    EXPECT_EQ(read.loads[1]->weight, 80);
    EXPECT_EQ(read.spare->maker, "Bob");
    EXPECT_EQ(read.stations[Fuel::Steam][3], "north");
    EXPECT_EQ(read.stations.size(), 2u);
    EXPECT_EQ(read.notStored, 5);
}

TEST(ObjectGraph, RecordsOfAnotherTypeAreRejected)
{
    Cart cart;
    const Impostor impostor{3};
    EXPECT_NE(ReadGraph(WriteGraph(impostor), cart), "");
    EXPECT_EQ(cart.seats, 0);
    std::vector<Cart> carts;
    EXPECT_NE(ReadGraph(WriteGraph(FullCart()), carts), "");
}

// Files are untrusted input: whatever they contain, reading must end, and not allocate much more than their size.
TEST(ObjectGraph, DamagedDataIsRejectedOrHarmless)
{
    const std::string good = WriteGraph(FullCart());
    for (std::size_t length = 0; length < good.size(); ++length)
    {
        Cart cart;
        EXPECT_NE(ReadGraph(std::string_view(good).substr(0, length), cart), "") << length;
    }
    for (std::size_t place = 0; place < good.size(); ++place)
        for (const int damage : {0x01, 0x80, 0xff})
        {
            std::string bad = good;
            bad[place] = char(bad[place] ^ damage);
            Cart cart;
            ReadGraph(bad, cart);
            EXPECT_LE(cart.wheels.size() + cart.doors.size(), good.size());
        }
}

TEST(ObjectGraph, FilesAreReadWithoutChecksumButNotWithAWrongOne)
{
    const std::string graph = WriteGraph(FullCart()), file = SealGraph(graph);
    Cart cart;
    EXPECT_EQ(ReadGraph(OpenSeal(file), cart), "");
    EXPECT_EQ(ReadGraph(OpenSeal(graph), cart), "");
    for (std::size_t place = 0; place < file.size(); ++place)
    {
        std::string bad = file;
        bad[place] ^= 1;
        EXPECT_NE(ReadGraph(OpenSeal(bad), cart), "") << place;
    }
}

TEST(DateTime, StoredFormatsSurviveARoundTrip)
{
    const DateTime date = DateTime::Of(2016, 1, 4, 13, 5, 59);
    EXPECT_EQ(date.DayOfWeek(), 1);
    EXPECT_EQ(date.Date().Text(), "2016-01-04 00:00:00");
    EXPECT_LT(date.ToBinary(), 0); // marks local time
    EXPECT_EQ(DateTime::FromBinary(date.ToBinary()), date);
    EXPECT_EQ(DateTime::FromFileTime(date.ToFileTime()), date);
    EXPECT_EQ((DateTime{OneDay, DateTime::Zone::Utc}.ToBinary()), OneDay | 1LL << 62);
    EXPECT_FALSE(DateTime::FromBinary(0).IsSet());

    Clock::SetCalendar(date.Milliseconds());
    EXPECT_EQ(DateTime::Now(), date);
    Clock::UseSystemCalendar();
}

TEST(DateTime, DaylightSavingDoesNotChangeWaitingTimes)
{
    for (const auto& [zone, evening] :
         {std::pair("Europe/Berlin", DateTime::Of(2027, 3, 27, 22)),
          {"Europe/Berlin", DateTime::Of(2027, 10, 30, 22)},
          {"America/Santiago", DateTime::Of(2027, 9, 5, 1)}}) // the next day has no midnight
    {
        setenv("TZ", zone, 1), tzset();
        Clock::SetCalendar(evening.Milliseconds());
        const DateTime boxOpens = DateTime::Now() + 8 * OneHour, dayEnds = DateTime::Now().Date() + OneDay;
        const TimeSpan day = dayEnds - DateTime::Now();
        for (int passed = 0; passed <= 8; ++passed)
        {
            Clock::SetCalendar((evening + passed * OneHour).Milliseconds());
            EXPECT_EQ(boxOpens - DateTime::Now(), (8 - passed) * OneHour) << zone;
            EXPECT_EQ(dayEnds - DateTime::Now(), day - passed * OneHour) << zone;
            EXPECT_EQ(DateTime::Now() >= dayEnds, DateTime::Now().Date() >= dayEnds) << zone;
        }
    }
    unsetenv("TZ"), tzset();
    Clock::UseSystemCalendar();
}
