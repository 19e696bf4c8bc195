#pragma once

#include "engine/Component.h"
#include "engine/ui/Language.h"

namespace veloria {

// Mirrors an object when the language is read from the left, because the scenes are made for Persian, which is read
// from the right. This concerns the object's position, the alignment of its text, and pictures that point to one side,
// such as arrows.
class Mirror : public Component, public LanguageListener {
 public:
  bool turnsPlace = false;
  bool turnsPicture = false;

  void OnLanguage() override;
  // A new object may be a copy of a template that was last shown in the other language. Then it is mirrored here.
  void Awake() override { OnLanguage(); }

  static void Describe(Type& type) { type.Field("mirrors", &Mirror::turnsPicture); }

 private:
  bool isTurned_ = false;
};

}  // namespace veloria
