#include "engine/draw/Textures.h"

#include <algorithm>
#include <atomic>
#include <thread>

#include "base/Log.h"
#include "base/Threads.h"
#include "engine/draw/PictureSource.h"

namespace veloria {

namespace {

// A texture page is a large area that holds many small pictures, and several pages share a texture. This is the largest
// number of pages that may stay in use. The last page of the second texture is kept free for a frame that needs more,
// because a third texture would never be freed.
constexpr int mostPages = 2 * Textures::pagesTogether - 1;

void MultiplyByAlpha(std::vector<std::uint8_t>& pixels) {
  for (std::size_t i = 0; i < pixels.size(); i += 4) {
    const int alpha = pixels[i + 3];
    if (alpha == 255) continue;
    for (std::size_t c = i; c < i + 3; ++c) pixels[c] = static_cast<std::uint8_t>((pixels[c] * alpha + 127) / 255);
  }
}

// Adds an empty pixel on every side of a picture, so that turned pictures have a smooth edge.
void AddMargin(Textures::Upload& upload) {
  const std::size_t row = static_cast<std::size_t>(upload.width) * 4;
  std::vector<std::uint8_t> wide((row + 8) * (upload.height + 2));
  for (int y = 0; y < upload.height; ++y) {
    std::copy_n(upload.pixels.begin() + y * row, row, wide.begin() + (y + 1) * (row + 8) + 4);
  }
  upload = {upload.texture,    upload.x - 1, upload.y - 1, upload.width + 2,
            upload.height + 2, false,        false,        std::move(wide)};
}

}  // namespace

Textures::Place Textures::Reserve(int width, int height, Upload& upload) {
  const int columns = (width + 2 + columnWidth - 1) / columnWidth;
  // Finds room for a picture: the first texture page with enough free space, and there the position nearest to the top.
  std::size_t page = 0;
  int first = 0;
  int top = 0;
  for (;; ++page) {
    if (page == pages_.size()) pages_.emplace_back();
    if (pages_[page].isOld) continue;
    top = pageSize;
    for (int column = 0; column + columns <= pageSize / columnWidth; ++column) {
      const int* const filled = &pages_[page].filled[column];
      const int used = *std::max_element(filled, filled + columns);
      if (used >= top) continue;
      first = column;
      top = used;
    }
    if (top + height + 2 <= pageSize) break;
  }
  std::fill_n(&pages_[page].filled[first], columns, top + height + 2);
  upload.texture = static_cast<int>(page);
  upload.x = first * columnWidth + 1;
  upload.y = top + 1;
  upload.width = width;
  upload.height = height;
  const auto part = [](int pixel) { return static_cast<float>(pixel) / pageSize; };
  return {upload.texture, part(upload.x), part(upload.y), part(upload.x + width), part(upload.y + height)};
}

Textures::Place Textures::Find(const Picture& picture, int width, int height) {
  const auto& source = picture.GetSource();
  if (source->version > 1) return {FindOwn(source, false), 0, 0, 1, 1};
  width = std::clamp(width, 1, pageSize - 2);
  height = std::clamp(height, 1, pageSize - 2);
  if (source->svg.empty()) {
    // Photos are never rendered larger than their own pixels.
    width = std::min(width, source->width);
    height = std::min(height, source->height);
  }
  const auto [entry, isNew] = pictures_.try_emplace({source, source.get(), source->edition, width, height});
  if (isNew) {
    Upload upload;
    entry->second = Reserve(width, height, upload);
    Job& job = jobs_.emplace_back(Job{source, std::move(upload)});
    if (const auto old = standIns_.find({source, source.get(), source->edition}); old != standIns_.end()) {
      job.shown = &entry->second;
      job.place = std::exchange(entry->second, old->second);
    }
  }
  return entry->second;
}

int Textures::FindOwn(const std::shared_ptr<PictureSource>& source, bool isSurface, float scale, bool isAhead) {
  auto entry = std::find_if(own_.begin(), own_.end(),
                            [&](const Own& own) { return own.isSurface == isSurface && own.source.lock() == source; });
  if (entry == own_.end()) {
    entry = std::find_if(own_.begin(), own_.end(), [](const Own& own) { return own.source.expired(); });
    if (entry == own_.end()) entry = own_.emplace(own_.end());
    *entry = {source, isSurface, -1};
  }
  const int texture = firstOwn + static_cast<int>(entry - own_.begin());
  Upload upload{.texture = texture,
                .width = source->width,
                .height = source->height,
                .hasSmallerSizes = isSurface,
                .isOpaque = source->isOpaque};
  if (!source->svg.empty()) {
    // Renders the drawing with about as many pixels as it would take up on the screen in its own size. Their number
    // only changes in steps, so that the drawing isn't rendered in each frame while the window is made larger.
    const float length = std::max(source->size.x, source->size.y);
    const float fineness = std::clamp(length * std::ceil(scale * 2) / 2, 512.0f, 2048.0f) / length;
    upload.width = static_cast<int>(source->size.x * fineness);
    upload.height = static_cast<int>(source->size.y * fineness);
  }
  if (entry->version == source->version && entry->width == upload.width) return texture;
  // A drawing that only changes its size stays on its texture until it is rendered anew.
  bool isKept = std::exchange(entry->version, source->version) == source->version;
  if (isKept) {
    // If its last size is still being rendered, there is no need for that any more.
    std::erase_if(jobs_, [&](const Job& job) {
      if (job.upload.texture != texture) return false;
      isKept = job.isGap;
      return true;
    });
  }
  entry->width = upload.width;
  jobs_.push_back({.source = source, .upload = std::move(upload), .isGap = isKept, .isAhead = isAhead});
  return texture;
}

int Textures::FindSurface(const Picture& picture, float scale) {
  if (!picture) return -1;
  const int texture = FindOwn(picture.GetSource(), true, scale);
  for (Job& job : jobs_) job.isAhead &= job.upload.texture != texture;
  return texture;
}

void Textures::PrepareSurface(const Picture& picture, float scale) { FindOwn(picture.GetSource(), true, scale, true); }

bool Textures::IsAwaited(const Picture& picture) const {
  return std::ranges::any_of(jobs_, [&](const Job& job) { return job.source == picture.GetSource() && !job.isAhead; });
}

Textures::GlyphPlace Textures::Find(Glyph glyph, float size, int phase) {
  const auto rounded = static_cast<std::uint64_t>(size * 8 + 0.5f);
  const std::uint64_t key = std::uint64_t{glyph.index} | std::uint64_t{glyph.face} << 16 |
                            static_cast<std::uint64_t>(phase) << 24 | rounded << 32;
  const auto [entry, isNew] = glyphs_.try_emplace(key);
  GlyphPlace& place = entry->second;
  if (!isNew) return place;
  Fonts::Bitmap bitmap = Fonts::Get().Render(glyph, static_cast<float>(rounded) / 8, phase);
  if (bitmap.pixels.empty() || bitmap.width > pageSize - 2 || bitmap.height > pageSize - 2) return place;
  Upload upload;
  static_cast<Place&>(place) = Reserve(bitmap.width, bitmap.height, upload);
  place.x = bitmap.left;
  place.y = bitmap.top;
  place.width = bitmap.width;
  place.height = bitmap.height;
  place.isColored = bitmap.isColored;
  upload.pixels = std::move(bitmap.pixels);
  AddMargin(upload);
  uploads_.push_back(std::move(upload));
  return place;
}

Textures::Place Textures::Find(const SoftBox& box) {
  const auto [entry, isNew] = softBoxes_.try_emplace(box);
  if (!isNew) return entry->second;
  // A shape with a blurred edge has no fine details, so it is rendered with few pixels, and enlarged when it is drawn.
  const float step = std::max(1.0f, static_cast<float>(box.softness) / 4);
  const auto soft = static_cast<float>(box.softness);
  const Vec2 half = Vec2{static_cast<float>(box.width), static_cast<float>(box.height)} / 2;
  Upload upload;
  const auto size = [&](float part) { return std::clamp(static_cast<int>((part + soft) * 2 / step), 2, pageSize - 2); };
  entry->second = Reserve(size(half.x), size(half.y), upload);
  for (int row = 0; row < upload.height; ++row) {
    for (int column = 0; column < upload.width; ++column) {
      const Vec2 part{(static_cast<float>(column) + 0.5f) / static_cast<float>(upload.width),
                      (static_cast<float>(row) + 0.5f) / static_cast<float>(upload.height)};
      const Vec2 at = (part * 2 - Vec2{1, 1}) * (half + Vec2{soft, soft});
      const auto radius = static_cast<float>(box.radii[(at.y > 0 ? 2 : 0) + ((at.x > 0) != (at.y > 0) ? 1 : 0)]);
      const Vec2 beyond{std::abs(at.x) - half.x + radius, std::abs(at.y) - half.y + radius};
      const float distance = std::min(std::max(beyond.x, beyond.y), 0.0f) +
                             Vec2{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)}.Length() - radius;
      const float inside = Clamp01(0.5f - distance / soft / 2);
      upload.pixels.insert(upload.pixels.end(), 4,
                           static_cast<std::uint8_t>(inside * inside * (3 - 2 * inside) * 255 + 0.5f));
    }
  }
  AddMargin(upload);
  uploads_.push_back(std::move(upload));
  return entry->second;
}

