#include "framework/network/NumberParams.h"

#include "framework/core/TimeInfo.h"

namespace Vek::Network::TransmitProtocol
{
void TimestampParam::Write(IWriter& writer) const
{
    writer.Write(TimeInfo::LocalTimestamp());
}

std::int64_t ShortTimestampParam::Value() const
{
    return GetMajorLong(TimeInfo::GlobalTimestamp()) + _timestampEnd;
}
}
