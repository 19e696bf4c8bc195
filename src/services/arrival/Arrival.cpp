#include "services/arrival/Arrival.h"

#include "base/Log.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/ReferralUtil.h"
#include "services/arrival/StartupTable.h"
#include "services/backend/Social.h"
#include "services/packs/AssetBundleManager.h"
#include "services/plugins/RemoteConfig.h"
#include "services/settings/Configuration.h"

namespace veloria {

// --- The stages ---

void Arrival::Begin() {
  startup::RemoveStoredConfigs();
  rules_ = nullptr;
  hasConfiguration_ = hasAccount_ = isOutdated_ = false;
  Post::signedOut = [] { hasAccount_ = false; };
}

void Arrival::Use(const std::string& configuration) {
  AppConfig config = AppConfig::FromJson(configuration);
  Preferences::SetString("appConfig", config.ToJson());
  rules_ = std::make_unique<ConfigRules>(std::move(config), Application::Version());
}

void Arrival::TakeConfiguration(const std::string& reply) {
  hasConfiguration_ = log::Guard("App configuration", [&] { Use(reply); });
}

void Arrival::UseStoredConfiguration() {
  if (!Preferences::Has("appConfig")) return;
  log::Guard("Stored app configuration", [] { Use(Preferences::GetString("appConfig")); });
}

void Arrival::SignIn(std::function<void()> onDone, Post::Callback onError, std::function<void()> onRestored) {
  Social::RegisterAndLogin(
      "",
      [onDone = std::move(onDone)] {
        hasAccount_ = true;
        PlayerData::Save("banned", "false");
        TakeInvitation(Application::LaunchLink());
        onDone();
      },
      std::move(onError), std::move(onRestored));
}

void Arrival::TakeInvitation(const std::string& link) {
  ReferralUtil::CheckReferral(link, rules_ ? rules_->AppData().GetOr("referral_level", 2) : 2);
}

std::optional<Words> Arrival::FindBan(const Post::Respond& error) {
  ApiErrorResponse ban;
  log::Guard("Sign-in", [&] {
    if (error.data.starts_with('{')) ban = ApiErrorResponse::FromJson(error.data);
  });
  const bool isStored =
      Preferences::GetString("banned", "false") != "false" && Preferences::GetString("ban_type", "ban") == "ban";
  if (!isStored && ban.BanType != "full_ban") return std::nullopt;
  Words reason{.fa = ban.BanReason, .en = ban.BanReasonEn};
  if (reason.fa.empty()) reason.fa = Preferences::GetString("bann_status");
  if (reason.en.empty()) reason.en = Preferences::GetString("bann_status_en");
  if (reason.en.empty()) reason.en = reason.fa;
  return reason;
}

// --- Later ---

// Repeats those steps of the game's start-up that have failed, such as the sign-in, while the game is already running.
// The object is destroyed when its last request has ended.
struct Arrival::Rest : std::enable_shared_from_this<Rest> {
  struct Waiting {
    std::function<void()> onDone;
    std::function<void()> onError;
  };
  std::vector<Waiting> waiting;

  // Asks for the servers' addresses again if the start-up got no configuration from the back end, because the old
  // addresses may be wrong.
  void GetAddresses() {
    if (hasConfiguration_ && !isOutdated_) return GetAccount();
    RevavIzodaroRemoteConfig::Get(
        [self = shared_from_this()](const RemoteConfig& table) {
          // The list of server addresses that is shipped with the game is ignored if the game already has a
          // configuration from the back end, because then the present addresses work.
          if (hasConfiguration_ && table.Version == RemoteConfig::local) return self->GetConfiguration();
          startup::ApplyTable(table.Properties);
          startup::FindClosingNotice(table.Properties) ? self->Fail() : self->GetConfiguration();
        },
        [self = shared_from_this()](const std::string&) { self->Fail(); });
  }

  void GetConfiguration() {
    Social::GetAppConfig(
        [self = shared_from_this()](const Post::Respond& reply) {
          TakeConfiguration(reply.data);
          hasConfiguration_ ? self->GetAccount() : self->Fail();
        },
        [self = shared_from_this()](const Post::Respond&) { self->Fail(); });
  }

  void GetAccount() {
    if (Rules() && !Rules()->MayPlay()) return Fail();
    if (IsComplete()) return Finish();
    // Signs in. If that restores a player's stored record, the game starts anew, because only a start can read the
    // whole record.
    SignIn([self = shared_from_this()] { self->Finish(); },
           [self = shared_from_this()](const Post::Respond& error) { FindBan(error) ? Restart() : self->Fail(); },
           Restart);
  }

  void Finish() {
    isOutdated_ = false;
    Configuration::Read();
    if (AssetBundleManager::instance) AssetBundleManager::instance->OpenMissedPacks();
    StartRequest::AskAll();
    for (const auto& [onDone, onError] : std::exchange(waiting, {})) {
      if (onDone) onDone();
    }
  }

  void Fail() {
    for (const auto& [onDone, onError] : std::exchange(waiting, {})) {
      const auto& goOn = hasConfiguration_ && hasAccount_ ? onDone : onError;
      if (goOn) goOn();
    }
  }

  static void Restart() { World::Get().LoadScene("Scenes/StartUP"); }
};

void Arrival::Complete(std::function<void()> onDone, std::function<void()> onError) {
  if (IsComplete()) {
    if (onDone) onDone();
    return;
  }
  static std::weak_ptr<Rest> present;
  std::shared_ptr<Rest> rest = present.lock();
  const bool isNew = !rest || rest->waiting.empty();
  if (isNew) present = rest = std::make_shared<Rest>();
  rest->waiting.push_back({std::move(onDone), std::move(onError)});
  if (isNew) rest->GetAddresses();
}

}  // namespace veloria
