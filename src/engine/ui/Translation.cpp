/*
 * Puts the wording for the player's language into the neighbouring Text and keeps a copy in
 * `written_`, by which OnLanguage recognises its own text on later calls.
 */
#include "engine/ui/Translation.h"

#include "base/BothWords.h"
#include "engine/Describe.h"
#include "engine/draw/Persian.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(Translation)

void Translation::Describe(Type& type) { VELORIA_FIELDS(Translation, fa, en); }

void Translation::Set(Words words) {
  fa = std::move(words.fa);
  en = std::move(words.en);
  // Adopting whatever the Text holds now lets the check in OnLanguage pass, so Set replaces even
  // words that other code put there.
  written_ = GetObject().Get<Text>().text;
  OnLanguage();
}

void Translation::SetBoth(const std::string& text) { Set(BothWords(text)); }

void Translation::OnLanguage() {
  Text& text = GetObject().Get<Text>();
  if (text.text != written_) return;
  written_ = IsRightToLeft() ? fa : en;
  // Shaped before it is stored, because the next call compares `written_` with the shaped text.
  if (!dynamic_cast<RtlText*>(&text)) written_ = ShapePersian(written_);
  text.text = written_;
  text.start = fa == en ? LineStart::ByWords : IsRightToLeft() ? LineStart::Right : LineStart::Left;
}

}  // namespace veloria
