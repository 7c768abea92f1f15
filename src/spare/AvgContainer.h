#pragma once
#include <vector>

namespace Vek
{
// Running average without outliers: the mean of the `minSamples` samples in the middle, or of all samples if there are
// fewer. Once there are `recalcSamplesAt` samples, the outliers are deleted.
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
