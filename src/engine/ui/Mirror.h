#pragma once

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

// Mirrors an object when the language reads the other way: its position within the parent, the alignment of its text,
// and pictures that point somewhere, such as arrows. It mirrors the present state, so changes that were made meanwhile
// are kept.
class Mirror : public Component, public LanguageListener {
 public:
  bool turnsPlace = false;
  bool turnsPicture = false;

  void OnLanguage() override;
  // Mirrors a new copy if needed, because it may come from a template that was last used in the other language.
  void Awake() override { OnLanguage(); }

  static void Describe(Type& type) { type.Field("mirrors", &Mirror::turnsPicture); }

 private:
  bool isTurned_ = false;
};

}  // namespace veloria
