/*
 * Stores the badge's type and days as the server reports them. SetVerification only makes a trade;
 * when the server agrees, the trade's `done` calls CheckVerification, so the stored values come
 * from a "get" reply and not from the days that were asked for. A usable reply is stored first,
 * then announced through `changed`, and then, if wanted, followed by a profile upload.
 */
#include "player/economy/VerificationManager.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

constexpr const char* typeKey = "VERIFICATION_TYPE";
constexpr const char* durationKey = "VERIFICATION_DURATION";

VELORIA_AT_START {
  Trades::Register(
      "badge",
      {.ask =
           [](const Json& grant, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             Social::VerificationAction("set", grant["days"].As<int>(), VerificationType::Green, onDone, onError, {},
                                        key);
           },
       .done = [](const Json& grant,
                  const std::string&) { VerificationManager::CheckVerification(!grant["upload"].As<bool>()); }});
}

}  // namespace

VerificationType VerificationManager::GetVerificationType() {
  // The days decide: with 0 days stored, a stored type of 3 still gives `None`.
  if (GetVerificationDurationInDays() < 1) return VerificationType::None;
  return static_cast<VerificationType>(Preferences::GetInt(typeKey));
}

int VerificationManager::GetVerificationDurationInDays() { return Preferences::GetInt(durationKey); }

void VerificationManager::CheckVerification(bool ignoreUpdate, std::function<void()> onError) {
  const auto take = [ignoreUpdate](const Post::Respond& reply) {
    const Json data = Json::Parse(reply.data);
    // Any other reply leaves the stored badge as it is and raises no event.
    if (!data.IsRecord()) return;
    const int days = data.GetOr("duration", 0);
    const int type = days < 1 ? 0 : data.GetOr("type", 0);
    Preferences::SetInt(durationKey, days);
    PlayerData::Save(typeKey, type);
    constexpr const char* names[] = {"None", "Blue", "Gold", "Green"};
    log::Info(std::string("CheckVerification: Type is ") + (type >= 0 && type < 4 ? names[type] : "None") +
              " and Duration Is " + std::to_string(days) + " Days");
    // The getter reads the stored values, so both must be written before this.
    changed.Invoke(GetVerificationType());
    if (!ignoreUpdate) {
      ProfileUpload::SaveOnline([](const Post::Respond&) { log::Info("CheckVerification: Save Done"); });
    }
  };
  Social::VerificationAction(
      "get", 0, VerificationType::None,
      [take](const Post::Respond& reply) { log::Guard("CheckVerification", [&] { take(reply); }); },
      [onError](const Post::Respond&) {
        // Only the listeners are told `None` here; the stored type and days stay.
        changed.Invoke(VerificationType::None);
        if (onError) onError();
      },
      std::chrono::seconds(60));
}

void VerificationManager::SetVerification(int days, bool ignoreUpdate) {
  // `done` negates `upload` again: `ignoreUpdate` true is stored as false and reaches
  // CheckVerification as true.
  Trades::Make("badge", Json::Record{{"days", days}, {"upload", !ignoreUpdate}});
}

}  // namespace veloria
