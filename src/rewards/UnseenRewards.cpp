#include "rewards/UnseenRewards.h"

#include <map>

#include "economy/Trades.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

Routine WaitFor(std::function<bool()> isReadable, Post::Callback onDone) {
  co_await Until(std::move(isReadable));
  onDone({});
}

UnseenRewards::List ReadRewards(const Json& written) {
  UnseenRewards::List rewards;
  for (const auto& [name, value] : written.Members()) {
    const auto type = models::NamesOf(GiftRewardType()).NumberOf(name);
    if (type) rewards.push_back({static_cast<GiftRewardType>(*type), value.As<std::string>()});
  }
  return rewards;
}

}  // namespace

// A trade with the player himself, which his look closes.
UnseenRewards::UnseenRewards(std::string kind, std::function<bool()> isReadable,
                             std::function<void(const List& rewards, const Words& title)> show)
    : kind_(std::move(kind)) {
  const auto ask = [isReadable = std::move(isReadable)](const Json&, const std::string& key,
                                                        const Post::Callback& onDone, const Post::Callback&) {
    static std::map<std::string, RoutineHandle> waiting;  // open trades are asked for again and again
    if (!UIManager::instance) return;                     // the main scene asks again when it begins
    RoutineHandle& own = waiting[key];
    if (!own.IsRunning()) own = UIManager::instance->StartRoutine(WaitFor(isReadable, onDone));
  };
  const auto done = [show = std::move(show)](const Json& unseen, const std::string&) {
    show(ReadRewards(unseen["rewards"]), {.fa = unseen["fa"].As<std::string>(), .en = unseen["en"].As<std::string>()});
  };
  Trades::Know(kind_, {.ask = ask, .done = done});
}

void UnseenRewards::Keep(const List& rewards, const Words& title, std::function<void()> onShown) const {
  Json written = Json::Record();
  for (const auto& [type, value] : rewards) written.Set(models::NameOf(type), value);
  Trades::Make(kind_, Json::Record{{"rewards", written}, {"fa", title.fa}, {"en", title.en}},
               [onShown = std::move(onShown)](Trades::State, const std::string&) {
                 if (onShown) onShown();
               });
}

}  // namespace veloria
