#include "Picture.h"
#include "engine/core/Log.h"
#include "Gl.h"
#include <algorithm>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#pragma GCC diagnostic ignored "-Wunused-function"
#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#include <stb/stb_image.h>
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

Picture Picture::Load(const std::string& path)
{
    Picture picture;
    int parts = 0;
    stbi_uc* texels = stbi_load(path.c_str(), &picture.width, &picture.height, &parts, 4);
    if (!texels)
    {
        LogError("image ", path, ": ", stbi_failure_reason());
        return {};
    }
    picture.texels.assign(texels, texels + std::size_t(picture.width) * std::size_t(picture.height) * 4);
    stbi_image_free(texels);
    return picture;
}

bool Picture::Save(const std::string& path) const
{
    std::vector<std::uint8_t> colors;
    colors.reserve(texels.size() / 4 * 3);
    for (std::size_t i = 0; i < texels.size(); i += 4)
        colors.insert(colors.end(), &texels[i], &texels[i] + 3);
    if (width > 0 && stbi_write_png(path.c_str(), width, height, 3, colors.data(), width * 3))
        return true;
    LogError("image ", path, " can't be written");
    return false;
}

Picture Picture::OfScreen(int width, int height)
{
    Picture picture(width, height);
    Gl::ReadPixels(0, 0, width, height, picture.texels.data());
    const std::size_t row = std::size_t(width) * 4;
    for (int above = 0, below = height - 1; above < below; above++, below--)
        std::swap_ranges(&picture.texels[std::size_t(above) * row], &picture.texels[std::size_t(above) * row] + row,
                         &picture.texels[std::size_t(below) * row]);
    return picture;
}