void Textures::Job::Render(bool isHurried) {
  upload.paint = source->paint;
  isRendered = true;
  if (upload.paint) return;
  const std::size_t row = static_cast<std::size_t>(upload.width) * 4;
  constexpr int piece = 1 << 16;  // in pixels
  const bool isDrawing = !source->svg.empty() && !source->window.seen;
  const bool isOneOfMany = isHurried && isDrawing && upload.width * upload.height > piece;
  const int rows = std::min(std::max(1, piece / upload.width), upload.height - begunRows);
  log::Guard("Picture " + source->name, [&] {
    if (isOneOfMany) {
      if (begun.empty()) begun = std::vector<std::uint8_t>(row * upload.height);
      source->RenderRows(upload.width, upload.height, begunRows, rows, &begun[row * begunRows]);
      begunRows += rows;
      isRendered = begunRows == upload.height;
      if (!isRendered) return;
      upload.pixels = std::move(begun);
    } else {
      upload.pixels = source->Render(upload.width, upload.height);
    }
    if (!source->isOpaque) MultiplyByAlpha(upload.pixels);
  });
  if (!isRendered) return;
  // If the picture can't be drawn, its area of the texture stays empty.
  upload.pixels.resize(row * upload.height);
  if (upload.texture < firstOwn) AddMargin(upload);
}

