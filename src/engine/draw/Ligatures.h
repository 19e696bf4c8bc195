#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct hb_font_t;

namespace veloria {

// What a font draws as one picture though it is written with several characters, such as a flag or a family.
class Ligatures {
 public:
  explicit Ligatures(const std::string& fontFile);

  // The number of the one glyph for these characters; 0 when the font has none.
  std::uint16_t Find(std::u32string_view characters) const;

 private:
  std::shared_ptr<hb_font_t> font_;
};

}  // namespace veloria
