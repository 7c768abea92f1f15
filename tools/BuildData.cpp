// Builds the files in data/built from recipes: `dromvex_data models` for all models, `dromvex_data NAME` for a level.
#include "engine/core/DataFolder.h"
#include "engine/drawing/BuiltModel.h"
#include "levels/build/LevelBuilder.h"
#include <filesystem>
#include <fstream>

static bool Write(const std::string& file, const std::string& bytes)
{
    // Write to a temporary file first, so that a game that is just starting never reads a partial one.
    const std::string path = DataPath(file), fresh = path + ".new";
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream out(fresh, std::ios::binary);
    out << bytes;
    out.close();
    std::error_code error = out ? std::error_code() : std::make_error_code(std::errc::io_error);
    if (!error)
        std::filesystem::rename(fresh, path, error);
    if (error)
        LogError(path, ": ", error.message());
    return !error;
}

int main(int count, char** words)
{
    if (count != 2)
    {
        LogError("usage: dromvex_data models|LEVEL");
        return 2;
    }
    const std::string what = words[1];
    try
    {
        RecipeBook recipes;
        return what == "models" ? !Write(BuiltModelsFile, BuildModels(recipes))
                                : !Write(LevelData::File(what), BuildLevel(what, recipes).ToBytes());
    }
    catch (const std::exception& error)
    {
        LogError(what, ": ", error.what());
        return 1;
    }
}
