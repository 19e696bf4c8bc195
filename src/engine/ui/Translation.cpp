#include "engine/ui/Translation.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/draw/Persian.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Translation)

void Translation::Describe(Type& type) { VELORIA_FIELDS(Translation, fa, en); }

void Translation::Set(std::string newFa, std::string newEn) {
  fa = std::move(newFa);
  en = std::move(newEn);
  written_ = GetObject().Get<Text>().text;
  OnLanguage();
}

void Translation::SetBoth(const std::string& text) {
  static const std::string line = "\n---\n";
  const std::size_t end = text.find(line);
  if (end == std::string::npos) return Set(text, text);
  Set(text.substr(0, end), text.substr(std::min(text.find_first_not_of('\n', end + line.size()), text.size())));
}

void Translation::OnLanguage() {
  Text& text = GetObject().Get<Text>();
  if (text.text != written_) return;
  written_ = IsRightToLeft() ? fa : en;
  if (!dynamic_cast<RtlText*>(&text)) written_ = ShapePersian(written_);
  text.text = written_;
}

}  // namespace veloria
