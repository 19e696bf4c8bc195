#include "engine/draw/Picture.h"

#include <SDL2/SDL_image.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <unordered_map>

#include "base/Error.h"
#include "base/Threads.h"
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

void CopyRows(const SDL_Surface& surface, std::uint8_t* pixels) {
  const auto* rows = static_cast<const std::uint8_t*>(surface.pixels);
  const std::ptrdiff_t row = std::ptrdiff_t{surface.w} * 4;
  for (int y = 0; y < surface.h; ++y) std::copy_n(rows + std::ptrdiff_t{y} * surface.pitch, row, pixels + y * row);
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

// Whether a file holds an empty drawing, whose size stands in for a drawing that a browser still has to load.
bool IsStandIn(std::string_view svg) { return svg.ends_with("/>"); }

// The area that an SVG drawing's attribute viewBox gives, with y pointing downward. It is empty if there is no such
// attribute.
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

// Draws the part of an SVG drawing that lies in this box, stretched to this many pixels.
void DrawPart(const std::string& svg, const Rect& box, int width, int height, std::uint8_t* pixels) {
  std::string look = " width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) +
                     "\" preserveAspectRatio=\"none\" ";
  look += viewBoxName;
  for (const float number : {box.x, box.y, box.width, box.height}) look += std::to_string(number) + " ";
  // If an SVG element has the same attribute twice, the SVG library uses the last one.
  std::string own = svg;
  own.insert(own.find('>', own.find("<svg")), look + "\"");
  const SdlSurface drawn(IMG_LoadSizedSVG_RW(Open(own).get(), width, height));
  if (!drawn) throw Error(std::string("a drawing can't be read: ") + SDL_GetError());
  if (drawn->w != width || drawn->h != height) throw Error("a drawing has another size");
  CopyRows(*drawn, pixels);
}

// Shrinks a picture: each new pixel is the average of the pixels that it covers. Transparent pixels have less influence
// on the colour.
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

// A drawing can show another picture in a round area, called its window. This function draws that picture there.
void DrawWindow(const PictureSource::Window& window, Vec2 scale, int width, int height, std::uint8_t* pixels) {
  const PictureSource& seen = *window.seen;
  const float fill = std::max(window.rect.width / seen.size.x, window.rect.height / seen.size.y) * window.zoom;
  const int seenWidth = std::max(1, static_cast<int>(std::lround(seen.size.x * fill * scale.x)));
  const int seenHeight = std::max(1, static_cast<int>(std::lround(seen.size.y * fill * scale.y)));
  const std::vector<std::uint8_t> picture = seen.Render(seenWidth, seenHeight);
  const Vec2 center{window.rect.Center().x * scale.x, window.rect.Center().y * scale.y};
  const float radius = window.rect.width * scale.x / 2;
  const int left = static_cast<int>(std::lround(center.x - static_cast<float>(seenWidth) / 2));
  const int top = static_cast<int>(std::lround(center.y - static_cast<float>(seenHeight) / 2));
  for (int y = std::max(top, 0); y < std::min(top + seenHeight, height); ++y) {
    for (int x = std::max(left, 0); x < std::min(left + seenWidth, width); ++x) {
      const Vec2 away{static_cast<float>(x) + 0.5f - center.x,
                      (static_cast<float>(y) + 0.5f - center.y) * scale.x / scale.y};
      const float inside = Clamp01(radius + 0.5f - away.Length());
      if (inside <= 0) continue;
      const std::uint8_t* const from = &picture[(static_cast<std::size_t>(y - top) * seenWidth + (x - left)) * 4];
      std::uint8_t* const to = &pixels[(static_cast<std::size_t>(y) * width + x) * 4];
      const float part = inside * static_cast<float>(from[3]) / 255;
      for (int i = 0; i < 3; ++i) to[i] = static_cast<std::uint8_t>(std::lround(Lerp(to[i], from[i], part)));
    }
  }
}

std::unordered_map<std::string, Picture>& KnownPictures() {
  static std::unordered_map<std::string, Picture> known;
  return known;
}

// Reads a picture of the game, or of a content pack if `folder` isn't empty. Each picture is read only once. If there
// is none, the result is an empty picture.
Picture Read(const std::string& folder, const std::string& name) {
  auto& known = KnownPictures();
  const std::string key = folder + name;
  if (const auto found = known.find(key); found != known.end()) return found->second;
  if (name.find("..") != std::string::npos) return {};
  const std::string path = (folder.empty() ? Application::AssetsFolder() + "/pictures/" : folder) + name;
  for (const char* ending : {".svg", ".png", ".jpg"}) {
    auto bytes = ReadFile(path + ending);
    if (!bytes) continue;
    const bool isStandIn = IsStandIn(*bytes);
    Picture& picture = known[key] = Picture::Decode(std::move(*bytes), name);
    if (isStandIn) picture.GetSource()->file = path + ending;
    return picture;
  }
  return {};
}

// Finds a picture that a template of a content pack names. The picture lies beside the pack's folder of templates.
Picture FindBeside(const std::string& place, const std::string& name) {
  const std::size_t end = place.rfind("/templates/");
  if (end == std::string::npos || name.empty()) return {};
  // The given name may be that of the picture's file, so its file ending is removed.
  return Read(place.substr(0, end + 1), std::filesystem::path(name).replace_extension());
}

}  // namespace

