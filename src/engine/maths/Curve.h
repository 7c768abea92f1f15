#pragma once
#include <vector>

struct CurveKey
{
    float time = 0, value = 0;
    float inSlope = 0, outSlope = 0; // value per unit of time, before and after the key
};

// A value over time through keys with slopes; outside its keys it holds the end values.
struct Curve
{
    std::vector<CurveKey> keys; // sorted by time
    float At(float time) const; // 0 without keys
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
};
