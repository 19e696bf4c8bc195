#pragma once

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

// Turns an object over when the language reads the other way: its place within the parent, the alignment of its text,
// and signs that point somewhere. It turns what is there now, so whatever was changed meanwhile is kept.
class Mirror : public Component, public LanguageListener {
 public:
  bool turnsPlace = false;
  bool turnsPicture = false;

  void OnLanguage() override;
  // A copy may come from a template that was last seen in the other language.
  void Awake() override { OnLanguage(); }

  static void Describe(Type& type) { type.Field("mirrors", &Mirror::turnsPicture); }

 private:
  bool isTurned_ = false;
};

}  // namespace veloria
