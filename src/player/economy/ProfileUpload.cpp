#include "player/economy/ProfileUpload.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/text/JsonUtils.h"
#include "engine/text/StringExtensionsUtil.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"
#include "player/economy/Balances.h"
#include "player/economy/VerificationManager.h"
#include "player/economy/VipManager.h"
#include "services/analytics/AbTestManager.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

constexpr const char* dueKey = "upload_is_due";

// The player's name as others see it. It is empty if the player has written it in other letters than Latin ones.
std::string PublicName(const std::string& clientId) {
  const std::string name = Preferences::GetString("name", "Guest_" + clientId.substr(0, clientId.size() / 2));
  return StringExtensionsUtil::IsEnglishName(name) ? name : "";
}

std::string PublicProfile() {
  const std::string clientId = OwnId();
  const auto number = [](const char* key, int fallback = 0) {
    return std::to_string(Preferences::GetInt(key, fallback));
  };
  const std::string booster =
      ProfileUpload::tournamentBoosterMultiplier ? FormatNumber(ProfileUpload::tournamentBoosterMultiplier(), 2) : "0";
  return JsonUtils::ToJson(
      {{"client_id", clientId},
       {"name", PublicName(clientId)},
       {"boarder", std::to_string(Balances::Level())},
       {"avatar", number("avatarselected", 43)},
       {"VIP", VipManager::VIP() ? "1" : "0"},
       {"VIPm", VipManager::VIPm() ? "1" : "0"},
       {"AB_TEST_TYPE", std::to_string(static_cast<int>(AbTestManager::GetTestType()))},
       {"VERIFICATION_TYPE", std::to_string(static_cast<int>(VerificationManager::GetVerificationType()))},
       {"back_card", number("backcardselected", 3)},
       {"front_card", number("frontcardselected")},
       {"achievements", Preferences::GetString("Achievements")},
       {"chamber_cups", Preferences::GetString("chamber_cups", "[]")},
       {"is_king", GameSettings::Is_King() ? "True" : "False"},
       {"legendary_boarder", number("bought_border", -1)},
       {"tournament_booster_multiplier", booster},
       {"fcm_token_new", Preferences::GetString("fcm_token_new")},
       {"vnn_token", Preferences::GetString("vnn_token")},
       {"private_chat_permissibility", std::to_string(static_cast<int>(GameSettings::PrivateChatPermissibility()))}});
}

struct Listener {
  Post::Callback onDone;
  Post::Callback onError;
};

// An upload of the player's profile that is running. This object exists exactly as long as the upload's request.
struct Upload {
  // Callers that have changed the profile since this upload began; the next upload contains their changes.
  std::vector<Listener> next;
};
std::weak_ptr<Upload> present;

void Send(const std::vector<Listener>& listeners) {
  PlayerData::Save("version", Application::Version());
  const Post::Fields fields = {{"data", Preferences::GetString("savedata")}, {"exposed_data", PublicProfile()}};
  const auto upload = std::make_shared<Upload>();
  present = upload;
  const auto end = [upload, listeners](Post::Callback Listener::* call, const Post::Respond& reply) {
    for (const Listener& listener : listeners) {
      log::Guard("SaveOnline", [&] {
        if (listener.*call) (listener.*call)(reply);
      });
    }
    present.reset();
    if (!upload->next.empty()) Send(upload->next);
  };
  const auto finish = [upload, end](const Post::Respond& reply) {
    // The server now knows the reasons of all changes to the player's balances so far. Newer changes are reported with
    // the next upload.
    if (upload->next.empty()) {
      Preferences::Delete(dueKey);
      PlayerData::Save("ticket_resource", "Invalid");
      PlayerData::Save("coin_resource", "Invalid");
    }
    end(&Listener::onDone, reply);
  };
  const auto fail = [end](const Post::Respond& error) {
    Social::HandleError(error);
    end(&Listener::onError, error);
  };
  // Without an account nothing is uploaded. At the first sign-in, the back end would otherwise take this profile for
  // the player's stored one, and restore it over newer data.
  if (OwnId().empty()) return World::Get().queue.Post([fail] { fail({.data = "no_account"}); });
  Social::UpdateProfile(finish, fail, fields, VelorHttpClient::RetryMode::Disabled);
}

}  // namespace

// Changes to the player's data that are stored together are also uploaded together.
void ProfileUpload::SaveOnline(Post::Callback onDone, Post::Callback onError) {
  const Listener listener{std::move(onDone), std::move(onError)};
  Preferences::SetInt(dueKey, 1);
  Preferences::WhenSaved([listener] {
    log::Guard("SaveOnline Error", [&] {
      if (const auto upload = present.lock()) return upload->next.push_back(listener);
      Send({listener});
    });
  });
}

bool ProfileUpload::IsDue() { return present.expired() && Preferences::Has(dueKey); }

}  // namespace veloria
