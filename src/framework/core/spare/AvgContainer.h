#pragma once
#include <vector>

namespace Vek
{
// A running average without the extremes: once it holds `minSamples`, only that many in the middle count.
// At `recalcSamplesAt` samples the outer ones are forgotten.
class AvgContainer
{
public:
    AvgContainer(int minSamples, int recalcSamplesAt)
        : _minSamplesAmount(minSamples), _recalcSamplesAtAmount(recalcSamplesAt)
    {
    }
    void AddSample(double sample);
    double AvgValue() const { return _avgValue; }
    void Clear() { _samples.clear(); } // the average stays until the next sample

private:
    double _avgValue = 0;
    std::vector<double> _samples; // ascending
    int _minSamplesAmount, _recalcSamplesAtAmount;
};
}
