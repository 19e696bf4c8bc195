#include "social/boards/BoardRewards.h"

#include "economy/Economy.h"
#include "economy/Trades.h"
#include "rewards/GiftPanelUIHelper.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

constexpr const char* trade = "board";
bool isCollecting = false;

void PayBoard(const Json& reward, const std::string&) {
  const int coins = reward["coins"].As<int>();
  Economy::IncreaseCoin(coins, "LeaderBoard", Economy::Vip::WithBonus);
  GiftPanelUIHelper::Init({{GiftRewardType::coin, std::to_string(coins)}},
                          {.fa = "جایزه جدول رده بندی", .en = "LeaderBoard Reward"});
}

const bool isBoardTrade = Trades::Know(
    trade, {.ask = [](const Json&, const std::string& key, const Post::Callback& onDone,
                      const Post::Callback& onError) { Social::Collect_Reward("monthly", onDone, onError, key); },
            .done = PayBoard});

}  // namespace

void BoardRewards::Collect(int coins) {
  if (isCollecting || coins == 0 || Trades::CountOpen(trade) > 0) return;
  isCollecting = true;
  const auto giveUp = [](const Post::Respond&) { isCollecting = false; };
  const auto askLast = [coins](const Post::Respond&) {
    isCollecting = false;
    Trades::Make(trade, Json::Record{{"coins", coins}});
  };
  Social::Collect_Reward(
      "daily", [=](const Post::Respond&) { Social::Collect_Reward("weekly", askLast, giveUp); }, giveUp);
}

}  // namespace veloria
