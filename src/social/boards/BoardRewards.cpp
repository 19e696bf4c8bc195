/*
 * Collects the rewards of earlier daily, weekly and monthly rankings and pays them as one sum. The
 * requests run one after another, and the last one is made as a trade, whose completion pays the
 * coins and tickets. If one of the first two fails, nothing is paid and the player can try again.
 */
#include "social/boards/BoardRewards.h"

#include "base/AtStart.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/Rewards.h"
#include "services/backend/Social.h"
#include "ui/widgets/NewsMark.h"

namespace veloria {

namespace {

constexpr const char* trade = "board";
// Covers only the first two requests. After that, the open trade itself keeps Collect from
// starting twice.
bool isCollecting = false;

// Pays the sums that Collect put into the record; the server's answer isn't read.
void PayBoard(const Json& reward, const std::string&) {
  NewsMark::Set("ranking", 0);
  std::vector<GiftPanelReward> paid;
  if (const int coins = reward["coins"].As<int>(); coins > 0) {
    // Coins are added with the VIP bonus, so the panel's entry goes through WithVip too. Tickets
    // get neither.
    Economy::IncreaseCoin(coins, "LeaderBoard", Economy::Vip::WithBonus);
    paid.push_back(Rewards::WithVip({GiftRewardType::coin, std::to_string(coins)}));
  }
  if (const int tickets = reward.GetChecked("tickets", 0); tickets > 0) {
    Economy::IncreaseTicket(static_cast<float>(tickets), "LeaderBoard");
    paid.push_back({GiftRewardType::ticket, std::to_string(tickets)});
  }
  GiftPanelUIHelper::Init(paid, {.fa = "جایزهٔ جدول رده‌بندی", .en = "Leaderboard reward"});
}

VELORIA_AT_START {
  Trades::Register(
      trade, {.ask = [](const Json&, const std::string& key, const Post::Callback& onDone,
                        const Post::Callback& onError) { Social::Collect_Reward("monthly", onDone, onError, key); },
              .done = PayBoard});
}

}  // namespace

void BoardRewards::Collect(int coins, int tickets) {
  if (isCollecting || coins + tickets == 0 || Trades::CountOpen(trade) > 0) return;
  isCollecting = true;
  const auto giveUp = [](const Post::Respond&) { isCollecting = false; };
  const auto askLast = [=](const Post::Respond&) {
    isCollecting = false;
    Trades::Make(trade, Json::Record{{"coins", coins}, {"tickets", tickets}});
  };
  Social::Collect_Reward(
      "daily", [=](const Post::Respond&) { Social::Collect_Reward("weekly", askLast, giveUp); }, giveUp);
}

}  // namespace veloria
