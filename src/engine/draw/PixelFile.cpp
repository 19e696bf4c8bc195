#include "engine/draw/PixelFile.h"

#include <SDL2/SDL_image.h>
#include <png.h>

#include <algorithm>
#include <array>
#include <memory>

#include "base/Error.h"

namespace veloria {

namespace {

constexpr std::size_t mostPixels = 4096 * 4096;
constexpr std::string_view pngStart = "\x89PNG\r\n\x1A\n";
constexpr std::string_view jpegStart = "\xFF\xD8\xFF";

void CheckSize(std::size_t width, std::size_t height) {
  if (width == 0 || height == 0) throw Error("neither a PNG nor a JPEG file");
  if (width > mostPixels / height) throw Error("the picture is too large");
}

PixelFile Empty(int width, int height) {
  return {.width = width,
          .height = height,
          .pixels = std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4)};
}

PixelFile UnpackPng(const std::string& bytes) {
  png_image file{};
  file.version = PNG_IMAGE_VERSION;
  const std::unique_ptr<png_image, void (*)(png_image*)> freer(&file, png_image_free);
  const auto demand = [&file](int isDone) {
    if (!isDone) throw Error(std::string("the PNG file is damaged: ") + file.message);
  };
  demand(png_image_begin_read_from_memory(&file, bytes.data(), bytes.size()));
  CheckSize(file.width, file.height);
  PixelFile picture = Empty(static_cast<int>(file.width), static_cast<int>(file.height));
  file.format = PNG_FORMAT_RGBA;
  // Reads the brightness of PNG files with 16 bits per colour in the same way as that of all others, unless the file
  // says otherwise.
  file.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  demand(png_image_finish_read(&file, nullptr, picture.pixels.data(), 0, nullptr));
  return picture;
}

// --- JPEG ---

// Reads numbers from a part of a file. Bytes beyond its end count as 0.
struct Numbers {
  std::string_view bytes;
  bool areReversed = false;  // whether numbers in this part of the JPEG file begin with their lowest byte

  std::size_t At(std::size_t place, std::size_t length) const {
    std::size_t number = 0;
    for (std::size_t i = 0; i < length; ++i) {
      const std::size_t at = place + (areReversed ? length - 1 - i : i);
      number = number << 8 | (at < bytes.size() ? static_cast<std::uint8_t>(bytes[at]) : 0);
    }
    return number;
  }
};

struct JpegFacts {
  std::size_t width = 0;
  std::size_t height = 0;
  // How the photo must be turned or mirrored, as a number from 1 to 8; at 1 it is already upright.
  std::size_t turn = 1;
};

// Finds the camera's orientation in EXIF data, which have the form of a small TIFF file.
std::size_t TurnIn(std::string_view exif) {
  const Numbers numbers{.bytes = exif, .areReversed = exif.starts_with("II")};
  constexpr std::size_t entry = 12, turnMark = 0x0112;
  const std::size_t list = numbers.At(4, 4);
  for (std::size_t i = 0; i < numbers.At(list, 2); ++i) {
    const std::size_t place = list + 2 + i * entry;
    if (numbers.At(place, 2) == turnMark) return numbers.At(place + 8, 2);
  }
  return 1;
}

// Reads the size and orientation of the photo in a JPEG file. The file consists of segments, and the size stands in the
// first one that describes an image.
JpegFacts FactsOf(std::string_view bytes) {
  constexpr std::string_view exif("Exif\0\0", 6);
  const Numbers numbers{.bytes = bytes};
  JpegFacts facts;
  for (std::size_t at = 2; at + 9 < bytes.size();) {
    const std::size_t marker = numbers.At(at + 1, 1), length = numbers.At(at + 2, 2);
    if (marker == 0xFF) {
      ++at;  // skips a filler byte between two segments of the JPEG file
      continue;
    }
    const std::string_view content = bytes.substr(at + 4, std::max<std::size_t>(length, 2) - 2);
    if (marker == 0xE1 && content.starts_with(exif)) facts.turn = TurnIn(content.substr(exif.size()));
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) {
      facts.height = numbers.At(at + 5, 2);
      facts.width = numbers.At(at + 7, 2);
      return facts;
    }
    at += 2 + length;
  }
  return facts;
}

using Unpacked = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// Converts a picture that was made for printing to red, green and blue. Each of its pixels has four inks, and a value
// of 255 stands for no ink.
void MixInks(SDL_Surface& picture) {
  for (int y = 0; y < picture.h; ++y) {
    auto* const row = static_cast<std::uint8_t*>(picture.pixels) + std::ptrdiff_t{y} * picture.pitch;
    for (std::uint8_t* pixel = row; pixel < row + std::ptrdiff_t{picture.w} * 4; pixel += 4) {
      for (int i = 0; i < 3; ++i) pixel[i] = static_cast<std::uint8_t>(pixel[i] * pixel[3] / 255);
      pixel[3] = 255;
    }
  }
}

Unpacked ReadJpeg(const std::string& bytes) {
  SDL_RWops* const file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  Unpacked picture(IMG_LoadJPG_RW(file), SDL_FreeSurface);
  SDL_RWclose(file);
  if (picture && picture->format->format == SDL_PIXELFORMAT_BGRA32) {
    MixInks(*picture);
  } else if (picture) {
    picture.reset(SDL_ConvertSurfaceFormat(picture.get(), SDL_PIXELFORMAT_RGBA32, 0));
  }
  if (!picture) throw Error(SDL_GetError());
  return picture;
}

PixelFile UnpackJpeg(const std::string& bytes) {
  const JpegFacts facts = FactsOf(bytes);
  CheckSize(facts.width, facts.height);
  const Unpacked held = ReadJpeg(bytes);
  const auto isOneOf = [&](const std::array<std::size_t, 4>& turns) {
    return std::ranges::count(turns, facts.turn) > 0;
  };
  // Photos may be stored lying on their side or mirrored. `right` and `down` are the distances in memory from a pixel
  // of the upright photo to its right neighbour, and to the pixel below.
  const std::uint8_t* first = static_cast<const std::uint8_t*>(held->pixels);
  std::ptrdiff_t right = 4, down = held->pitch;
  if (isOneOf({2, 3, 7, 8})) {
    first += (held->w - 1) * right;
    right = -right;
  }
  if (isOneOf({3, 4, 6, 7})) {
    first += (held->h - 1) * down;
    down = -down;
  }
  const bool isOnItsSide = isOneOf({5, 6, 7, 8});
  if (isOnItsSide) std::swap(right, down);
  PixelFile picture = isOnItsSide ? Empty(held->h, held->w) : Empty(held->w, held->h);
  std::uint8_t* to = picture.pixels.data();
  for (int y = 0; y < picture.height; ++y) {
    const std::uint8_t* from = first + y * down;
    for (int x = 0; x < picture.width; ++x, from += right, to += 4) std::copy_n(from, 4, to);
  }
  return picture;
}

}  // namespace

bool IsPixelFile(std::string_view bytes) { return bytes.starts_with(pngStart) || bytes.starts_with(jpegStart); }

PixelFile PixelFile::Unpack(const std::string& bytes) {
  if (!IsPixelFile(bytes)) throw Error("neither a PNG nor a JPEG file");
  return bytes.starts_with(pngStart) ? UnpackPng(bytes) : UnpackJpeg(bytes);
}

}  // namespace veloria
