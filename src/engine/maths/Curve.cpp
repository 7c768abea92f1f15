#include "engine/maths/Curve.h"

#include <algorithm>

float Curve::At(float time) const
{
    if (keys.empty())
        return 0;
    if (time <= keys.front().time)
        return keys.front().value;
    if (!(time < keys.back().time)) // also true for NaN
        return keys.back().value;
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const CurveKey& k) { return t < k.time; });
    const CurveKey &a = next[-1], &b = *next;
    const float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outSlope + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.inSlope;
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue)
{
    const float slope = (toValue - fromValue) / (toTime - fromTime);
    return {{{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}}};
}
