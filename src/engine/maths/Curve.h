#pragma once
#include <vector>

struct CurveKey
{
    float time = 0, value = 0;
    float inSlope = 0, outSlope = 0; // tangents before and after the key: value per unit of time
};

// A smooth curve through keys. Before the first and after the last key, it is constant.
struct Curve
{
    std::vector<CurveKey> keys; // sorted by time
    float At(float time) const; // 0 without keys
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
};
