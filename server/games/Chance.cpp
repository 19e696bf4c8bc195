/*
 * Supplies decks, lots and dice from one generator that lasts as long as the program. Every caller
 * gets the same changeable object.
 */
#include "server/games/Chance.h"

#include "rules/ludo/Dice.h"

namespace veloria::server {

Random NewRandom() { return Random(std::hash<std::string>()(NewRandomId())); }

Chance& TheChance() {
  static Random random = NewRandom();
  static Chance chance = {
      [](float minCap, float maxCap) { return rules::FillShuffleDeck(minCap, maxCap, random); },
      [](int count) { return random.Range(0, count); },
      [](int sixPercent) {
        // A chance of zero or less selects the other dice function, which takes no percentage.
        return sixPercent > 0 ? rules::ludo::GenerateANormalDice(sixPercent, random)
                              : rules::ludo::GetRandomDice(0, random);
      },
  };
  return chance;
}

}  // namespace veloria::server
