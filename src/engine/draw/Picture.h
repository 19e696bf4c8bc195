#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "engine/Math.h"

namespace veloria {

struct PictureSource;

// A drawing, a photo or pixels that code paints. Copies share one and the same picture, and compare equal.
class Picture {
 public:
  Picture() = default;
  // "icons/coin" is assets/pictures/icons/coin.svg, .png or .jpg. Throws Error with the name when it is missing. The
  // same name gives the same picture.
  static Picture Named(std::string_view name);
  // The same, but another one stands in for a missing one; empty when that has no name.
  static Picture NamedOr(std::string_view name, std::string_view missing);
  // From now on the name means this picture: downloaded ones take the place of those that came with the game.
  static void Provide(const std::string& name, const Picture& picture);
  // From the bytes of an SVG, PNG or JPEG file; throws Error when they are none.
  static Picture Decode(std::string bytes, std::string name = {});
  // Rows from the top, four bytes a pixel: red, green, blue, alpha.
  static Picture FromPixels(int width, int height, std::span<const std::uint8_t> pixels, std::string name = {});

  explicit operator bool() const { return source_ != nullptr; }
  bool operator==(const Picture&) const = default;

  // Empty for an empty picture.
  const std::string& Name() const;
  // In canvas units: the box of a drawing, the pixels of everything else.
  Vec2 Size() const;
  // Puts other pixels in the place of the old ones, for all who show this picture (films, waves). Opaque ones, whose
  // alpha is 255 throughout, are shown with less work.
  void SetPixels(int width, int height, std::vector<std::uint8_t> pixels, bool areOpaque = false);
  // Rows from the top, four bytes a pixel, as large as Size tells.
  std::vector<std::uint8_t> Pixels() const;
  std::string ToPng() const;
  const std::shared_ptr<PictureSource>& GetSource() const { return source_; }

 private:
  std::shared_ptr<PictureSource> source_;
};

void ReadField(const FieldContext& context, const std::string* text, Picture& value);

}  // namespace veloria
