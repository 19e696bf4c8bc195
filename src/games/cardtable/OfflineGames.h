#pragma once

#include <functional>

#include "models/offline/OfflineRoom.h"

namespace veloria {

class Card;

// What a game brings along so that it can be played against computer players. It registers this by its map type; the
// table, the start and the resume then need no change for it.
struct OfflineGame {
  // The fee is paid and the opponents are chosen: begins to play.
  std::function<void()> start;
  // A raised card of the player's hand was tapped again. False when it is not the player's turn.
  std::function<bool(Card&)> playCard;
  // Goes on with a saved game.
  std::function<void(const models::OfflineRoomMetaData&, const models::OfflineRoomRoundData&)> resume;
  // Stops the game, wherever it stands, and leaves nothing of it behind.
  std::function<void()> reset;
  // Optional: takes a tap on any card in its own way; false leaves it to the usual two taps.
  std::function<bool(Card&)> tapCard;
};

class OfflineGames {
 public:
  static bool Register(models::MapType type, OfflineGame game);
  // Null for a map type that has no game here.
  static const OfflineGame* Find(models::MapType type);

  // Hand a card to the game of the present map.
  static bool PlayCard(Card& card);
  static bool TapCard(Card& card);

  // An online table takes all cards while it has set this.
  static inline const OfflineGame* onlineTable = nullptr;

 private:
  static const OfflineGame* Present();
};

}  // namespace veloria
