#include "engine/ui/Translation.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/draw/Persian.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Translation)

void Translation::Describe(Type& type) { VELORIA_FIELDS(Translation, fa, en); }

void Translation::Set(Words words) {
  fa = std::move(words.fa);
  en = std::move(words.en);
  written_ = GetObject().Get<Text>().text;
  OnLanguage();
}

void Translation::SetBoth(const std::string& text) {
  static const std::string line = "\n---\n";
  const std::size_t end = text.find(line);
  if (end == std::string::npos) return Set(Words::Same(text));
  Set({.fa = text.substr(0, end),
       .en = text.substr(std::min(text.find_first_not_of('\n', end + line.size()), text.size()))});
}

void Translation::OnLanguage() {
  Text& text = GetObject().Get<Text>();
  if (text.text != written_) return;
  written_ = IsRightToLeft() ? fa : en;
  if (!dynamic_cast<RtlText*>(&text)) written_ = ShapePersian(written_);
  text.text = written_;
}

}  // namespace veloria
