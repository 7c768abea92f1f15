#include <gtest/gtest.h>

static void ExpectNear(Vector3 a, Vector3 b, float error = 1e-3f)
{
    EXPECT_NEAR(a.x, b.x, error);
    EXPECT_NEAR(a.y, b.y, error);
    EXPECT_NEAR(a.z, b.z, error);
}

TEST(Maths, RotationsFollowTheAxisConvention)
{
    ExpectNear(FromEuler(0, 90, 0) * Forward, Right);
    EXPECT_LT((FromEuler(30, 0, 0) * Forward).y, 0) << "a positive pitch tips the nose down";
    EXPECT_NEAR(Heading(FromEuler(20, 250, 40) * Forward), 250, 1e-3);
    EXPECT_NEAR(SignedAngle(Forward, Right, Up), 90, 1e-3);
}

TEST(Maths, EulerAnglesSurviveARoundTrip)
{
    for (const Vector3 angles : {Vector3(0, 0, 0), Vector3(10, 200, 300), Vector3(350, 90, 20), Vector3(80, 359, 1)})
        ExpectNear(ToEuler(FromEuler(angles)), angles, 0.05f);
    ExpectNear(ToEuler(LookAlong({1, 0, 1})), {0, 45, 0}, 0.05f);
    for (const Vector3 steep : {Vector3(90, 30, 0), Vector3(270, 30, 0)})
        ExpectNear(FromEuler(ToEuler(FromEuler(steep))) * Right, FromEuler(steep) * Right);
}

TEST(Maths, AngleDifferencesTakeTheShortestWay)
{
    EXPECT_FLOAT_EQ(DeltaAngle(350, 10), 20);
    EXPECT_FLOAT_EQ(DeltaAngle(10, 350), -20);
    EXPECT_FLOAT_EQ(LerpAngle(350, 10, 5), 370) << "the factor is clamped";
    EXPECT_EQ(RoundHalfEven(2.5f), 2);
    EXPECT_EQ(RoundHalfEven(3.5f), 4);
}

TEST(Curve, InterpolatesBetweenKeysAndClampsAtTheEnds)
{
    const Curve curve = Curve::Linear(1, 5000, 2, 500);
    EXPECT_FLOAT_EQ(curve.At(0), 5000);
    EXPECT_FLOAT_EQ(curve.At(1.5f), 2750);
    EXPECT_FLOAT_EQ(curve.At(9), 500);
    EXPECT_FLOAT_EQ(curve.At(NAN), 500); // must not read beyond the last key
}
