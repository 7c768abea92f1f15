#include "modes/Mode.h"

#include "engine/storage/Texts.h"
#include "profile/PlayerScript.h"

std::string Mode::GetRecordText(int record) const
{
    const std::string time =
        record ? PlayerScript::FormatTimeString(std::abs(record) * (OneSecond / 1000)) : "--:--:--";
    return Join(Texts::Get("ID_record_Race"), "\n<b>", time, "</b>");
}
