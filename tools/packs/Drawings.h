#pragma once

#include <SDL_image.h>

#include <filesystem>
#include <memory>
#include <string>

namespace veloria {

// Servers send pictures as pixels, twice as many as the screen was measured with.
using Pixels = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// An SVG text at so many pixels of width; 0 draws it in its own size.
Pixels Draw(const std::string& svg, int width);
void WritePng(const Pixels& picture, const std::filesystem::path& file);

// The covers that `server/songs/covers.json` describes: a souvenir before a coloured evening.
void DrawCovers(const std::filesystem::path& tree, const std::filesystem::path& target);

}  // namespace veloria