bool PictureSource::IsHere() const {
  return (file.empty() || !IsStandIn(ReadFile(file).value_or(""))) && (!window.seen || window.seen->IsHere());
}

void PictureSource::Replace(int newWidth, int newHeight, bool areOpaque) {
  svg.clear();
  pixels.clear();
  paint = nullptr;
  width = newWidth;
  height = newHeight;
  size = {static_cast<float>(width), static_cast<float>(height)};
  isOpaque = areOpaque;
  ++version;
}

std::vector<std::uint8_t> PictureSource::Render(int renderWidth, int renderHeight) const {
  if (paint) return std::vector<std::uint8_t>(static_cast<std::size_t>(renderWidth) * renderHeight * 4);
  if (svg.empty()) {
    return renderWidth == width && renderHeight == height ? pixels : Shrink(*this, renderWidth, renderHeight);
  }
  std::vector<std::uint8_t> drawn(static_cast<std::size_t>(renderWidth) * renderHeight * 4);
  RenderRows(renderWidth, renderHeight, 0, renderHeight, drawn.data());
  const Vec2 scale{static_cast<float>(renderWidth) / size.x, static_cast<float>(renderHeight) / size.y};
  if (window.seen) DrawWindow(window, scale, renderWidth, renderHeight, drawn.data());
  return drawn;
}

void PictureSource::RenderRows(int renderWidth, int renderHeight, int first, int rows, std::uint8_t* drawn) const {
  std::string loaded = file.empty() ? "" : ReadFile(file).value_or("");
  if (change && !loaded.empty()) loaded = change(loaded);
  const std::string& drawing = loaded.empty() ? svg : loaded;
  Rect box = ViewBox(drawing);
  // Keeps the proportions of a drawing if it then still fills all pixels. Otherwise the drawing is stretched.
  const Vec2 whole{static_cast<float>(renderWidth), static_cast<float>(renderHeight)};
  const float pixel = std::max(box.width / whole.x, box.height / whole.y);
  const Vec2 covered = whole * pixel;
  if (covered.x < box.width + pixel && covered.y < box.height + pixel) box = {box.x, box.y, covered.x, covered.y};

  // Large drawings are rendered in strips, on all processor cores.
  const int cores = std::max(1, static_cast<int>(CountCores()));
  const int strips = std::clamp(renderWidth * rows >> 18, 1, cores);
  const auto draw = [&](int strip) {
    const int from = rows * strip / strips;
    const int count = rows * (strip + 1) / strips - from;
    const float row = box.height / whole.y;
    DrawPart(drawing,
             {box.x, box.y + row * static_cast<float>(first + from), box.width, row * static_cast<float>(count)},
             renderWidth, count, drawn + static_cast<std::size_t>(from) * renderWidth * 4);
  };
  std::vector<std::future<void>> others;
  for (int strip = 1; strip < strips; ++strip) others.push_back(DoInBackground([&draw, strip] { draw(strip); }));
  draw(0);
  for (std::future<void>& other : others) other.get();
}

