/*
 * Builds the texts that tell players what a level brings. Find looks up the prizes, and Join
 * combines their names into a list or into part of a sentence.
 */
#include "games/table/LevelPrizes.h"

#include "games/maps/MapCatalogue.h"
#include "games/progression/ExpManager.h"
#include "player/economy/Levels.h"

namespace veloria {

namespace {

struct Prizes {
  bool hasGift = false;
  Words first;   // a gift or a map
  Words second;  // what begins at the level
};

Prizes Find(int level) {
  // A level after the last one brings nothing: if level 50 is the last, Find(51) ends here.
  if (LevelAt(level - 1).lastLvl) return {};
  const bool hasGift = !LevelAt(level).giftCode.empty();
  // A gift takes precedence, so a map that opens at the same level isn't named.
  return {hasGift, hasGift ? Words{.fa = "هدیه", .en = "a gift"} : MapCatalogue::OpensAt(level),
          ExpManager::BeginsAt(level)};
}

Words Join(const Words& first, const Words& second, const Words& between) {
  if (first.en.empty()) return second;
  if (second.en.empty()) return first;
  return {.fa = first.fa + between.fa + second.fa, .en = first.en + between.en + second.en};
}

}  // namespace

Words PrizesOf(int level) {
  const Prizes prizes = Find(level);
  return Join(prizes.first, prizes.second, {.fa = "، ", .en = ", "});
}

Words PromiseOf(int level) {
  Prizes prizes = Find(level);
  // With a gift and the daily wheel, level 3 gives "Level 3 brings a gift and the daily wheel".
  if (!prizes.second.en.empty()) prizes.second.en = "the " + prizes.second.en;
  const Words all = Join(prizes.first, prizes.second, {.fa = " و ", .en = " and "});
  if (all.en.empty()) return {};
  const std::string number = std::to_string(level);
  return {.fa = "سطح " + number + " " + all.fa + (prizes.hasGift ? " می‌آورد" : " را باز می‌کند"),
          .en = "Level " + number + (prizes.hasGift ? " brings " : " opens ") + all.en};
}

}  // namespace veloria
