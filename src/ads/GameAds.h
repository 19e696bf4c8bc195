#pragma once

#include <functional>
#include <optional>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

namespace models {
struct GameResultData;
}

// The adverts around games at home. A game never waits for one that doesn't come.
class GameAds : public Component {
 public:
  static inline Ref<GameAds> Instance;

  // Before a game that can start: a lucky start for a film, a film, or neither. `onDone` learns whether he was given
  // luck, and nothing if he has gone on to something else; `hasLuck` that he has taken a card of his own.
  void BeforeGame(bool hasLuck, std::function<void(std::optional<bool> isLucky)> onDone);
  // A game has begun, or goes on.
  void CountGame() { ++playedNum_; }
  // Back in the menu after a game: now and then a film, else an advert among the maps. `onDone` follows in any case.
  void CheckForForceStuff(std::function<void()> onDone);
  // All that the game has brought was shown: now and then the shop opens, else there may be an offer.
  void AfterGame(const models::GameResultData& result);
  // What the shop should open with: avatars, or card backs.
  static inline Event<bool> shopOpened;

  void Awake() override { Instance = this; }
  static void Describe(Type& type) {}

 private:
  static Routine OpenShop();

  int playedNum_ = 0;  // games since the last forced film
  bool isShopDue_ = false;
};

}  // namespace veloria
