#pragma once

#include "services/backend/AccountRequests.h"
#include "services/backend/CityRequests.h"
#include "services/backend/GameRequests.h"
#include "services/backend/PeopleRequests.h"

namespace veloria {

// All requests that the game can send to its back end:
//
//   Social::GetProfile(id, [this](const Post::Respond& reply) { Show(reply.data); }, onError);
//
// Exactly one of the callbacks is called, in a later frame. A callback may be missing.
class Social : public requests::AccountRequests,
               public requests::PeopleRequests,
               public requests::GameRequests,
               public requests::CityRequests {
 public:
  // Signs in. If the device has no account yet, it is registered first. Then stores what the account contains. If the
  // account has moved to another device, the game starts anew, and no callback is called. `onRestored` is for a game
  // that is already running. It is called instead of the other two when the stored record of a returning player has
  // replaced what was played here.
  static void RegisterAndLogin(std::string customDeviceId, std::function<void()> onComplete, Post::Callback onError,
                               std::function<void()> onRestored = {});

  // If a failed answer tells about a ban, stores it for the notice at the next start.
  static void HandleError(const Post::Respond& respond);

  // Whether the account was last saved by another device.
  static bool CheckNewDevice();

  // The name by which the back end knows this device.
  static std::string UniqueIdentifier();
  // Reports a problem with this device's account to the developers. The report contains only a digest of the device's
  // name, because anybody who knows that name could register in the player's place.
  static void ReportDevice(const std::string& problem);
};

// What the back end tells about a ban, in the `data` of a failed answer.
struct ApiErrorResponse {
  std::string ClientId;
  std::string BanType;
  std::string BanReason;  // the Persian text
  std::string BanReasonEn;

  // Reads what a failed answer tells about a ban. Throws Error if the text is no JSON record.
  static ApiErrorResponse FromJson(std::string_view text);
};

}  // namespace veloria
