#include "social/boards/BoardRewards.h"

#include "economy/Economy.h"
#include "engine/platform/Preferences.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

constexpr const char* noted = "leaderboard_reward";
bool isCollecting = false;

void GiveUp(const Post::Respond&) { isCollecting = false; }

void Pay(const Post::Respond&) {
  isCollecting = false;
  const int coins = Preferences::GetInt(noted);
  if (coins == 0) return;
  Preferences::Delete(noted);
  Economy::IncreaseCoin(coins, "LeaderBoard", Economy::Vip::WithBonus);
  Preferences::Save();
  GiftPanelUIHelper::Init({{GiftRewardType::coin, std::to_string(coins)}}, "جایزه جدول رده بندی", "LeaderBoard Reward");
}

void AskLast() { Social::Collect_Reward("monthly", Pay, GiveUp); }

}  // namespace

void BoardRewards::Collect(int coins) {
  if (isCollecting || (coins == 0 && Preferences::GetInt(noted) == 0)) return;
  isCollecting = true;
  if (coins == 0) return AskLast();
  const auto askLast = [coins](const Post::Respond&) {
    Preferences::SetInt(noted, coins);
    Preferences::Save();
    AskLast();
  };
  Social::Collect_Reward(
      "daily", [=](const Post::Respond&) { Social::Collect_Reward("weekly", askLast, GiveUp); }, GiveUp);
}

}  // namespace veloria
