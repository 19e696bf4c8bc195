#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct hb_font_t;

namespace veloria {

// Finds the emojis that are written with several characters, but drawn as one picture, such as a flag or a family.
class Ligatures {
 public:
  explicit Ligatures(const std::string& fontFile);

  // The number of the glyph that draws these characters together as one emoji, or 0.
  std::uint16_t Find(std::u32string_view characters) const;

 private:
  std::shared_ptr<hb_font_t> font_;
};

}  // namespace veloria