Picture ReadChanged(const std::string& path, std::string name, std::function<std::string(const std::string&)> change) {
  const std::optional<std::string> drawing = ReadFile(path);
  if (!drawing) throw Error("can't read " + path);
  Picture picture = Picture::Decode(change(*drawing), std::move(name));
  if (IsStandIn(*drawing)) {
    picture.GetSource()->file = path;
    picture.GetSource()->change = std::move(change);
  }
  return picture;
}

Picture WithWindow(const Picture& drawing, const Rect& window, const Picture& seen, float zoom) {
  Picture picture = Picture::Decode(drawing.GetSource()->svg, seen.Name());
  picture.GetSource()->file = drawing.GetSource()->file;
  picture.GetSource()->change = drawing.GetSource()->change;
  picture.GetSource()->window = {seen.GetSource(), window, zoom};
  return picture;
}

Picture Picture::Decode(std::string bytes, std::string name) {
  Picture picture;
  picture.source_ = std::make_shared<PictureSource>();
  PictureSource& source = *picture.source_;
  source.name = std::move(name);
  if (IsSvg(bytes)) {
    source.size = ViewBox(bytes).Size();
    if (source.size.x <= 0 || source.size.y <= 0) throw Error("the drawing \"" + source.name + "\" has no viewBox");
    source.svg = std::move(bytes);
    return picture;
  }
  PixelFile file = PixelFile::Unpack(bytes);
  picture.SetPixels(file.width, file.height, std::move(file.pixels));
  return picture;
}

Picture Picture::Named(std::string_view name) {
  if (const Picture picture = Read("", std::string(name))) return picture;
  throw Error("there is no picture \"" + std::string(name) + "\"");
}

// Replaces a picture. From now on every object that shows the old picture shows the new one.
void Picture::Provide(const std::string& name, const Picture& picture) {
  if (!picture) return;
  Picture& known = KnownPictures()[name];
  if (!known) known.source_ = std::make_shared<PictureSource>();
  PictureSource& source = *known.source_;
  const PictureSource& other = *picture.source_;
  if (source.svg == other.svg && source.file == other.file && source.pixels == other.pixels) return;
  const int edition = source.edition + 1;
  source = *picture.source_;
  source.edition = edition;
}

// If there is no picture with the wanted name, a copy of the picture called `missing` gets this name. The copy can be
// replaced later without changing the original.
Picture Picture::NamedOr(std::string_view name, std::string_view missing) {
  const std::string key(name);
  if (const Picture picture = Read("", key)) return picture;
  if (missing.empty()) return {};
  Provide(key, Named(missing));
  return KnownPictures()[key];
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
  source_->Replace(width, height, areOpaque);
  source_->pixels = std::move(pixels);
}

void Picture::SetPainted(int width, int height, std::function<void()> paint) {
  if (!source_) source_ = std::make_shared<PictureSource>();
  source_->Replace(width, height, true);
  source_->paint = std::move(paint);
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
  // Reserves enough memory for the PNG file, which is a little larger than the pixels themselves if these can't be
  // compressed.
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
    value = FindBeside(context.place, *text);
    if (!value && !text->empty()) value = Picture::Named(*text);
  } catch (const Error& error) {
    context.Fail(error.what());
  }
}

}  // namespace veloria
