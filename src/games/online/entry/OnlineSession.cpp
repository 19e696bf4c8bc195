#include "games/online/entry/OnlineSession.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/platform/Preferences.h"
#include "games/online/core/DebugUtil.h"
#include "player/PlayerData.h"
#include "services/arrival/Arrival.h"
#include "services/backend/Social.h"
#include "services/settings/Configuration.h"
#include "services/settings/GameSettings.h"
#include "services/settings/VelorNetConfig.h"

namespace veloria {

namespace {

constexpr const char* sessionName = "OnlineSession";
const Words noConnection{.fa = "مشکل ارتباط با سرور!", .en = "Connection error!"};

// Reads the details of a ban from a failed reply of the back end; nothing when the player isn't banned.
std::optional<OnlineData> ReadBan(const std::string& reply) {
  try {
    const Json json = Json::Parse(reply);
    if (!json.GetChecked("banned", false)) return std::nullopt;
    OnlineData ban;
    ban.clientStatus = OnlineData::Status::Banned;
    ban.clientId = json.GetChecked("client_id", "");
    ban.banType = json.GetChecked("ban_type", "online_ban");
    ban.banReason.fa = json.GetChecked("reason", "");
    ban.banReason.en = json.GetChecked("reason_en", "");
    return ban;
  } catch (const std::exception&) {
    return std::nullopt;  // the server's reply is an ordinary error message, and doesn't say that the player is banned
  }
}

}  // namespace

void OnlineSession::ConnectToServer(std::function<void()> onDone, Way way) {
  onDone_ = std::move(onDone);
  way_ = way;
  actions_.canOpenOnlineMode = true;
  core_.screens.ShowWaitPage({.fa = "در حال اتصال به بخش آنلاین ...", .en = "Connecting to the online lobby ..."});
  question_ = std::make_shared<char>();
  // Signs the player in first, because they may have no account yet. This happens if there was no connection when they
  // started the game for the first time.
  SignIn(false);
}

void OnlineSession::SignIn(bool isAgain) {
  const auto whileOpen = [question = std::weak_ptr(question_)](const std::function<void()>& act) {
    return [=] {
      if (!question.expired()) act();
    };
  };
  Arrival::Complete(whileOpen([=, this] { Ask(isAgain); }), whileOpen([this] { Refuse(noConnection); }));
}

void OnlineSession::Ask(bool isAgain) {
  const auto isOpen = [question = std::weak_ptr(question_)] { return !question.expired(); };
  Social::GetOnlineDataAction(
      [=, this](const Post::Respond& reply) {
        if (!isOpen()) return;
        std::optional<OnlineData> data;
        DebugUtil::Guard(sessionName, "GetOnlineDataAction", [&] { data = OnlineData::FromJson(reply.data); });
        data ? OnReply(*data) : Refuse(noConnection);
      },
      [=, this](const Post::Respond& error) {
        if (!isOpen()) return;
        DebugUtil::LogError(sessionName, "GetOnlineDataAction", error.data);
        if (const auto ban = ReadBan(error.data)) return SetBanStatus(*ban);
        if (isAgain || error.response_type != "401") return Refuse(noConnection);
        // The server doesn't recognize the player's login, perhaps because their account is now used on another device.
        // Signs in again, which finds out the reason and tells the player.
        Arrival::Invalidate();
        SignIn(true);
      });
}

bool OnlineSession::IsNewEnough(float version, const std::string& lowest) {
  int needed = 0;
  DebugUtil::Guard(sessionName, "IsNewEnough", [&] { needed = TruncateToInt(ParseNumber<double>(lowest)); });
  return TruncateToInt(version) >= needed;
}

void OnlineSession::OnReply(const OnlineData& data) {
  question_.reset();
  core_.settings = OnlineSettings(Configuration::AppData());
  if (data.clientStatus == OnlineData::Status::Banned) return SetBanStatus(data);
  // Moderators of the global chat may enter even while online play is closed.
  if (!data.isOnlineActive && way_ == Way::In && !GameSettings::IsChatAdmin()) {
    return Refuse({.fa = "بخش آنلاین در دسترس نیست!", .en = "You can't play online now!"});
  }
  if (!IsNewEnough(VelorNetConfig::Shipped().appVersion, core_.settings.onlineVersion)) {
    return Refuse(
        {.fa = "لطفاً بازی را به‌روزرسانی کنید!", .en = "Please update the game!"});
  }
  isAllowed_ = true;
  onOnlineData.Invoke(data);
  actions_.ShowAfterLoginUI();
  if (const auto onDone = std::exchange(onDone_, nullptr)) onDone();
}

void OnlineSession::Refuse(const Words& why) {
  core_.screens.CloseWaitPage(why, 2);
  StayOutside();
}

bool OnlineSession::StopConnecting() {
  if (!question_) return false;
  StayOutside();
  return true;
}

void OnlineSession::StayOutside() {
  question_.reset();
  actions_.canOpenOnlineMode = false;
  onRefused.Invoke();
}

void OnlineSession::SetBanStatus(const OnlineData& data) {
  isAllowed_ = false;
  PlayerData::Save("banned", "true");
  Preferences::SetString("ban_type", data.banType);
  Preferences::SetString("bann_status", data.banReason.fa);
  Preferences::SetString("bann_status_en", data.banReason.en);
  Preferences::SetString("client_id_tmp", data.clientId);
  Refuse(data.banReason);
  const std::string id = "\nid:" + data.clientId;
  core_.screens.ShowNotice({.fa = data.banReason.fa + id, .en = data.banReason.en + id});
}

}  // namespace veloria
