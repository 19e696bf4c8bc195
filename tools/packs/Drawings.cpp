/*
 * Turns SVG texts into SDL surfaces and saves them as PNG files. A cover starts as a template
 * filled with sizes and colours; a repeated tile and a centred souvenir are laid over it, and an
 * untouched second drawing then cuts the result to its round corners. Failures in drawing or
 * saving are thrown as Error, so the first bad cover ends the whole run.
 */
#include "tools/packs/Drawings.h"

#include "base/Error.h"
#include "base/Json.h"
#include "base/Replace.h"
#include "server/configuration/Records.h"

namespace veloria {

namespace {

// An SVG image of a box with round corners, three colours from top to bottom, and a light in its middle.
constexpr const char* evening = R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="WIDTH" height="HEIGHT">
<defs><linearGradient id="sky" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="HEIGHT"><stop offset="0" stop-color="TOP"/>
<stop offset="0.55" stop-color="MIDDLE"/><stop offset="1" stop-color="BOTTOM"/></linearGradient>
<radialGradient id="light"><stop offset="0" stop-color="#FFF3D0" stop-opacity="0.55"/>
<stop offset="1" stop-color="#FFF3D0" stop-opacity="0"/></radialGradient></defs>
<rect width="WIDTH" height="HEIGHT" rx="20" fill="url(#sky)"/>
<ellipse cx="HALF" cy="CENTRE" rx="CENTRE" ry="CENTRE" fill="url(#light)"/></svg>)svg";

// SDL clips what sticks out of `onto`, so a tile may cross the right or lower edge. The blit
// writes the clipped rectangle back into `place`.
void Put(const Pixels& thing, const Pixels& onto, int x, int y) {
  SDL_Rect place{x, y, thing->w, thing->h};
  SDL_BlitSurface(thing.get(), nullptr, onto.get(), &place);
}

// Gives a picture the outline of another one, here a box with round corners: everything outside becomes transparent.
void CutAs(const Pixels& shape, const Pixels& picture) {
  for (int y = 0; y < picture->h; ++y) {
    // Rows are found by `pitch`, which counts bytes and may include padding. The cast needs pixels
    // of 32 bits.
    const auto row = [y](const Pixels& of) {
      return reinterpret_cast<std::uint32_t*>(static_cast<std::uint8_t*>(of->pixels) + y * of->pitch);
    };
    const std::uint32_t alpha = picture->format->Amask;
    // Colour bits stay and only alpha is taken over. The mask comes from `picture` alone, so both
    // surfaces need the same size and pixel format.
    for (int x = 0; x < picture->w; ++x) row(picture)[x] = (row(picture)[x] & ~alpha) | (row(shape)[x] & alpha);
  }
}

Pixels DrawCover(const Json& cover, const std::filesystem::path& pictures) {
  const int width = cover["width"].As<int>(), height = cover["height"].As<int>();
  std::string ground = evening;
  for (const auto& [word, value] :
       {std::pair("WIDTH", Json(width)), std::pair("HEIGHT", Json(height)), std::pair("HALF", Json(width / 2)),
        std::pair("CENTRE", Json(height / 2)), std::pair("TOP", cover["colours"][0]),
        std::pair("MIDDLE", cover["colours"][1]), std::pair("BOTTOM", cover["colours"][2])}) {
    ground = ReplaceAll(std::move(ground), word, value.As<std::string>());
  }
  // Drawn separately because the tiles and the souvenir may cover the transparent corners of
  // `picture`; `shape` keeps the original alpha for CutAs.
  const Pixels shape = Draw(ground, width * 2);
  Pixels picture = Draw(ground, width * 2);
  const Pixels tile = Draw(configuration::ReadText(pictures / "scenes/girih-night.svg"), 240);
  for (int y = 0; y < picture->h; y += tile->h) {
    for (int x = 0; x < picture->w; x += tile->w) Put(tile, picture, x, y);
  }
  const std::string souvenir = cover["souvenir"].As<std::string>() + ".svg";
  // This is a width: 95 percent of the cover's height in pixels. A height of 200 gives 400 * 19 /
  // 20 = 380. Multiplying before dividing keeps the whole numbers exact.
  const Pixels thing = Draw(configuration::ReadText(pictures / "souvenirs" / souvenir), height * 2 * 19 / 20);
  Put(thing, picture, (picture->w - thing->w) / 2, (picture->h - thing->h) / 2);
  CutAs(shape, picture);
  return picture;
}

}  // namespace

Pixels Draw(const std::string& svg, int width) {
  // The stream reads the memory of `svg` without copying it. It is closed before the check below,
  // so a failed drawing doesn't leak it.
  SDL_RWops* const file = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
  Pixels picture(IMG_LoadSizedSVG_RW(file, width, 0), SDL_FreeSurface);
  SDL_RWclose(file);
  if (!picture) throw Error("it can't be drawn");
  return picture;
}

void WritePng(const Pixels& picture, const std::filesystem::path& file) {
  std::filesystem::create_directories(file.parent_path());
  if (IMG_SavePNG(picture.get(), file.c_str()) != 0) throw Error("Cannot write " + file.string());
}

void DrawCovers(const std::filesystem::path& tree, const std::filesystem::path& target) {
  const Json covers = configuration::ReadFile(tree / "server/songs/covers.json");
  for (const auto& [name, cover] : covers.Members()) {
    WritePng(DrawCover(cover, tree / "assets/pictures"), target / (name + ".png"));
  }
}

}  // namespace veloria
