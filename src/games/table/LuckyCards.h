#pragma once

#include "engine/Component.h"

namespace veloria {

// Lucky cards: each helps the player through one offline game.
class LuckyCards : public Component {
 public:
  static inline Ref<LuckyCards> instance;

  Ref<Object> luckyShine;  // shines on the button that takes a card

  // Whether the player has luck with the cards: now, through the whole game, and because they paid for it.
  bool isLucky = false;
  bool luckyMan = false;
  bool isLuckyMan = false;

  // Gives the player luck for the next game, without using up a lucky card.
  void Give() { isLucky = luckyMan = true; }
  // Takes a card for the next game, or puts it back.
  void SelectLucky();
  // Gives luck to new players, and sometimes to those who have lost much.
  void NeedChance();
  // Called after each hand: a lucky player's luck comes and goes, and lost hands bring luck nearer.
  void CountHand(bool hasWon, int hands);
  // Sets whether the player has luck through a whole game.
  void Set(bool hasLuck);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
