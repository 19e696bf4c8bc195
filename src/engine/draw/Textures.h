#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Fonts.h"
#include "engine/draw/Picture.h"

namespace veloria {

// Which pictures and glyphs lie where on a few large textures. It only keeps the books and the pixels to be sent; the
// renderer sends them.
class Textures {
 public:
  static constexpr int pageSize = 2048;
  static constexpr int pagesTogether = 4;  // share a texture of the card, so that one call draws from all
  static constexpr int firstOwn = 1000;    // textures from this number on hold one picture each
  static constexpr int firstSpace = 2000;  // and these what a camera sees

  struct Place {
    int texture = -1;  // a page, or one of its own
    // In parts of the texture, from its upper left.
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
  };
  struct GlyphPlace : Place {
    // From the pen to the upper left corner, and the size, in pixels.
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
    bool hasSmallerSizes = false;      // for things seen from afar
    std::vector<std::uint8_t> pixels;  // colours already multiplied by alpha
  };

  // A picture, drawn for this many pixels.
  Place Find(const Picture& picture, int width, int height);
  // A whole picture as the surface of models; `scale` is how many pixels a canvas unit has.
  int FindSurface(const Picture& picture, float scale);
  // A glyph at this size, moved right by `phase` quarters of a pixel.
  GlyphPlace Find(Glyph glyph, float size, int phase);
  // A white box whose edge fades by `softness` inwards and outwards; all in pixels. The place holds the fading too.
  struct SoftBox {
    int width;
    int height;
    int softness;
    std::array<int, 4> radii;
    auto operator<=>(const SoftBox&) const = default;
  };
  Place Find(const SoftBox& box);

  // What has to be sent before the next drawing; drawings are rendered here, on all cores.
  std::vector<Upload> TakeUploads();
  // Forgets everything once it has grown too large, and tells so; call between frames.
  bool Tidy();
  void Clear();

 private:
  // How far down each column of a page is used.
  static constexpr int columnWidth = 8;
  using Page = std::array<int, pageSize / columnWidth>;
  struct Job {
    std::shared_ptr<PictureSource> source;
    Upload upload;
  };
  struct Own {
    std::weak_ptr<PictureSource> source;
    bool isSurface = false;
    int version = -1;
    int width = 0;
  };

  Place Reserve(int width, int height, Upload& upload);
  int FindOwn(const std::shared_ptr<PictureSource>& source, bool isSurface, float scale = 1);

  // Doesn't keep the picture's pixels, only its place in memory from being given to another one.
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
  std::unordered_map<std::uint64_t, GlyphPlace> glyphs_;
  std::map<SoftBox, Place> softBoxes_;
  std::vector<Own> own_;
  std::vector<Page> pages_;
  std::vector<Job> jobs_;
  std::vector<Upload> uploads_;
};

}  // namespace veloria
