#pragma once

#include <functional>

#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// The badge that marks the player as verified. It is blue, gold or green, and lasts for some days. The device stores
// what the server has told last. Code that needs the badge must ask this class, because an expired badge counts as
// none.
class VerificationManager {
 public:
  using VerificationType = veloria::VerificationType;

  static VerificationType GetVerificationType();
  static int GetVerificationDurationInDays();

  // Asks the server for the badge. Afterwards uploads the player's profile, unless `ignoreUpdate` is set.
  static void CheckVerification(bool ignoreUpdate, std::function<void()> onError = {});
  // Gives the player some days of the green badge. They count as soon as the server has confirmed them.
  static void SetVerification(int days, bool ignoreUpdate);

  // Raised when the player's badge has changed. The badge is `None` if the server couldn't be asked.
  static inline Event<VerificationType> changed;
};

}  // namespace veloria
