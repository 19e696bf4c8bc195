#include "engine/draw/Picture.h"

#include <SDL2/SDL_image.h>

#include <cstdlib>
#include <future>
#include <unordered_map>

#include "base/Error.h"
#include "engine/draw/PictureSource.h"
#include "engine/draw/PixelFile.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"

namespace veloria {

namespace {

struct SurfaceFreer {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SdlSurface = std::unique_ptr<SDL_Surface, SurfaceFreer>;

std::vector<std::uint8_t> ToPixels(SdlSurface surface) {
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32) {
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  }
  if (!surface) throw Error(std::string("a picture can't be read: ") + SDL_GetError());
  std::vector<std::uint8_t> pixels;
  const auto* rows = static_cast<const std::uint8_t*>(surface->pixels);
  for (int y = 0; y < surface->h; ++y) {
    pixels.insert(pixels.end(), rows + y * surface->pitch, rows + y * surface->pitch + surface->w * 4);
  }
  return pixels;
}

struct FileCloser {
  void operator()(SDL_RWops* file) const { SDL_RWclose(file); }
};

std::unique_ptr<SDL_RWops, FileCloser> Open(const std::string& bytes) {
  return std::unique_ptr<SDL_RWops, FileCloser>(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())));
}

constexpr std::string_view viewBoxName = "viewBox=\"";

bool IsSvg(const std::string& bytes) {
  return !IsPixelFile(bytes) && bytes.substr(0, 512).find("<svg") != std::string::npos;
}

// The box that the file's viewBox names, measured from above; nothing without one.
Rect ViewBox(const std::string& bytes) {
  const std::size_t place = bytes.find(viewBoxName);
  float box[4] = {};
  if (place == std::string::npos) return {};
  const char* text = bytes.c_str() + place + viewBoxName.size();
  for (float& number : box) {
    char* end = nullptr;
    number = std::strtof(text, &end);
    text = *end == ',' ? end + 1 : end;
  }
  return {box[0], box[1], box[2], box[3]};
}

// Gives an attribute of the whole drawing another value, if it has it: " width=\"".
void SetAttribute(std::string& svg, std::string_view attribute, const std::string& value) {
  const std::size_t place = svg.find(attribute, svg.find("<svg"));
  if (place > svg.find('>', svg.find("<svg"))) return;
  const std::size_t begin = place + attribute.size();
  svg.replace(begin, svg.find('"', begin) - begin, value);
}

// Draws a large drawing in strips, on all cores.
std::vector<std::uint8_t> RenderStrips(const std::string& svg, int width, int height, int count) {
  const Rect box = ViewBox(svg);
  const float part = box.height / static_cast<float>(count);
  std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * height * 4);
  std::vector<std::future<void>> strips;
  for (int strip = 0; strip < count; ++strip) {
    strips.push_back(std::async(std::launch::async, [&, strip] {
      std::string own = svg;
      const std::string size[] = {std::to_string(box.width), std::to_string(part)};
      const std::string from = std::to_string(box.x) + " " + std::to_string(box.y + part * static_cast<float>(strip));
      SetAttribute(own, viewBoxName, from + " " + size[0] + " " + size[1]);
      SetAttribute(own, " width=\"", size[0]);
      SetAttribute(own, " height=\"", size[1]);
      const auto drawn = ToPixels(SdlSurface(IMG_LoadSizedSVG_RW(Open(own).get(), width, height / count)));
      if (drawn.size() * count != pixels.size()) throw Error("a strip has another size");
      std::ranges::copy(drawn, pixels.begin() + static_cast<std::ptrdiff_t>(drawn.size()) * strip);
    }));
  }
  for (std::future<void>& strip : strips) strip.get();
  return pixels;
}

// Averages the pixels that fall on each smaller one; colours count as much as they cover.
std::vector<std::uint8_t> Shrink(const PictureSource& source, int width, int height) {
  std::vector<std::uint8_t> small(static_cast<std::size_t>(width) * height * 4);
  for (int y = 0; y < height; ++y) {
    const int top = y * source.height / height;
    const int bottom = std::max(top + 1, (y + 1) * source.height / height);
    for (int x = 0; x < width; ++x) {
      const int left = x * source.width / width;
      const int right = std::max(left + 1, (x + 1) * source.width / width);
      std::uint64_t sums[4] = {};
      for (int row = top; row < bottom; ++row) {
        for (int column = left; column < right; ++column) {
          const std::uint8_t* pixel = &source.pixels[(static_cast<std::size_t>(row) * source.width + column) * 4];
          for (int i = 0; i < 3; ++i) sums[i] += pixel[i] * pixel[3];
          sums[3] += pixel[3];
        }
      }
      std::uint8_t* pixel = &small[(static_cast<std::size_t>(y) * width + x) * 4];
      const std::uint64_t alpha = std::max<std::uint64_t>(sums[3], 1);
      for (int i = 0; i < 3; ++i) pixel[i] = static_cast<std::uint8_t>(sums[i] / alpha);
      pixel[3] = static_cast<std::uint8_t>(sums[3] / static_cast<std::uint64_t>((bottom - top) * (right - left)));
    }
  }
  return small;
}

std::unordered_map<std::string, Picture>& KnownPictures() {
  static std::unordered_map<std::string, Picture> known;
  return known;
}

}  // namespace

