#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "engine/Math.h"

namespace veloria {

struct PictureSource;

// A drawing, a photo, or pixels that code paints. All copies share the same content and compare equal.
class Picture {
 public:
  Picture() = default;
  // Finds a picture by its name: "icons/coin" is assets/pictures/icons/coin.svg, .png or .jpg. Throws Error with the
  // name if the picture is missing. The same name always gives the same picture.
  static Picture Named(std::string_view name);
  // Finds a picture by its name. If it is missing, the picture called `missing` is used, or an empty one if that name
  // is empty.
  static Picture NamedOr(std::string_view name, std::string_view missing);
  // Uses another picture for this name from now on. In this way downloaded pictures replace those of the game.
  static void Provide(const std::string& name, const Picture& picture);
  // Reads the bytes of an SVG, PNG or JPEG file. Throws Error if the bytes have another format.
  static Picture Decode(std::string bytes, std::string name = {});
  // Makes a picture from pixels. `pixels` begins with the top row and has four bytes for each pixel: red, green, blue
  // and alpha.
  static Picture FromPixels(int width, int height, std::span<const std::uint8_t> pixels, std::string name = {});

  explicit operator bool() const { return source_ != nullptr; }
  bool operator==(const Picture&) const = default;

  // The picture's name. An empty picture has an empty name.
  const std::string& Name() const;
  // The picture's size in canvas units. A drawing has the size of its box, and any other picture one unit for each
  // pixel.
  Vec2 Size() const;
  // Replaces the picture's pixels wherever it is shown, for example by the next image of a film. If all pixels are
  // opaque, drawing them costs less work.
  void SetPixels(int width, int height, std::vector<std::uint8_t> pixels, bool areOpaque = false);
  // Replaces the picture by one whose pixels only the graphics card gets: `paint` puts them onto the texture that
  // OpenGL has bound. They are opaque.
  void SetPainted(int width, int height, std::function<void()> paint);
  // The pixels of the picture in the size that `Size` gives, beginning with the top row: red, green, blue and alpha.
  std::vector<std::uint8_t> Pixels() const;
  std::string ToPng() const;
  const std::shared_ptr<PictureSource>& GetSource() const { return source_; }

 private:
  std::shared_ptr<PictureSource> source_;
};

void ReadField(const FieldContext& context, const std::string* text, Picture& value);

}  // namespace veloria
