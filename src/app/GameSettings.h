/*
 * Gives the rest of the game typed access to tuned values and to flags of this player. Getters of
 * the first group pass a key and a fallback to Setting, so callers get a usable value even when
 * the configuration lacks the key. The yes-or-no getters of the second group go through Flag, and
 * their plain setters through SaveFlag. Getter and setter are tied together only by the text of
 * their key.
 */
#pragma once

#include <string>
#include <vector>

#include "app/Configuration.h"
#include "base/DateTime.h"

namespace veloria {

// None comes first and so has the number 0, with Public 1 and Private 2. A new name put in between
// would shift the numbers after it.
enum class ProfileFriendsVisibilityType { None, Public, Private };
// All and FriendsOnly have the same numbers as Public and Private above, but scoped enumerations
// don't convert into each other, so a mix-up of the two types doesn't compile.
enum class PrivateChatPermissibilityType { None, All, FriendsOnly };

// Every setting that the server tunes, with the value that stands in for a missing one, and the player's own flags.
class GameSettings : public Configuration {
 public:
  // --- From the app configuration ---
  bool Is_King() const;  // this player is the season's king
  std::string KingID() const { return Setting("king_id", std::string()); }
  std::string AvatarAuctionID() const { return Setting("avatar_auction_id", std::string()); }
  // Exactly 1 means on: a value of 2 reads as off, just like the fallback 0.
  bool TeamUp() const { return Setting("team_up", 0) == 1; }
  bool TeamUpCustome() const { return Setting("team_up_custome", 0) == 1; }
  int RulesVersion() const { return Setting("rule_ver", 0); }
  int LeaderBoardVip() const { return Setting("lb_vip", 30); }
  int OfflineMaxLevelAi() const { return Setting("offline_max_level_ai", 10); }
  int VarzanSupporterMinLevel() const { return Setting("varzan_supporter_level", 500); }
  int VarzanOtherPlayerMaxLevel() const { return Setting("varzan_player_level", 50); }
  bool IsChatPhoneRequired() const { return Setting("chat_phone_required", 0) == 1; }
  bool IsGameServerSaveEnabled() const { return Setting("server_game_save", 0) == 1; }
  std::string GetInstagramLink() const { return Setting("instagram_link", std::string()); }
  std::string AdminTelegramUrl() const { return Setting("admin_telegram_url", std::string()); }
  int LudoMoveNutDelay() const { return Setting("nut_move_delay", 150); }
  // Chat administrators see the counter whatever the setting says. For others, anything but 0
  // turns it on, so 2 counts as on here.
  bool CanShowOnlineCounter() const { return IsChatAdmin() || Setting("show_online_counter", 0) != 0; }
  std::vector<std::string> OpponentBotMarkets() const { return Markets("opponent_bot_markets"); }
  bool CanPredict() const;
  // The result is an int, so a tuned limit has to stay below 2,147,483,648.
  int MaxTotalCoin() const { return Setting("max_total_coin", 50000000); }
  int MaxTotalTicket() const { return Setting("max_total_ticket", 1000000); }
  int MaxTicket() const { return Setting("max_ticket", 500000); }
  int MaxDonateTicket() const { return Setting("max_donate_ticket", 100000); }
  int MaxTotalDonateTicket() const { return Setting("max_total_donate_ticket", 500000); }
  int ReferralCoinReward() const { return Setting("referral_coin_reward", 500); }
  bool IsChatAdmin() const;

  // --- This device and player ---
  bool IsFirstOfflineHokmStartGASend() const { return Flag("First_Offline_Hokm_Started"); }
  // The key must be the same, letter for letter, as in the getter above. A different one would
  // still compile, but the getter wouldn't find the flag.
  void SetFirstOfflineHokmStartGASend() { SaveFlag("First_Offline_Hokm_Started"); }
  bool IsFirstOfflineHokmEndGASend() const { return Flag("First_Offline_Hokm_Ended"); }
  void SetFirstOfflineHokmEndGASend() { SaveFlag("First_Offline_Hokm_Ended"); }
  bool IsFirstOfflineClassicLudoStartGASend() const { return Flag("First_Offline_Classic_Ludo_Started"); }
  void SetFirstOfflineClassicLudoStartGASend() { SaveFlag("First_Offline_Classic_Ludo_Started"); }
  bool IsFirstOfflineClassicLudoEndGASend() const { return Flag("First_Offline_Classic_Ludo_Ended"); }
  void SetFirstOfflineClassicLudoEndGASend() { SaveFlag("First_Offline_Classic_Ludo_Ended"); }
  bool IsCityShortcutEnabled() const { return Flag("is_city_shortcut_enabled"); }
  void SetCityShortcutEnabled(bool isEnabled);
  // Has the same key text as IsGameServerSaveEnabled, but asks Flag and not Setting, so the two
  // answers can differ.
  bool IsClientServerSaveEnabled() const { return Flag("server_game_save"); }
  int PitchLevel() const;
  ProfileFriendsVisibilityType ProfileFriendsFriendVisibilityType() const;
  void SetProfileFriendsFriendVisibilityType(ProfileFriendsVisibilityType type);
  ProfileFriendsVisibilityType ProfileSouvenirVisibility() const;
  void SetProfileSouvenirVisibility(ProfileFriendsVisibilityType type);
  PrivateChatPermissibilityType PrivateChatPermissibility() const;
  void SetPrivateChatPermissibility(PrivateChatPermissibilityType type);
  bool IsShowTransferAccountBefore() const { return Flag("transfer_account_warning"); }
  // The earliest date there is when the player isn't registered yet.
  DateTime RegisterDate() const;
  bool VibrateOn() const;
  void SetVibrateOn(bool isOn);
  int AudienceVisitor() const;
  void SetAudienceVisitor(int count);
  int AdsLimitCount() const;
  void SetAdsLimitCount(int count);
  int ForceVideo() const;  // games between forced advertisements
  void SetForceVideo(int games);

 private:
  static bool Flag(const char* key);
  // Takes no value, unlike SetCityShortcutEnabled, which is told whether to turn its flag on or
  // off.
  static void SaveFlag(const char* key);
  // A list such as "cafebazaar-myket"; names of no known store are left out.
  std::vector<std::string> Markets(const char* key) const;
};

}  // namespace veloria
