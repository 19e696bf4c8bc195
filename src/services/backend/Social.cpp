#include "services/backend/Social.h"

#include "base/Encoding.h"
#include "base/Error.h"
#include "base/KnownHost.h"
#include "base/Log.h"
#include "base/Sha256.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/arrival/HostChoice.h"
#include "services/backend/AccountEnd.h"

namespace veloria {

namespace {

constexpr const char* tokenName = "jwt_token";

// Signs the player in: registers the device if it has no account yet, and then logs in.
struct SignIn : std::enable_shared_from_this<SignIn> {
  std::string customDeviceId;
  std::function<void()> onComplete;
  Post::Callback onError;
  std::function<void()> onRestored;

  void Start() {
    wasUnknown_ = OwnId().empty();
    const bool isRegistered = !OwnId().empty() && !Credentials::Get(tokenName).empty();
    const auto self = shared_from_this();
    if (isRegistered) {
      Social::Login([self](const auto& reply) { self->Finish(reply, false); },
                    [self](const auto& error) { self->HandleLoginError(error); });
    } else {
      Social::Register(
          customDeviceId, [self](const auto& reply) { self->LoginAfterRegistration(reply); },
          [self](const auto& error) { self->Fail(error); });
    }
  }

 private:
  void LoginAfterRegistration(const Post::Respond& reply) {
    // If this device had no account until now, but the back end knows it, restores the player's data from the back end.
    // That happens when somebody has deleted the game and installs it again.
    bool isRestored = false;
    if (wasUnknown_ && !reply.data.empty()) {
      // Cancels all other requests, because their callbacks could overwrite the restored data with old values.
      if (onRestored) Post::EndAllRequests();
      isRestored = log::Guard("Restoring the registered player", [&] { PlayerData::InitialPrefsFromJson(reply.data); });
    }
    if (!reply.token.empty()) PlayerData::Save("token", reply.token);
    if (!reply.jwt.empty()) Credentials::Set(tokenName, reply.jwt);
    if (isRestored && onRestored) return onRestored();
    const auto self = shared_from_this();
    Social::Login([self](const auto& login) { self->Finish(login, true); },
                  [self](const auto& error) {
                    if (error.data == "register_required_fixture") Social::ReportDevice("register_required");
                    self->Fail(error);
                  });
  }

  // Stores the answer of the login. If one of its fields is missing, the rest isn't stored, but the game starts all the
  // same.
  void Finish(const Post::Respond& reply, bool isNew) {
    bool isLost = false;
    log::Guard("Login reply", [&] {
      const Json data = Json::Parse(reply.data);
      // The player's account may have moved to another device; then the back end says so in "lost_client_id". If the
      // back end merely doesn't know the account, it may have lost its data, and the game keeps the player's data, as
      // this device has the only copy.
      isLost = !wasUnknown_ && data.GetChecked("lost_client_id", "") == OwnId();
      if (!isLost) Store(reply, data, isNew);
    });
    if (isLost) return StartAnew([] { Preferences::SetInt(accountIsLost, 1); });
    if (onComplete) onComplete();
  }

  static void Store(const Post::Respond& reply, const Json& data, bool isNew) {
    if (!reply.jwt.empty()) Credentials::Set(tokenName, reply.jwt);
    if (isNew) log::Info("Gem Init ========== >" + std::to_string(data["gem"].As<int>()));
    PlayerData::Save("invited", data["invited"].As<int>());
    PlayerData::Save("invitecode", data["invite_code"].As<std::string>());
    // Forgets the player's clan if the account has changed.
    if (data["client_id"] != Json(OwnId())) Preferences::Delete("clan_id");
    // Stores the player's id even if the account isn't new, because an earlier sign-in may have been interrupted before
    // it stored the id.
    PlayerData::Save("client_id", data["client_id"].As<std::string>());
    if (!isNew) {
      Preferences::SetString("spin", data["spin"].As<std::string>());
      Preferences::SetString("viP", data["vip"].As<std::string>());
    }
    if (data.GetChecked("phone_number", "").empty()) {
      Preferences::Delete("sms_verified");
    } else {
      Preferences::SetInt("sms_verified", 1);
    }
    for (const char* key :
         {"register_date", "piggy_bank_start_date", "piggy_bank_end_date", "piggy_bank_description"}) {
      if (data.Has(key)) Preferences::SetString(key, data.GetChecked(key, ""));
    }
    // The avatar of a new player who hasn't chosen one.
    if (data.Has("avatar") && !Preferences::Has("avatarselected")) {
      PlayerData::Save("avatarselected", data["avatar"].As<int>());
    }
    if (!isNew) log::Info("Logined");
    if (const Json* remote = data.Find("remote_data"); remote && !remote->IsNull()) {
      PlayerData::InitialPrefsFromJson(remote->As<std::string>());
    }
  }