std::vector<Textures::Upload> Textures::TakeUploads(std::chrono::nanoseconds longest) {
  using Clock = std::chrono::steady_clock;
  const Clock::time_point begin = Clock::now();
  const bool isHurried = longest != std::chrono::nanoseconds::max();
  const auto missing = std::ranges::stable_partition(
      jobs_, [&](const Job& job) { return job.source->IsHere() && (isHurried || !job.isAhead); });
  const auto count = static_cast<std::size_t>(missing.begin() - jobs_.begin());
  // Keys, signs and the grounds of titles come first, all of which are low. By size alone, what lies at the top of a
  // page would often come last.
  std::ranges::stable_sort(jobs_.begin(), missing.begin(), {}, [](const Job& job) {
    constexpr int low = 110;
    return job.isAhead ? 2 : job.upload.height > low ? 1 : 0;
  });
  std::atomic<std::size_t> next = 0;
  const auto hasTime = [&] { return Clock::now() - begin < longest; };
  const auto work = [&] {
    while (next == 0 || hasTime()) {
      const std::size_t i = next++;
      if (i >= count) return;
      do jobs_[i].Render(isHurried);
      while (!jobs_[i].isRendered && hasTime());
    }
  };
  std::vector<std::thread> helpers;
  for (std::size_t i = 1; i < std::min(CountCores(), count); ++i) helpers.emplace_back(work);
  work();
  for (std::thread& helper : helpers) helper.join();

  hasUnrendered_ =
      std::any_of(jobs_.begin(), missing.begin(), [](const Job& job) { return !job.isRendered && !job.isAhead; });
  hasFilledGaps_ = false;
  for (Job& job : jobs_) {
    if (job.isRendered) {
      hasFilledGaps_ |= job.isGap;
      if (job.shown) *job.shown = job.place;
      uploads_.push_back(std::move(job.upload));
    } else if (!job.isAhead && !std::exchange(job.isGap, true)) {
      // The area may still show another picture, from before the textures were emptied.
      Upload& gap = uploads_.emplace_back(job.upload);
      if (gap.texture < firstOwn) {
        gap = {gap.texture, gap.x - 1, gap.y - 1, gap.width + 2, gap.height + 2};
      } else {
        gap.pixels.resize(static_cast<std::size_t>(gap.width) * gap.height * 4);
      }
    }
  }
  std::erase_if(jobs_, [](const Job& job) { return job.isRendered; });
  return std::exchange(uploads_, {});
}

bool Textures::Tidy() {
  if (pages_.size() <= mostPages) return false;
  Clear();
  return true;
}

void Textures::ChangeSizes() {
  // While the window is being pulled larger, the last sizes that were rendered completely go on standing in.
  const bool isWhole = std::ranges::none_of(jobs_, [](const Job& job) { return job.upload.texture < firstOwn; });
  auto standIns = std::exchange(standIns_, {});
  if (isWhole) {
    standIns.clear();
    for (const auto& [key, place] : pictures_) {
      PictureKey same = key;
      same.width = same.height = 0;
      Place& largest = standIns[same];
      if (place.right - place.left > largest.right - largest.left) largest = place;
    }
  }
  std::vector<Page> pages = std::exchange(pages_, {});
  for (Page& page : pages) {
    if (page.isOld == isWhole) {
      page = {};
    } else {
      page.isOld = true;
    }
  }
  Clear();
  pages_ = std::move(pages);
  standIns_ = std::move(standIns);
}

void Textures::Clear() {
  pictures_.clear();
  standIns_.clear();
  glyphs_.clear();
  softBoxes_.clear();
  pages_.clear();
  std::erase_if(jobs_, [](const Job& job) { return job.upload.texture < firstOwn; });
  uploads_.clear();
}

}  // namespace veloria
