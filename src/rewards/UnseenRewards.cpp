#include "rewards/UnseenRewards.h"

#include <map>

#include "economy/Trades.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

UnseenRewards::List ReadRewards(const Json& written) {
  UnseenRewards::List rewards;
  for (const auto& [name, value] : written.Members()) {
    const auto type = models::NamesOf(GiftRewardType()).NumberOf(name);
    if (type) rewards.push_back({static_cast<GiftRewardType>(*type), value.As<std::string>()});
  }
  return rewards;
}

Routine ShowInTurn(UnseenRewards::Way way, Json unseen, Post::Callback onSeen) {
  std::optional<WindowTurn> turn(std::in_place, way.rank);
  if (way.rank == WindowTurn::Rank::Asked) {
    co_await turn->ComesBeforeGame();
    if (!turn->HasCome()) turn.emplace(WindowTurn::Rank::Gift);  // after a game he no longer thinks of it
  }
  co_await Until([&] { return way.isReadable(*turn); });
  onSeen({});
  co_await way.show(ReadRewards(unseen["rewards"]),
                    {.fa = unseen["fa"].As<std::string>(), .en = unseen["en"].As<std::string>()});
}

}  // namespace

// A trade with the player himself, which his look closes.
UnseenRewards::UnseenRewards(std::string kind, Way way) : kind_(std::move(kind)) {
  const auto ask = [way = std::move(way)](const Json& unseen, const std::string& key, const Post::Callback& onSeen,
                                          const Post::Callback&) {
    static std::map<std::string, RoutineHandle> waiting;  // open trades are asked for again and again
    if (!UIManager::instance) return;                     // the main scene asks again when it begins
    RoutineHandle& own = waiting[key];
    if (own.IsRunning()) return;
    Way present = way;
    if (Trades::IsLate()) present.rank = WindowTurn::Rank::Gift;
    own = UIManager::instance->StartRoutine(ShowInTurn(std::move(present), unseen, onSeen));
  };
  Trades::Know(kind_, {.ask = ask});
}

void UnseenRewards::Keep(const List& rewards, const Words& title, std::function<void()> onShow) const {
  Json written = Json::Record();
  for (const auto& [type, value] : rewards) written.Set(models::NameOf(type), value);
  // It has its place from now on, though it is asked for only when it is saved.
  Trades::Make(kind_, Json::Record{{"rewards", written}, {"fa", title.fa}, {"en", title.en}},
               [place = std::make_shared<WindowTurn>(WindowTurn::Rank::Gift), onShow = std::move(onShow)](
                   Trades::State, const std::string&) {
                 if (onShow) onShow();
               });
}

}  // namespace veloria
