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
  static inline Ref<GameAds> Instance;

  // Called before an offline game. Shows an offer for a lucky start, a video advert, or neither. `onDone` then gets
  // whether the player begins with luck, or no value if the player has left for something else. `hasLuck` tells that
  // the player already uses a lucky card.
  void BeforeGame(bool hasLuck, std::function<void(std::optional<bool> isLucky)> onDone);
  // Counts the games since the last video advert. Called when a game begins or is continued.
  void CountGame() { ++playedNum_; }
  // Called when the player is back in the menu after a game. Sometimes shows a video advert, and otherwise an advert in
  // the list of maps. `onDone` is called in any case.
  void CheckForForceStuff(std::function<void()> onDone);
  // Called when all prizes of a game were shown. Sometimes opens the shop, and otherwise may show a special offer.
  void AfterGame(const models::GameResultData& result);
  // Raised when the shop is to open after a game. The value is true for the shop's avatars, and false for its card
  // backs.
  static inline Event<bool> shopOpened;

  void Awake() override { Instance = this; }
  static void Describe(Type& type) {}

 private:
  static Routine OpenShop();

  int playedNum_ = 0;  // the games since the last video advert between two screens
  bool isShopDue_ = false;
};

}  // namespace veloria
