#pragma once

#include <array>
#include <chrono>
#include <compare>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Fonts.h"
#include "engine/draw/Picture.h"

namespace veloria {

// Decides where pictures and letters lie on a few large textures, from which the graphics card draws them. This class
// only keeps the lists and the pixels; the renderer sends the pixels to the graphics card.
class Textures {
 public:
  static constexpr int pageSize = 2048;
  // The number of texture pages that share a texture, so that the graphics card can draw from all of them in one call.
  static constexpr int pagesTogether = 4;
  static constexpr int firstOwn = 1000;  // textures with this number or a higher one hold a single picture each
  // Textures with this number or a higher one hold pictures of three-dimensional scenes.
  static constexpr int firstSpace = 2000;

  struct Place {
    // The number of the texture page that holds the picture, or of the texture that holds only this picture.
    int texture = -1;
    // The edges of the picture's area, in fractions of the texture, measured from its upper left.
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
  };
  struct GlyphPlace : Place {
    // The distance from the writing position to the letter's upper left corner, and the letter's size, all in pixels.
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    bool isColored = false;
  };
  struct Upload {
    int texture = 0;
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    // Whether smaller copies of the picture are stored, too, for three-dimensional models that are far away.
    bool hasSmallerSizes = false;
    bool isOpaque = false;  // whether the picture is known to hide everything below it
    // The picture's pixels; their colours are already multiplied by alpha. If there are none, the area becomes empty.
    std::vector<std::uint8_t> pixels;
    std::function<void()> paint = {};  // puts the pixels onto the bound texture, if `pixels` doesn't hold them
  };

  // Finds the area of a texture that holds this picture in this size, in pixels. A new picture is given such an area.
  Place Find(const Picture& picture, int width, int height);
  // Finds the texture that holds only this picture, for the surface of three-dimensional models. `scale` is the number
  // of pixels for a canvas unit.
  int FindSurface(const Picture& picture, float scale);
  // Begins to render a picture that `FindSurface` will soon be asked for, in the time that frames leave for it.
  void PrepareSurface(const Picture& picture, float scale);
  // Whether a frame shows a gap where this picture belongs, because it isn't rendered yet.
  bool IsAwaited(const Picture& picture) const;
  // Finds the area of a texture that holds a letter of this size. The letter is moved to the right by `phase` quarters
  // of a pixel.
  GlyphPlace Find(Glyph glyph, float size, int phase);
  // Finds the area of a texture that holds a white box with a blurred edge, as it is used for shadows. `softness` is
  // the width of the blur on both sides of the edge. All lengths are in pixels.
  struct SoftBox {
    int width;
    int height;
    int softness;
    std::array<int, 4> radii;
    auto operator<=>(const SoftBox&) const = default;
  };
  Place Find(const SoftBox& box);

  // Renders new pictures, on all processor cores, and returns their pixels, which must be sent to the graphics card
  // before the next frame is drawn. A picture that isn't rendered when `longest` has passed, or that a browser still
  // has to load, comes with a later call. Until then its area is empty. Small pictures come first, since keys and signs
  // are missed most.
  std::vector<Upload> TakeUploads(std::chrono::nanoseconds longest = std::chrono::nanoseconds::max());
  // Whether the last call has left pictures for the next one, apart from those that a browser still has to load.
  bool HasUnrendered() const { return hasUnrendered_; }
  // Whether the last call has returned pictures whose areas were empty until then.
  bool HasFilledGaps() const { return hasFilledGaps_; }
  // Removes all pictures and letters from the textures if they take too much memory, and returns whether it has done
  // so. Must be called between frames.
  bool Tidy();
  void Clear();
  // Must be called when all pictures will be shown in other sizes. Like `Clear`, but until a picture is rendered anew,
  // `Find` gives its old place.
  void ChangeSizes();

 private:
  // For each column of a texture page, how far down it is already filled with pictures.
  static constexpr int columnWidth = 8;
  struct Page {
    std::array<int, pageSize / columnWidth> filled{};
    bool isOld = false;  // whether the page only holds pictures in sizes that aren't shown any more
  };
  struct Job {
    std::shared_ptr<PictureSource> source;
    Upload upload;
    bool isGap = false;    // whether an empty area was returned for this picture
    bool isAhead = false;  // whether no frame has asked for this picture yet
    // Where the list of pictures has the old place of this one, and the place that it gets as soon as it is rendered.
    Place* shown = nullptr;
    Place place;
    std::vector<std::uint8_t> begun;  // a large drawing of which only some rows are rendered yet
    int begunRows = 0;
    bool isRendered = false;
    // Renders the picture or, if there is little time, one more piece of a large drawing.
    void Render(bool isHurried);
  };
  struct Own {
    std::weak_ptr<PictureSource> source;
    bool isSurface = false;
    int version = -1;
    int width = 0;
  };

  Place Reserve(int width, int height, Upload& upload);
  int FindOwn(const std::shared_ptr<PictureSource>& source, bool isSurface, float scale = 1, bool isAhead = false);

  // The key by which a picture is found in the list of pictures that have a place on a texture. It doesn't keep the
  // picture's pixels, but prevents the picture's address from being used again for another one.
  struct PictureKey {
    std::weak_ptr<PictureSource> source;
    const PictureSource* address;
    int edition;
    int width;
    int height;
    bool operator==(const PictureKey& other) const {
      return address == other.address && edition == other.edition && width == other.width && height == other.height;
    }
  };
  struct PictureHash {
    std::size_t operator()(const PictureKey& key) const {
      return std::hash<const void*>()(key.address) * 31 + static_cast<std::size_t>(key.width) * 4096 + key.height;
    }
  };
  std::unordered_map<PictureKey, Place, PictureHash> pictures_;
  // The largest old size of each picture, which stands in for the new one. The keys have no size.
  std::unordered_map<PictureKey, Place, PictureHash> standIns_;
  std::unordered_map<std::uint64_t, GlyphPlace> glyphs_;
  std::map<SoftBox, Place> softBoxes_;
  std::vector<Own> own_;
  std::vector<Page> pages_;
  std::vector<Job> jobs_;
  bool hasUnrendered_ = false;
  bool hasFilledGaps_ = false;
  std::vector<Upload> uploads_;
};

}  // namespace veloria
