#pragma once

#include <functional>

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
  // Signs the player in, after registering the device if it has no account yet, and stores the data of the account. If
  // the account has moved to another device, the game restarts, and no callback is called. If the back end has restored
  // the data of a player who had installed the game again, `onRestored` is called instead of `onComplete`.
  static void RegisterAndLogin(std::string customDeviceId, std::function<void()> onComplete, Post::Callback onError,
                               std::function<void()> onRestored = {});

  // If a request has failed because the player is banned, stores the ban, so that the next start can show a notice
  // about it.
  static void HandleError(const Post::Respond& respond);

  // Whether the account was last saved by another device.
  static bool CheckNewDevice();

  // The id by which the back end recognises this device.
  static std::string UniqueIdentifier();
  // Reports a problem with this device's account to the developers. The report contains only a hash of the device's id,
  // because anybody who knows the id could sign in as this player.
  static void ReportDevice(const std::string& problem);
};

// What the back end tells about a ban, in the `data` of a failed answer.
struct ApiErrorResponse {
  std::string ClientId;
  std::string BanType;
  std::string BanReason;  // why the player is banned, in Persian
  std::string BanReasonEn;

  // Reads what a failed answer tells about a ban. Throws Error if the text is no JSON record.
  static ApiErrorResponse FromJson(std::string_view text);
};

}  // namespace veloria
