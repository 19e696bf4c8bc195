/*
 * Decodes a whole GIF at once into RGBA pages, each with its duration, and then plays them in a
 * loop. Step adds up the time that has passed and gives `shown_` new pixels only when the page has
 * changed.
 */
#include "engine/draw/Flipbook.h"

#include <SDL2/SDL_image.h>

#include "base/Error.h"

namespace veloria {

namespace {

std::vector<std::uint8_t> ToPixels(SDL_Surface& drawn) {
  const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(
      SDL_ConvertSurfaceFormat(&drawn, SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  if (!surface) throw Error(std::string("a GIF's picture can't be read: ") + SDL_GetError());
  const std::size_t breadth = static_cast<std::size_t>(surface->w) * 4;
  std::vector<std::uint8_t> pixels;
  // Copied row by row, since a surface's rows may be longer than their pixels.
  for (int y = 0; y < surface->h; ++y) {
    const auto* const row = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch;
    pixels.insert(pixels.end(), row, row + breadth);
  }
  return pixels;
}

}  // namespace

Flipbook::Flipbook(std::string_view bytes) {
  constexpr std::int64_t mostPixels = 16 << 20;
  const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> source(
      SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), SDL_RWclose);
  const std::unique_ptr<IMG_Animation, void (*)(IMG_Animation*)> film(
      source ? IMG_LoadGIFAnimation_RW(source.get()) : nullptr, IMG_FreeAnimation);
  if (!film || film->count < 1) throw Error("this is no GIF");
  // The limit counts the pixels of all pictures together: 64 pictures of 512 by 512 just fit. The
  // sum is done in 64 bits, as an int could overflow.
  if (std::int64_t{film->w} * film->h * film->count > mostPixels) throw Error("the GIF is too large");
  width_ = film->w;
  height_ = film->h;
  for (int i = 0; i < film->count; ++i) {
    // Many GIF files give no delay between their pictures, or one that is too short to be seen. Their pictures are
    // shown for 100 ms each.
    const int delay = film->delays[i] < 20 ? 100 : film->delays[i];
    pages_.push_back({ToPixels(*film->frames[i]), static_cast<float>(delay) / 1000});
  }
  shown_ = Picture::FromPixels(width_, height_, pages_[0].pixels);
}

void Flipbook::Step(float seconds) {
  if (pages_.size() < 2) return;
  time_ += seconds;
  const std::size_t before = page_;
  // A long frame can skip pages: with 0.1 s each, 0.25 s moves on by two and keeps 0.05 s. The
  // loop ends because no page is shorter than 0.02 s.
  while (time_ >= pages_[page_].seconds) {
    time_ -= pages_[page_].seconds;
    page_ = (page_ + 1) % pages_.size();
  }
  if (page_ != before) shown_.SetPixels(width_, height_, pages_[page_].pixels);
}

}  // namespace veloria
