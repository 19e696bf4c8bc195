/*
 * Keeps the VIP flags and day counts on the device and brings them into line with the server.
 * ActivateVip changes them at once and makes a trade; after the server's answer the profile is
 * uploaded, and CheckVip then reads the membership back. While such a trade is open, TakeOwnCount
 * makes CheckVip ignore replies, which may not include the new days yet. `creditTime` lives only
 * in memory, so after a restart it is filled from an open trade, the sign-in or a reply.
 */
#include "player/economy/VipManager.h"

#include <cstdint>
#include <limits>

#include "base/AtStart.h"
#include "base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "player/economy/UserAudienceManager.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

using Group = UserAudienceManager::GroupType;

constexpr std::chrono::seconds patience{60};

std::vector<VipInfo> ReadPacks() {
  const Json file = ReadAsset("vip.json");
  std::vector<VipInfo> packs;
  for (const Json& pack : file["packs"].Entries()) {
    // Fills `isVipm` and also picks the description, so all packs of one kind share one text.
    const bool isPlain = pack["plain"].As<bool>();
    packs.push_back({pack["id"].As<std::string>(), pack["price"].As<int>(), pack["usd"].As<float>(),
                     pack["coin"].As<int>(), pack["xp"].As<int>(), pack["cup"].As<int>(), pack["days"].As<int>(),
                     isPlain, ReadWords(file["texts"][isPlain ? "plain" : "plus"])});
  }
  return packs;
}

// Adds days to a VIP membership. The sum never exceeds the largest int, however often the player extends the
// membership.
int Sum(int days, int more) {
  // The sum is formed in 64 bits, because an overflowing int is undefined: 2147483647 + 1 stays
  // 2147483647. A negative sum becomes 0.
  return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{days} + more, 0, std::numeric_limits<int>::max()));
}

}  // namespace

bool VipManager::VIP() { return Preferences::GetInt("VIP") == 1; }
bool VipManager::VIPm() { return Preferences::GetInt("VIPm") == 1; }
void VipManager::SetVIP(bool isOn) { PlayerData::Save("VIP", isOn ? 1 : 0); }
void VipManager::SetVIPm(bool isOn) { PlayerData::Save("VIPm", isOn ? 1 : 0); }
int VipManager::VIP_Duration() { return Preferences::GetInt("vip_duration"); }
void VipManager::SetVIP_Duration(int days) { PlayerData::Save("vip_duration", days); }

DateTime VipManager::VipBuyTime() {
  const std::string text = Preferences::GetString("vip_buy_time");
  // The first pattern that fits wins. SetVipBuyTime writes `storedDatePattern`; the others accept
  // dates stored in other forms.
  for (const std::string_view pattern :
       {storedDatePattern, std::string_view("M/d/yyyy h:mm:ss tt"), std::string_view("M/d/yyyy H:mm:ss"),
        std::string_view("yyyy-MM-dd HH:mm:ss"), std::string_view("M/d/yyyy"), std::string_view("yyyy-MM-dd")}) {
    if (const auto time = DateTime::Parse(text, pattern)) return *time;
  }
  // Text that fits no pattern gives a default DateTime, not an error.
  return {};
}
void VipManager::SetVipBuyTime(DateTime time) { PlayerData::Save("vip_buy_time", time.Format(storedDatePattern)); }

std::vector<VipInfo>& VipManager::vipInfo() {
  // The file is read once, at the first call. Callers get a reference, so changes they make to the
  // packs last until the game ends.
  static std::vector<VipInfo> packs = ReadPacks();
  return packs;
}

int VipManager::Share(int value, int VipInfo::* percent) {
  if (!VIP() && !VIPm()) return 0;
  const std::vector<VipInfo>& packs = vipInfo();
  // VIP+ takes its percentages from the first pack, so vip.json must list a VIP+ pack first. Plain
  // VIP takes them from the first plain pack, wherever that stands.
  const auto pack = VIP() ? packs.begin() : std::find_if(packs.begin(), packs.end(), std::mem_fn(&VipInfo::isVipm));
  if (pack == packs.end()) return 0;
  // Multiplies before dividing, and drops the fraction: 250 at 15 percent is 3750 / 100, which
  // gives 37. The 64-bit product can't overflow, but percentages above 100 can still exceed an
  // int, hence the clamp below.
  const std::int64_t share = std::int64_t{value} * ((*pack).*percent) / 100;
  using Limits = std::numeric_limits<int>;
  return static_cast<int>(std::clamp<std::int64_t>(share, Limits::min(), Limits::max()));
}

void VipManager::SetAudience() {
  // With 4 or more days neither line applies, and the player's group stays as it was.
  if (creditTime == 0) UserAudienceManager::DropUserGroup(Group::vip);
  if (creditTime >= 1 && creditTime <= 3) UserAudienceManager::SetUserGroup(Group::vip);
}

bool VipManager::TakeOwnCount() {
  const std::vector<Json> open = Trades::OpenOf(trade);
  if (open.empty()) return false;
  // `total` includes the days owned before the trade: 10 days extended by 30 are stored as 40, so
  // a restart restores 40 and not 30.
  const Json& last = open.back();
  if (creditTime == 0) {
    // After a restart, the number of VIP days is taken from the stored request that tells the server about them.
    creditTime = last.GetChecked("total", last["days"].As<int>());
  }
  changed.Invoke();
  return true;
}

