#include "spare/AvgContainer.h"

#include <algorithm>
#include <numeric>

namespace Vek
{
void AvgContainer::AddSample(double sample)
{
    _samples.insert(std::lower_bound(_samples.begin(), _samples.end(), sample), sample);

    const int surplus = int(_samples.size()) - _minSamplesAmount;
    if (int(_samples.size()) >= _recalcSamplesAtAmount && surplus > 0)
    {
        _samples.erase(_samples.end() - surplus / 2, _samples.end());
        _samples.erase(_samples.begin(), _samples.begin() + (surplus + 1) / 2);
    }

    const int skipped = std::max(0, int(_samples.size()) - _minSamplesAmount) / 2;
    const int counted = std::min(int(_samples.size()), _minSamplesAmount);
    const auto from = _samples.begin() + skipped;
    _avgValue = std::accumulate(from, from + counted, 0.0) / counted;
}
}
