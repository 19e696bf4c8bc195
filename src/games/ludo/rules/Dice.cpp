/*
 * Draws die values from a random source whose upper bound is exclusive, either weighted, paired or
 * with one value left out.
 */
#include "games/ludo/rules/Dice.h"

namespace veloria::rules::ludo {

int GenerateANormalDice(int chancePercent, Random& random) {
  const int drawn = random.Range(0, 100);
  // With 70, draws 0 to 69 give a six, and the remaining 30 draws give each of 1 to 5 six times.
  return drawn < chancePercent ? 6 : (drawn - chancePercent) % 5 + 1;
}

std::vector<int> RollRandomDices(bool startDice, bool cheat, int doubleDiceChance, Random& random) {
  const int first = GetRandomDice(0, random);
  if (startDice) return {first, GetRandomDice(first, random)};
  int second = first;
  if (!cheat && doubleDiceChance <= 0) second = GetRandomDice(0, random);
  if (!cheat && doubleDiceChance > 0 && random.Range(0, 100) >= doubleDiceChance) second = GetRandomDice(first, random);
  if (second == first) return {first, first, first, first};
  return {first, second};
}

int GetRandomDice(int excludeNumber, Random& random) {
  if (excludeNumber <= 0) return random.Range(1, 7);
  const int value = random.Range(1, 6);
  // Excluding 3, draws 1 and 2 stay, while 3 to 5 become 4 to 6.
  return value < excludeNumber ? value : value + 1;
}

}  // namespace veloria::rules::ludo
