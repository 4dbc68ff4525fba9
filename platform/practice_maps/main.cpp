/// make_practice_maps FOLDER
///
/// Makes the maps of the practice world from their recipes, each as a folder that the content library reads.

#include "terrain.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace fs = std::filesystem;

namespace
{
constexpr int units_per_square = 512;

std::ofstream Create(const fs::path& path)
{
    // The exceptions are switched on before the file is opened, so that a failed opening throws
    // too, and not just a failed write.
    std::ofstream file;
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file.open(path, std::ios::binary);
    return file;
}

void WriteDescription(const fs::path& path, const Recipe& recipe, const Terrain& terrain)
{
    std::ofstream file = Create(path);
    file << "return {\n    name = \"" << recipe.name << ".smf\",\n    author = \"" << recipe.author
         << "\",\n    description = \"" << recipe.description << "\",\n    size = { " << recipe.width << ", "
         << recipe.height << " },\n    " << recipe.figures << ",\n    start = {";
    // Recipes count in squares from the middle, the written file in units from the north-west
    // corner. A start at -4.3 on a map 12 squares wide becomes (-4.3 + 6) * 512 = 870.4, written
    // as 870.
    for (const Place start : terrain.GetStarts())
        file << " { " << std::lround((start.real() + recipe.width / 2.f) * units_per_square) << ", "
             << std::lround((start.imag() + recipe.height / 2.f) * units_per_square) << " },";
    file << " },\n}\n";
    // Closed by hand, because the destructor would swallow an error of the last flush, say on a
    // full disk.
    file.close();
}

std::ofstream CreatePicture(const fs::path& path, const char* format, long width, long height, int maximum)
{
    std::ofstream file = Create(path);
    // The header of a binary Netpbm picture, whose pixels must follow right after the line break.
    // A maximum above 255 means two bytes for each value, the high one first.
    file << format << ' ' << width << ' ' << height << ' ' << maximum << '\n';
    return file;
}

char Byte(float value)
{
    return static_cast<char>(std::clamp(static_cast<int>(value), 0, 255));
}

void WritePictures(const fs::path& folder, const Recipe& recipe, const Terrain& terrain)
{
    // A long map fills more of a window's width than a square one.
    const float longer_side = recipe.width >= 2 * recipe.height ? 768 : 512;
    // Pixels to a square. A map of 24 by 8 gets 768 / 24 = 32, so 768 by 256 pixels; one of 16 by
    // 12 gets 512 / 16 = 32, so 512 by 384.
    const float scale = longer_side / std::max(recipe.width, recipe.height);
    const long columns = std::lround(recipe.width * scale);
    const long rows = std::lround(recipe.height * scale);
    // Takes the middle of a pixel, so that opposite pixels ask for exactly opposite places.
    const auto place = [&](int x, int y) { return Place(x + 0.5f - columns / 2.f, y + 0.5f - rows / 2.f) / scale; };

    // One more row and column, for the slopes of the last ones.
    std::vector<std::vector<float>> heights(rows + 1);
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x)
            heights[y].push_back(terrain.GetHeight(place(x, y)));

    std::ofstream minimap = CreatePicture(folder / "minimap.ppm", "P6", columns, rows, 255);
    std::ofstream metal_map = CreatePicture(folder / "metal.pgm", "P5", columns, rows, 255);
    std::ofstream height_map = CreatePicture(folder / "height.pgm", "P5", columns, rows, 65535);
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x)
        {
            const float height = heights[y][x];
            // The difference between neighbouring pixels, times the pixels to a square, is the
            // rise in a square that GetColour expects.
            const Place slope = Place(heights[y][x + 1] - height, heights[y + 1][x] - height) * scale;
            for (const float channel : terrain.GetColour(place(x, y), height, slope))
                minimap.put(Byte(channel));
            metal_map.put(Byte(255 * terrain.GetMetal(place(x, y))));
            const float level = (height + 1) * 100;
            // The second byte holds the fraction in steps of 1/256: a height of 0.125 is level
            // 112.5 and gives 112 and 128. The water at 0 is level 100, which leaves room for the
            // sea bed.
            height_map.put(Byte(level)).put(Byte((level - std::floor(level)) * 256));
        }
    for (std::ofstream* file : {&minimap, &metal_map, &height_map})
        file->close();
}

void WriteMap(const fs::path& folder, const Recipe& recipe)
{
    const Terrain terrain(recipe);
    fs::create_directories(folder);
    WriteDescription(folder / "item.lua", recipe, terrain);
    WritePictures(folder, recipe, terrain);
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 2)
        throw std::runtime_error("expects a folder");
    for (const Recipe& recipe : recipes)
        WriteMap(fs::path(arguments[1]) / recipe.name, recipe);
    return 0;
}
catch (const std::exception& error)
{
    std::cerr << arguments[0] << ": " << error.what() << '\n';
    return 1;
}
