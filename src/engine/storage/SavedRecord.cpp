#include "engine/storage/SavedRecord.h"

#include "engine/storage/Files.h"

bool SaveSealed(const std::string& path, std::string graph)
{
    return Files::Write(path, SealGraph(std::move(graph)));
}

bool LoadSealed(const std::string& path, const std::function<std::string(std::string_view)>& take)
{
    LogInfo("Try To Load ", path);
    return Files::Load(path,
                       [&](const std::string& bytes)
                       {
                           const std::string wrong = take(OpenSeal(bytes));
                           if (!wrong.empty())
                               LogError(path, " deserialization failed: it ", wrong);
                           return wrong.empty();
                       });
}
