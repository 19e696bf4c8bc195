#pragma once

#include <string>
#include <vector>

#include "base/DateTime.h"
#include "services/settings/Configuration.h"

namespace veloria {

enum class ProfileFriendsVisibilityType { None, Public, Private };
enum class PrivateChatPermissibilityType { None, All, FriendsOnly };

// The settings of the game: those that the server can change, with their defaults, and those that the player chooses.
class GameSettings : public Configuration {
 public:
  // --- Settings from the app configuration ---
  static bool IsOnlineOpen() { return OnlineActive() != 0 || IsChatAdmin(); }
  static bool Is_King();  // whether this player is the "king", a title that the server gives to one player
  static bool CheckKing(const std::string& idToCheck);
  static std::string KingID() { return Setting("king_id", std::string()); }
  static std::string AvatarAuctionID() { return Setting("avatar_auction_id", std::string()); }
  // Whether computer players may take seats at online tables.
  static bool HasOnlineAi(bool isTournament) {
    return Setting("online_ai_active", 1) == 1 || (isTournament && Setting("online_tournament_ai_active", 0) == 1);
  }
  static bool TeamUp() { return Setting("team_up", 0) == 1; }
  static bool TeamUpCustom() { return Setting("team_up_custome", 0) == 1; }
  static int RulesVersion() { return Setting("rule_ver", 0); }
  static int LeaderBoardVip() { return Setting("lb_vip", 30); }
  static int OfflineMaxLevelAi() { return Setting("offline_max_level_ai", 10); }
  static int VarzanSupporterMinLevel() { return Setting("varzan_supporter_level", 500); }
  static int VarzanOtherPlayerMaxLevel() { return Setting("varzan_player_level", 50); }
  static bool IsChatPhoneRequired() { return Setting("chat_phone_required", 0) == 1; }
  static bool IsGameServerSaveEnabled() { return Setting("server_game_save", 0) == 1; }
  static std::string GetInstagramLink() { return Setting("instagram_link", std::string()); }
  static std::string GetTelegramLink() { return Setting("telegram_link", std::string()); }
  static std::string AdminTelegramUrl() { return Setting("admin_telegram_url", std::string()); }
  static int LudoMoveNutDelay() { return Setting("nut_move_delay", 150); }
  static bool CanShowOnlineCounter() { return IsChatAdmin() || Setting("show_online_counter", 0) != 0; }
  static std::vector<std::string> OpponentBotMarkets() { return Markets("opponent_bot_markets"); }
  static bool CanPredict() { return IsMarketOf("predict_market"); }
  static bool CanShowGiftCardAndWebsiteSection() { return IsMarketOf("gift_shop_market"); }
  static int MaxTotalCoin() { return Setting("max_total_coin", 50000000); }
  static int MaxTotalTicket() { return Setting("max_total_ticket", 1000000); }
  static int MaxTicket() { return Setting("max_ticket", 500000); }
  static int MaxDonateTicket() { return Setting("max_donate_ticket", 100000); }
  static int MaxTotalDonateTicket() { return Setting("max_total_donate_ticket", 500000); }
  static int ReferralCoinReward() { return Setting("referral_coin_reward", 500); }
  static bool IsChatAdmin();

  // --- Settings of this device and player ---
  static bool IsFirstOfflineHokmStartGASend() { return Flag("First_Offline_Hokm_Started"); }
  static void SetFirstOfflineHokmStartGASend() { SaveFlag("First_Offline_Hokm_Started"); }
  static bool IsFirstOfflineHokmEndGASend() { return Flag("First_Offline_Hokm_Ended"); }
  static void SetFirstOfflineHokmEndGASend() { SaveFlag("First_Offline_Hokm_Ended"); }
  static bool IsFirstOfflineClassicLudoStartGASend() { return Flag("First_Offline_Classic_Ludo_Started"); }
  static void SetFirstOfflineClassicLudoStartGASend() { SaveFlag("First_Offline_Classic_Ludo_Started"); }
  static bool IsFirstOfflineClassicLudoEndGASend() { return Flag("First_Offline_Classic_Ludo_Ended"); }
  static void SetFirstOfflineClassicLudoEndGASend() { SaveFlag("First_Offline_Classic_Ludo_Ended"); }
  static bool IsCityShortcutEnabled() { return Flag("is_city_shortcut_enabled"); }
  static void SetCityShortcutEnabled(bool isEnabled);
  static bool IsClientServerSaveEnabled() { return Flag("server_game_save"); }
  static int PitchLevel();
  static ProfileFriendsVisibilityType ProfileFriendsFriendVisibilityType();
  static void SetProfileFriendsFriendVisibilityType(ProfileFriendsVisibilityType type);
  static ProfileFriendsVisibilityType ProfileSouvenirVisibility();
  static void SetProfileSouvenirVisibility(ProfileFriendsVisibilityType type);
  static PrivateChatPermissibilityType PrivateChatPermissibility();
  static void SetPrivateChatPermissibility(PrivateChatPermissibilityType type);
  static bool IsShowTransferAccountBefore() { return Flag("transfer_account_warning"); }
  // The date on which the player was registered; the earliest possible date if they aren't yet.
  static DateTime RegisterDate();
  static bool VibrateOn();
  static void SetVibrateOn(bool isOn);
  static int AudienceVisitor();
  static void SetAudienceVisitor(int count);
  static int AdsLimitCount();
  static void SetAdsLimitCount(int count);
  static int ForceVideo();  // after how many games the player must watch an advert
  static void SetForceVideo(int games);

 private:
  static bool Flag(const char* key);
  static void SaveFlag(const char* key);
  // Reads a list of app stores whose names are joined by "-". Unknown names are left out.
  static std::vector<std::string> Markets(const char* key);
  // Whether a list of app stores contains the one for which this game was built.
  static bool IsMarketOf(const char* key);
};

}  // namespace veloria
