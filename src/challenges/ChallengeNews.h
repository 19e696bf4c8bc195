#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class Translation;

// Tells for a moment, also at the table, that a step of the challenge is done.
class ChallengeNews : public Component {
 public:
  Ref<Translation> what;

  // `description` is that of the step: English, "_", Persian.
  static void Show(const std::string& description);
  static void Describe(Type& type);

 private:
  Routine ShowChallengeCompleteNotif();
};

}  // namespace veloria