  void HandleLoginError(const Post::Respond& error) {
    if (error.data != "token_expired") {
      Fail(error);
      return;
    }
    // The login token has expired, so the device is registered again to get a new one. If that one is refused as well,
    // `onError` is called.
    log::Error("TokenExpired, So Try To Get New One...");
    Start();
  }

  void Fail(const Post::Respond& error) {
    Social::HandleError(error);
    if (onError) onError(error);
  }

  bool wasUnknown_ = false;
};

}  // namespace

void Social::RegisterAndLogin(std::string customDeviceId, std::function<void()> onComplete, Post::Callback onError,
                              std::function<void()> onRestored) {
  auto signIn = std::make_shared<SignIn>();
  signIn->customDeviceId = std::move(customDeviceId);
  signIn->onComplete = std::move(onComplete);
  signIn->onError = std::move(onError);
  signIn->onRestored = std::move(onRestored);
  signIn->Start();
}

void Social::HandleError(const Post::Respond& respond) {
  log::Info("Back-end error: " + respond.data);
  Json ban;
  try {
    ban = Json::Parse(respond.data);
    if (!ban.GetChecked("banned", false)) return;
  } catch (const Error&) {
    return;  // the back end's error is an ordinary message and no JSON, so the player isn't banned
  }
  if (Preferences::GetString("client_id_tmp").empty()) {
    Preferences::SetString("client_id_tmp", ban.GetChecked("client_id", ""));
  }
  if (ban.Has("reason")) Preferences::SetString("bann_status", ban.GetChecked("reason", ""));
  if (ban.Has("reason_en")) Preferences::SetString("bann_status_en", ban.GetChecked("reason_en", ""));
  Preferences::SetString("ban_type", ban.GetChecked("ban_type", "online_ban"));
  PlayerData::Save("banned", "true");
}

bool Social::CheckNewDevice() {
  const std::string saved = Preferences::GetString("google_save");
  return !saved.empty() && Json::Parse(saved).GetChecked("token", "") != Preferences::GetString("token");
}

std::string Social::UniqueIdentifier() {
  const bool isMarked = std::string_view(Application::PackageId()) == "com.veloria.qvl";
  const std::string id = Application::DeviceId() + (isMarked ? "-VELORIA" : "");
  // Whoever knows the id can sign in as this player. So each host gets an id of its own, which opens nothing elsewhere.
  // Devices with older ids have shown them to others, and keep doing so: the player's accounts there would otherwise be
  // lost. Ids with "d" were sent to every host, and those with "e" to hosts for whom an authority vouches.
  const std::string host = HostChoice::Name();
  const bool isShared = host.empty() || id.starts_with('d') || (id.starts_with('e') && !KnownHost::HasKey(host));
  return isShared ? id : EncodeBase64(Sha256(id + KnownHost::Identity()));
}

void Social::ReportDevice(const std::string& problem) {
  log::Warning(problem);
  GameAnalyticsUtil::NewErrorEvent(ErrorSeverity::Debug,
                                   problem + "=> Device_ID: " + EncodeBase64(Sha256(UniqueIdentifier()).substr(0, 9)));
}

ApiErrorResponse ApiErrorResponse::FromJson(std::string_view text) {
  const Json json = Json::Parse(text);
  json.Members();
  return {json.GetChecked("client_id", ""), json.GetChecked("ban_type", ""), json.GetChecked("reason", ""),
          json.GetChecked("reason_en", "")};
}

}  // namespace veloria
