#include "server/rooms/Chance.h"

#include <numeric>

#include "games/ludo/rules/Dice.h"
#include "games/rules/Card.h"

namespace veloria::server {

Random NewRandom() { return Random(std::hash<std::string>()(NewRandomId())); }

// Each event gets a generator of its own. What players see of one, such as the deck that chooses the hakem, then tells
// nothing about the next one.
Chance RealChance() {
  return {
      [](float minCap, float maxCap) {
        Random random = NewRandom();
        if (maxCap > 0) return rules::ExchangeHands(rules::FillShuffleDeck(minCap, maxCap, random), random);
        rules::DeckOrder order(rules::deckSize);
        std::iota(order.begin(), order.end(), 0);
        random.Shuffle(order);
        return order;
      },
      [](int count) { return NewRandom().Range(0, count); },
      [](int sixPercent) {
        Random random = NewRandom();
        return sixPercent > 0 ? rules::ludo::GenerateANormalDice(sixPercent, random)
                              : rules::ludo::GetRandomDice(0, random);
      },
  };
}

}  // namespace veloria::server