std::vector<std::uint8_t> PictureSource::Render(int renderWidth, int renderHeight) const {
  if (svg.empty()) {
    return renderWidth == width && renderHeight == height ? pixels : Shrink(*this, renderWidth, renderHeight);
  }
  constexpr int strips = 8;
  const bool isLarge = renderWidth * renderHeight >= 1 << 20 && renderHeight % strips == 0;
  if (isLarge && size.x * static_cast<float>(renderHeight) == size.y * static_cast<float>(renderWidth)) {
    return RenderStrips(svg, renderWidth, renderHeight, strips);
  }
  SdlSurface drawn(IMG_LoadSizedSVG_RW(Open(svg).get(), renderWidth, renderHeight));
  if (drawn && (drawn->w != renderWidth || drawn->h != renderHeight)) {
    // The reader keeps a drawing's proportions. For others it is drawn large enough, then squeezed.
    const float scale = std::max(static_cast<float>(renderWidth) / size.x, static_cast<float>(renderHeight) / size.y);
    const auto cover = [&](float length) { return static_cast<int>(std::ceil(length * scale)); };
    drawn.reset(IMG_LoadSizedSVG_RW(Open(svg).get(), cover(size.x), cover(size.y)));
    if (drawn) {
      PictureSource whole;
      whole.width = drawn->w;
      whole.height = drawn->h;
      whole.pixels = ToPixels(std::move(drawn));
      return Shrink(whole, renderWidth, renderHeight);
    }
  }
  return ToPixels(std::move(drawn));
}

Picture Picture::Decode(std::string bytes, std::string name) {
  Picture picture;
  picture.source_ = std::make_shared<PictureSource>();
  PictureSource& source = *picture.source_;
  source.name = std::move(name);
  if (IsSvg(bytes)) {
    source.size = ViewBox(bytes).Size();
    if (source.size.x <= 0 || source.size.y <= 0) throw Error("the drawing \"" + name + "\" has no viewBox");
    source.svg = std::move(bytes);
    return picture;
  }
  CheckPixelFile(bytes);
  SdlSurface surface(IMG_Load_RW(Open(bytes).get(), 0));
  if (!surface) throw Error("the picture \"" + source.name + "\" can't be read: " + SDL_GetError());
  source.width = surface->w;
  source.height = surface->h;
  source.size = {static_cast<float>(source.width), static_cast<float>(source.height)};
  source.pixels = ToPixels(std::move(surface));
  return picture;
}

Picture Picture::Named(std::string_view name) {
  auto& known = KnownPictures();
  const std::string key(name);
  const auto found = known.find(key);
  if (found != known.end()) return found->second;
  if (name.find("..") == std::string_view::npos) {
    for (const char* ending : {".svg", ".png", ".jpg"}) {
      if (auto bytes = ReadFile(Application::AssetsFolder() + "/pictures/" + key + ending)) {
        return known[key] = Decode(std::move(*bytes), key);
      }
    }
  }
  throw Error("there is no picture \"" + key + "\"");
}

void Picture::Provide(const std::string& name, const Picture& picture) { KnownPictures()[name] = picture; }

Picture Picture::NamedOr(std::string_view name, std::string_view missing) {
  try {
    return Named(name);
  } catch (const Error&) {
    return missing.empty() ? Picture() : Named(missing);
  }
}

Picture Picture::FromPixels(int width, int height, std::span<const std::uint8_t> pixels, std::string name) {
  Picture picture;
  picture.source_ = std::make_shared<PictureSource>();
  picture.source_->name = std::move(name);
  picture.SetPixels(width, height, {pixels.begin(), pixels.end()});
  return picture;
}

void Picture::SetPixels(int width, int height, std::vector<std::uint8_t> pixels, bool areOpaque) {
  if (!source_) source_ = std::make_shared<PictureSource>();
  if (width <= 0 || height <= 0 || pixels.size() != static_cast<std::size_t>(width) * height * 4) {
    throw Error("a picture of " + std::to_string(width) + " x " + std::to_string(height) + " can't have " +
                std::to_string(pixels.size()) + " bytes");
  }
  source_->svg.clear();
  source_->width = width;
  source_->height = height;
  source_->size = {static_cast<float>(width), static_cast<float>(height)};
  source_->pixels = std::move(pixels);
  source_->isOpaque = areOpaque;
  ++source_->version;
}

std::vector<std::uint8_t> Picture::Pixels() const {
  if (!source_) return {};
  return source_->Render(static_cast<int>(source_->size.x), static_cast<int>(source_->size.y));
}

std::string Picture::ToPng() const {
  std::vector<std::uint8_t> pixels = Pixels();
  if (pixels.empty()) throw Error("an empty picture can't be saved");
  const int width = static_cast<int>(source_->size.x);
  const int height = static_cast<int>(source_->size.y);
  const SdlSurface surface(
      SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32));
  // Pixels that can't be packed take a little more room than before.
  std::string file(pixels.size() + pixels.size() / 8 + 4096, '\0');
  SDL_RWops* memory = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
  const bool isSaved = surface && IMG_SavePNG_RW(surface.get(), memory, 0) == 0;
  file.resize(static_cast<std::size_t>(SDL_RWtell(memory)));
  SDL_RWclose(memory);
  if (!isSaved) throw Error(std::string("a picture can't be saved: ") + SDL_GetError());
  return file;
}

const std::string& Picture::Name() const {
  static const std::string none;
  return source_ ? source_->name : none;
}

Vec2 Picture::Size() const { return source_ ? source_->size : Vec2{}; }

void ReadField(const FieldContext& context, const std::string* text, Picture& value) {
  if (!text) return;
  try {
    value = text->empty() ? Picture() : Picture::Named(*text);
  } catch (const Error& error) {
    context.Fail(error.what());
  }
}

}  // namespace veloria
