#pragma once

#include <SDL_image.h>

#include <filesystem>
#include <memory>
#include <string>

namespace veloria {

// The pixels of a picture that a server sends: in each direction twice as many as the picture has units on the screen.
using Pixels = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// Draws an SVG text with this width in pixels; 0 draws it in its own size.
Pixels Draw(const std::string& svg, int width);
void WritePng(const Pixels& picture, const std::filesystem::path& file);

// Draws the covers that `server/songs/covers.json` describes: a souvenir before a coloured evening.
void DrawCovers(const std::filesystem::path& tree, const std::filesystem::path& target);

}  // namespace veloria
