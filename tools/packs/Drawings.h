#pragma once

#include <SDL_image.h>

#include <filesystem>
#include <memory>
#include <string>

namespace veloria {

// A picture that the game downloads from the server. It has two pixels for each unit of length on the screen, to be
// sharp on fine displays.
using Pixels = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// Turns an SVG image into pixels, with this width. If `width` is 0, the image keeps its own size.
Pixels Draw(const std::string& svg, int width);
void WritePng(const Pixels& picture, const std::filesystem::path& file);

// Draws a cover picture for each song: a souvenir in front of a coloured evening sky. The file
// `server/songs/covers.json` says which souvenir and which colours.
void DrawCovers(const std::filesystem::path& tree, const std::filesystem::path& target);

}  // namespace veloria
