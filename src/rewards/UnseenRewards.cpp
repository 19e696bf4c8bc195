#include "rewards/UnseenRewards.h"

#include <map>

#include "player/economy/Trades.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

UnseenRewards::List ReadRewards(const Json& unseen) {
  UnseenRewards::List rewards;
  for (const auto& [name, value] : unseen["rewards"].Members()) {
    const auto type = NamesOf(GiftRewardType()).NumberOf(name);
    if (!type) continue;
    GiftPanelReward& reward = rewards.emplace_back(static_cast<GiftRewardType>(*type), value.As<std::string>());
    if (reward.giftRewardType == GiftRewardType::coin) reward.vipShare = unseen.GetChecked("vip_share", 0);
  }
  return rewards;
}

Routine ShowInTurn(UnseenRewards::Way way, Json unseen, Post::Callback onSeen) {
  std::optional<WindowTurn> turn(std::in_place, way.rank);
  if (way.rank == WindowTurn::Rank::Asked) {
    co_await turn->ComesBeforeGame();
    // If the player has played a game since they asked for these rewards, they no longer expect the window with them.
    // The window then waits in line like an unexpected gift.
    if (!turn->HasCome()) turn.emplace(WindowTurn::Rank::Gift);
  }
  co_await Until([&] { return way.isReadable(*turn); });
  onSeen({});
  co_await way.show(ReadRewards(unseen), {.fa = unseen["fa"].As<std::string>(), .en = unseen["en"].As<std::string>()});
}

}  // namespace

// Defines how rewards of this kind are shown. They are stored as a task that is repeated, even after a restart of the
// game, until the player has seen them.
UnseenRewards::UnseenRewards(std::string kind, Way way) : kind_(std::move(kind)) {
  const auto ask = [way = std::move(way)](const Json& unseen, const std::string& key, const Post::Callback& onSeen,
                                          const Post::Callback&) {
    // The routines that wait to show rewards, by the keys of the stored tasks to which they belong. Each task has only
    // one routine, though the game asks about open tasks again and again.
    static std::map<std::string, RoutineHandle> waiting;
    // Rewards can be shown only in the main scene. If it isn't open, the task is repeated when it opens.
    if (!UIManager::instance) return;
    RoutineHandle& own = waiting[key];
    if (own.IsRunning()) return;
    Way present = way;
    if (Trades::IsLate()) present.rank = WindowTurn::Rank::Gift;
    own = UIManager::instance->StartRoutine(ShowInTurn(std::move(present), unseen, onSeen));
  };
  Trades::Register(kind_, {.ask = ask, .isWithPlayer = true});
}

void UnseenRewards::Keep(const List& rewards, const Words& title, std::function<void()> onShow) const {
  Json written = Json::Record();
  int vipShare = 0;
  for (const GiftPanelReward& reward : rewards) {
    written.Set(NameOf(reward.giftRewardType), reward.value);
    vipShare += reward.vipShare;
  }
  // Reserves a place in the queue of waiting windows at once, although the rewards are shown only when everything is
  // saved.
  Trades::Make(kind_, Json::Record{{"rewards", written}, {"vip_share", vipShare}, {"fa", title.fa}, {"en", title.en}},
               [place = std::make_shared<WindowTurn>(WindowTurn::Rank::Gift), onShow = std::move(onShow)](
                   Trades::State, const std::string&) {
                 if (onShow) onShow();
               });
}

}  // namespace veloria
