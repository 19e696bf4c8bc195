#pragma once

#include <SDL_image.h>

#include <filesystem>
#include <memory>
#include <string>

namespace veloria {

// The pixels of a picture that a server sends. In each direction it has two pixels for each unit on the screen.
using Pixels = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// Draws an SVG image with this width in pixels; 0 draws it in its own size.
Pixels Draw(const std::string& svg, int width);
void WritePng(const Pixels& picture, const std::filesystem::path& file);

// Draws the covers of the songs, as `server/songs/covers.json` describes them: a souvenir in front of a coloured
// evening sky.
void DrawCovers(const std::filesystem::path& tree, const std::filesystem::path& target);

}  // namespace veloria
