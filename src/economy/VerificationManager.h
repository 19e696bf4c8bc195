#pragma once

#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// The player's badge - blue, gold or green - and its days. The device keeps what the server told last; everybody who
// shows or needs the badge asks here, so that one whose days ran out counts as none.
class VerificationManager {
 public:
  using VerificationType = veloria::VerificationType;

  static VerificationType GetVerificationType();
  static int GetVerificationDurationInDays();

  // Asks the server, and uploads the player's profile unless told not to.
  static void CheckVerification(bool ignoreUpdate, std::function<void()> onError = {});
  // Grants days of the green badge. They count as soon as the server has said so.
  static void SetVerification(int days, bool ignoreUpdate);

  // The badge to show now; none when the server could not be asked.
  static inline Event<VerificationType> changed;
};

}  // namespace veloria
