#pragma once

#include <functional>
#include <optional>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

namespace models {
struct GameResultData;
}

// Shows the adverts before and after offline games. A game never waits for an advert that doesn't come.
class GameAds : public Component {
 public:
  static inline Ref<GameAds> instance;

  // Called before an offline game. May offer the player better cards for watching a video advert, or show an ordinary
  // video advert. Then calls `onDone`: with true if the player gets better cards, or with no value if they have left
  // instead of answering. `hasLuck` tells that a lucky card already gives them better cards.
  void BeforeGame(bool hasLuck, std::function<void(std::optional<bool> isLucky)> onDone);
  // Counts the games since the last video advert. Called when a game begins or is continued.
  void CountGame() { ++playedNum_; }
  // Called when the player comes back to the menu after a game. Shows a video advert after a certain number of games,
  // and otherwise puts an advert into the list in which players choose a table. Then calls `onDone`.
  void CheckForForceStuff(std::function<void()> onDone);
  // Called when the player has seen all prizes of a game. Opens the shop after some games; after the others it may
  // offer a reward for watching a video advert.
  void AfterGame(const models::GameResultData& result);
  // Raised when the shop opens by itself after a game: true for the page with avatars, false for the one with card
  // backs.
  static inline Event<bool> shopOpened;

 private:
  static Routine OpenShop();

  int playedNum_ = 0;  // how many games were played since the last video advert that appeared between two screens
  bool isShopDue_ = false;
};

}  // namespace veloria
