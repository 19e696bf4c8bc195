#pragma once

#include "services/backend/AccountRequests.h"
#include "services/backend/CityRequests.h"
#include "services/backend/GameRequests.h"
#include "services/backend/PeopleRequests.h"

namespace veloria {

// Every request that the game can make of its back end:
//
//   Social::GetProfile(id, [this](const Post::Respond& reply) { Show(reply.data); }, onError);
//
// Exactly one of the callbacks is called, in a later frame; a missing one is skipped.
class Social : public requests::AccountRequests,
               public requests::PeopleRequests,
               public requests::GameRequests,
               public requests::CityRequests {
 public:
  // The start-up's way in: registers a device that has no account here, signs in, and stores what the account brings.
  // Where the account has gone over to another device, the game starts anew, and nobody is called.
  // `onRestored` is for a game that is played already. It is called in place of the others as soon as the whole record
  // of a player who had been here before has taken the place of what was played.
  static void RegisterAndLogin(std::string customDeviceId, std::function<void()> onComplete, Post::Callback onError,
                               std::function<void()> onRestored = {});

  // Stores the ban that a failed reply may tell of, for the notice at the next start.
  static void HandleError(const Post::Respond& respond);

  // The account belongs to another device than the one that saved it last.
  static bool CheckNewDevice();

  // The name under which the back end knows this device.
  static std::string UniqueIdentifier();
  // Reports a problem of this device with its account. Whoever knows the identifier can register in the player's place,
  // so the report names the device by a digest.
  static void ReportDevice(const std::string& problem);
};

// The back end's words about a ban, from the `data` of a failed reply.
struct ApiErrorResponse {
  std::string ClientId;
  std::string BanType;
  std::string BanReason;  // in Persian
  std::string BanReasonEn;

  // Throws Error when the text is no JSON record.
  static ApiErrorResponse FromJson(std::string_view text);
};

}  // namespace veloria
