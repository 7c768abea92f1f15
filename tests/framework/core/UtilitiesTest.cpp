#include "framework/core/FloatConverters.h"
#include "framework/core/ListExtensions.h"
#include "framework/core/TimeInfo.h"
#include "spare/AvgContainer.h"
#include "spare/CyclicContainer.h"
#include "spare/Random.h"
#include "spare/Vector2Extention.h"

#include "../FrameworkTest.h"

#include <cmath>
#include <numeric>

using namespace Vek;
using testing::ElementsAre;

class UtilitiesTest : public FrameworkTest
{
};

TEST_F(UtilitiesTest, PacksFloatsOfARangeInto16Bits)
{
    const ShortFloatConverter converter(-10, 10);
    const std::pair<float, int> packed[] = {{-10.f, -32768}, {0.f, -1}, {10.f, 32767}, {NAN, -32768}};
    for (const auto& [value, code] : packed)
        EXPECT_EQ(converter.ToShort(value), code) << value;
    for (float value = -10; value <= 10; value += 0.0371f)
        EXPECT_NEAR(converter.ToFloat(converter.ToShort(value)), value, 20.f / 65535 * 1.01f);
    EXPECT_TRUE(errors.empty());

    EXPECT_EQ(converter.ToShort(11), 32767);
    EXPECT_EQ(converter.ToShort(-INFINITY), -32768);
    EXPECT_THAT(errors,
                ElementsAre("value = 11 should be between -10 and 10", "value = -inf should be between -10 and 10"));
}

TEST_F(UtilitiesTest, PacksFloatsOfARangeInto8Bits)
{
    const ByteFloatConverter converter(0, 1);
    const std::pair<float, int> packed[] = {{0.f, 0}, {0.5f, 127}, {1.f, 255}, {-1.f, 0}, {2.f, 255}, {NAN, 0}};
    for (const auto& [value, code] : packed)
        EXPECT_EQ(converter.ToByte(value), code) << value;
    EXPECT_FLOAT_EQ(converter.ToFloat(51), 0.2f);
    EXPECT_EQ(errors.size(), 2u);
}

TEST_F(UtilitiesTest, NormalizesAnglesAndTheirDifferences)
{
    const AngleNormalizer normalizer(-180);
    const std::pair<float, float> angles[] = {
        {180.f, -180.f}, {540.f, -180.f}, {-540.f, 180.f}, // angles below the range can end at 180
        {725.f, 5.f},    {-190.f, 170.f}, {1e30f, 1e30f}};
    for (const auto& [angle, normal] : angles)
        EXPECT_FLOAT_EQ(normalizer.Normalize(angle), normal) << angle;
    EXPECT_TRUE(std::isnan(normalizer.Normalize(NAN)));
    EXPECT_FLOAT_EQ(normalizer.GetMinDelta(170, -170), 20);
    EXPECT_FLOAT_EQ(normalizer.GetMinDelta(-170, 170), -20);
    EXPECT_FLOAT_EQ(normalizer.GetMinDelta(10, 30), 20);
}

TEST_F(UtilitiesTest, AveragesTheMiddleSamples)
{
    AvgContainer samples(2, 4);
    const std::pair<double, double> averages[] = {{1, 1}, {9, 5}, {5, 3}, {7, 6}};
    for (const auto& [sample, average] : averages)
    {
        samples.AddSample(sample);
        EXPECT_DOUBLE_EQ(samples.AvgValue(), average) << sample;
    }
    samples.Clear();
    EXPECT_DOUBLE_EQ(samples.AvgValue(), 6);
    samples.AddSample(100);
    EXPECT_DOUBLE_EQ(samples.AvgValue(), 100);
}

TEST_F(UtilitiesTest, SharedClockFollowsTheServer)
{
    const std::int64_t server = TimeInfo::LocalTimestamp() - 123'456'789;
    TimeInfo::SetGlobalTimestamp(server);
    EXPECT_EQ(TimeInfo::GlobalTimestamp(), server);
    Pass(1.5);
    EXPECT_EQ(TimeInfo::GlobalTimestamp(), server + 1500);
    TimeInfo::SetGlobalTimestamp(TimeInfo::LocalTimestamp());

    const std::int64_t year2020 = 63'713'440'000'000; // milliseconds since year 1
    EXPECT_GT(TimeInfo::LocalTimestamp(), year2020);
    EXPECT_EQ(TimeInfo::UnixTimeToDateTime(86400.0 * 365).tm_year, 71);
}

TEST_F(UtilitiesTest, ListExtensionsAndCyclicContainerKeepTheirItems)
{
    std::vector<int> list{1, 2, 3, 4};
    EXPECT_TRUE(ListExtensions::FastRemove(list, 2));
    EXPECT_FALSE(ListExtensions::FastRemove(list, 2));
    EXPECT_THAT(list, ElementsAre(1, 4, 3));
    ListExtensions::FastRemoveAtIndex(list, 2);
    EXPECT_EQ(ListExtensions::Pop(list), 4);
    ListExtensions::Resize(list, 3, 7);
    EXPECT_THAT(list, ElementsAre(1, 7, 7));
    list.clear();
    EXPECT_EQ(ListExtensions::Pop(list), 0);

    CyclicContainer<int> ring(3);
    for (int i = 1; i <= 4; ++i)
        ring.Next() = i;
    std::vector<int> back;
    ring.ApplyForeach([&](int item) { back.push_back(item); });
    EXPECT_THAT(back, ElementsAre(4, 3, 2));
}

TEST_F(UtilitiesTest, RandomFieldsHaveTheGivenSumAndABoundedMaximum)
{
    const std::pair<int, int> sizesAndSums[] = {{1, 1}, {5, 5}, {4, 11}, {7, 100}, {3, 9}};
    for (const auto& [size, sum] : sizesAndSums)
    {
        const std::vector<int> field = Random::Field(size, sum);
        ASSERT_EQ(int(field.size()), size);
        EXPECT_EQ(std::accumulate(field.begin(), field.end(), 0), sum);
        EXPECT_GE(*std::min_element(field.begin(), field.end()), 1);
        EXPECT_LE(*std::max_element(field.begin(), field.end()), (sum + size - 1) / size);
    }
    EXPECT_TRUE(Random::Field(4, 3).empty());
    EXPECT_TRUE(Random::Field(0, 3).empty());
    EXPECT_EQ(Random(1).Range(5, 5), 5);
}

TEST_F(UtilitiesTest, PlaneAnglesAreCounterClockwise)
{
    using namespace Vector2Extention;
    const Vector2 turned = Rotate({2, 0}, 90);
    EXPECT_NEAR(turned.x, 0, 1e-6);
    EXPECT_NEAR(turned.y, 2, 1e-6);
    EXPECT_NEAR(AngleInDegrees({1, 0}, {0, 3}), 90, 1e-4);
    EXPECT_EQ(Projection({3, 4}, {2, 0}), Vector2(3, 0));
    EXPECT_EQ(Projection({3, 4}, {0, 0}), Vector2(3, 4));
    EXPECT_EQ(Normalize({0, 1e-6f}), Vector2(0));
}