void VipManager::CheckVip() {
  TakeOwnCount();  // without a link the player would read for some seconds that no days are left
  const auto take = [](const Post::Respond& reply) {
    // Checked again here, because a trade may have been made while this request was under way.
    if (TakeOwnCount()) return;
    const Json data = Json::Parse(reply.data);
    if (!data.IsRecord()) return;
    const int days = data.GetOr("days", 0);
    const auto type = static_cast<VipType>(data.GetOr("type", 0));
    constexpr const char* names[] = {"None", "Plus", "Normal"};
    log::Info(std::string("VIP Type is ") +
              names[type == VipType::Plus     ? 1
                    : type == VipType::Normal ? 2
                                              : 0] +
              " With " + std::to_string(days) + " Days Duration");
    if (type == VipType::Plus || type == VipType::Normal) {
      // Both flags are written, so that one kind switches the other off. With 0 days both end up
      // off.
      SetVIP(type == VipType::Plus && days > 0);
      SetVIPm(type == VipType::Normal && days > 0);
    }
    creditTime = days;
    SetAudience();
    changed.Invoke();
  };
  // With no trade open, a failed request turns both flags off, and Share gives no bonus until one
  // is set again.
  const auto forget = [](const Post::Respond&) {
    unanswered.Invoke();
    if (TakeOwnCount()) return;
    SetVIP(false);
    SetVIPm(false);
    changed.Invoke();
  };
  Social::VIpAction(
      "get", 0, VipType::None, false,
      [take](const Post::Respond& reply) { log::Guard("CheckVip", [&] { take(reply); }); }, forget, patience);
}

void VipManager::CheckLoginVip() {
  const int days = Preferences::GetInt("viP");
  SetVIP(days > 0);
  creditTime = days;
  SetAudience();
  // The sign-in's value is used up here. A second call without a new sign-in reads 0 days and
  // turns VIP+ off.
  Preferences::SetString("viP", "0");
  changed.Invoke();
}

namespace {

void SaveAndCheck() {
  // CheckVip runs only after a successful upload. If the upload fails, only `unanswered` is
  // raised.
  ProfileUpload::SaveOnline([](const Post::Respond&) { VipManager::CheckVip(); },
                            [](const Post::Respond&) { VipManager::unanswered.Invoke(); });
}

// Called when the server has agreed or refused to give the player VIP days. Uploads the player's profile, and then asks
// the server which membership the player has.
void ConcludeVip(bool isNew) {
  // An extended membership keeps its purchase date; a new one gets the server's time before the
  // upload starts.
  if (!isNew) return SaveAndCheck();
  VipManager::GetServerTime([] {
    VipManager::SetVipBuyTime(VipManager::ServerTime);
    SaveAndCheck();
  });
}

VELORIA_AT_START {
  Trades::Register(
      VipManager::trade,
      {.ask =
           [](const Json& grant, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             // Everything is read from the stored grant, because the request may be repeated after
             // a restart, when ActivateVip's variables are gone.
             Social::VIpAction(grant["new"].As<bool>() ? "new" : "set", grant["days"].As<int>(),
                               static_cast<VipType>(grant["tier"].As<int>()), grant["check"].As<bool>(), onDone,
                               onError, {}, key);
           },
       .done = [](const Json& grant, const std::string&) { ConcludeVip(grant["new"].As<bool>()); },
       .refused =
           [](const Json& grant) {
             VipManager::refused.Invoke(
                 {.fa = "ارتباط با سرور برقرار نشد", .en = "Please check your internet connection"});
             // ActivateVip has already counted the days, so after a refusal, too, the server's own
             // count must be fetched to replace them.
             ConcludeVip(grant["new"].As<bool>());
           },
       .isSold = true});
}

}  // namespace

bool VipManager::CheckPlainVip() {
  if (!VIP()) return true;
  refused.Invoke(
      {.fa = "امکان خرید VIP در صورت فعال بودن VIP+ وجود ندارد", .en = "You cannot purchase VIP while VIP+ is active"});
  return false;
}

void VipManager::ActivateVip(int duration, VipType type, bool, bool serverSideCheck) {
  // Any other type gives no days and makes no trade; it only takes the player out of the group.
  if (type != VipType::Normal && type != VipType::Plus) return UserAudienceManager::DropUserGroup(Group::vip);
  const bool isPlus = type == VipType::Plus;
  if (!isPlus && !CheckPlainVip()) return;
  // Must be read before the flags are set below, or each purchase would look like an extension.
  const bool isLonger = isPlus ? VIP() : VIPm();
  SetVIP(isPlus);
  SetVIPm(!isPlus);
  // With 10 days of plain VIP, 30 more plain days make 40, but 30 days of VIP+ start at 30.
  SetVIP_Duration(isLonger ? Sum(VIP_Duration(), duration) : duration);
  creditTime = isLonger ? Sum(creditTime, duration) : duration;

  // Built after `creditTime` has changed, so that `total` already contains the new days.
  const Json grant = Json::Record{{"new", !isLonger},
                                  {"days", duration},
                                  {"total", creditTime},
                                  {"tier", static_cast<int>(type)},
                                  {"check", serverSideCheck}};
  Trades::Make(trade, grant);
  UserAudienceManager::DropUserGroup(Group::vip);
  changed.Invoke();
}

// Calls `onDone` after a failure as well, with the stored purchase date as `ServerTime`; a reply
// that can't be parsed does the same. `onDone` must not be empty, since it is called unchecked.
void VipManager::GetServerTime(std::function<void()> onDone) {
  Social::GetServerTime(
      [onDone](const Post::Respond& reply) {
        ServerTime = DateTime::Parse(reply.data, storedDatePattern).value_or(VipBuyTime());
        onDone();
      },
      [onDone](const Post::Respond&) {
        ServerTime = VipBuyTime();
        onDone();
      },
      patience);
}

}  // namespace veloria
