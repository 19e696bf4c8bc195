#include "server/rooms/Chance.h"

#include <numeric>

#include "games/ludo/rules/Dice.h"
#include "games/rules/Card.h"

namespace veloria::server {

Random NewRandom() { return Random(std::hash<std::string>()(NewRandomId())); }

Chance RealChance() {
  const auto random = std::make_shared<Random>(NewRandom());
  return {
      [random](float minCap, float maxCap) {
        if (maxCap > 0) return rules::ExchangeHands(rules::FillShuffleDeck(minCap, maxCap, *random), *random);
        rules::DeckOrder order(rules::deckSize);
        std::iota(order.begin(), order.end(), 0);
        random->Shuffle(order);
        return order;
      },
      [random](int count) { return random->Range(0, count); },
      [random](int sixPercent) {
        return sixPercent > 0 ? rules::ludo::GenerateANormalDice(sixPercent, *random)
                              : rules::ludo::GetRandomDice(0, *random);
      },
  };
}

}  // namespace veloria::server
