#pragma once
#include <vector>

namespace Vek
{
// Running average without outliers. Once there are `minSamples`, only that many in the middle count. At
// `recalcSamplesAt` samples, the outer ones are deleted.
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
    std::vector<double> _samples; // sorted, smallest first
    int _minSamplesAmount, _recalcSamplesAtAmount;
};
}
