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

// Decides where pictures and letters lie on a few large textures. This class only keeps the lists and the pixels; the
// renderer sends the pixels to the graphics card.
class Textures {
 public:
  static constexpr int pageSize = 2048;
  // the number of pages that share a texture, so that one call can draw from all of them
  static constexpr int pagesTogether = 4;
  static constexpr int firstOwn = 1000;  // textures from this number on hold one picture each
  // textures from this number on hold three-dimensional scenes, as a camera sees them
  static constexpr int firstSpace = 2000;

  struct Place {
    int texture = -1;  // the number of a texture page, or of a texture with a single picture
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
    // whether smaller copies of the picture are made, for models that are seen from afar
    bool hasSmallerSizes = false;
    std::vector<std::uint8_t> pixels;  // the picture's pixels; their colours are already multiplied by alpha
  };

  // Finds the area of the texture that holds a picture, rendered with this many pixels.
  Place Find(const Picture& picture, int width, int height);
  // Finds the texture that holds a whole picture, for the surface of models. `scale` is the number of pixels for a
  // canvas unit.
  int FindSurface(const Picture& picture, float scale);
  // Finds the area of the texture that holds a letter of this size, moved right by `phase` quarters of a pixel.
  GlyphPlace Find(Glyph glyph, float size, int phase);
  // Finds the area of the texture that holds a white box whose edge fades by `softness` to both sides. All lengths are
  // in pixels. The area includes the fading.
  struct SoftBox {
    int width;
    int height;
    int softness;
    std::array<int, 4> radii;
    auto operator<=>(const SoftBox&) const = default;
  };
  Place Find(const SoftBox& box);

  // Takes the pixels that must be sent to the graphics card before the next drawing. Drawings are rendered here, on all
  // processor cores.
  std::vector<Upload> TakeUploads();
  // Drops all pictures and letters if they take too much memory. The result tells whether they were dropped. Must be
  // called between frames.
  bool Tidy();
  void Clear();

 private:
  // How far down each column of a texture page is already filled.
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

  // Identifies a picture. The key doesn't keep the picture's pixels, but prevents its address from being used again for
  // another picture.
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
