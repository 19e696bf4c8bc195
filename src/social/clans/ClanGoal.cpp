/*
 * Turns a stone of the player's own clan into a goal with ticket numbers, and gives the pages the
 * text, picture and filled part to show for it. Chosen looks for the stone marked as chosen and
 * hands it to Of, which collects the amounts. The other methods work only from those amounts and
 * the goal's kind.
 */
#include "social/clans/ClanGoal.h"

#include "base/Numbers.h"

namespace veloria {

namespace {

struct GoalLook {
  const char* picture;
  Words name;
};
// LookOfGoal uses the number of a DonateGoal as the index here, so the rows must stay in the order
// of that enum.
const GoalLook goalLooks[] = {{"clans/stone-level", {.fa = "سطح بعدی", .en = "Next level"}},
                              {"clans/stone-infinite", {.fa = "دوئل بی‌پایان", .en = "Endless duels"}},
                              {"clans/stone-booster", {.fa = "اهدای دوبرابر", .en = "Double donations"}},
                              {"clans/stone-double", {.fa = "جام دوبرابر", .en = "Double cups"}},
                              {"clans/stone-shield", {.fa = "سپر دوئل", .en = "Duel shield"}},
                              {"clans/stone-special", {.fa = "سنگ ویژه", .en = "Special stone"}}};

const GoalLook& LookOfGoal(DonateGoal kind) { return goalLooks[static_cast<std::size_t>(kind) % std::size(goalLooks)]; }

}  // namespace

ClanGoal ClanGoal::Of(const Stone& stone) {
  // Tickets for a new level are counted on the clan itself, those for other goals on their stone.
  const bool isLevel = stone.kind == DonateGoal::Level;
  return {stone.kind, isLevel ? Clans::Own().donate : stone.donate, Clans::PriceOf(stone)};
}

ClanGoal ClanGoal::Chosen() {
  const auto& stones = Clans::Own().stones;
  const auto chosen = std::ranges::find(stones, true, &Stone::chosen);
  // If no stone is chosen, a default Stone stands for the goal.
  return Of(chosen == stones.end() ? Stone() : *chosen);
}

// Testing IsFull first also avoids a division by zero: 0 of 0 tickets gives 1, while 300 of 600
// gives 0.5.
float ClanGoal::Part() const { return IsFull() ? 1 : static_cast<float>(donate) / static_cast<float>(maxDonate); }

std::string ClanGoal::Progress() const {
  return IsHighestLevel() ? "" : FormatInteger(donate) + " / " + FormatInteger(maxDonate);
}

Picture ClanGoal::Icon() const { return Picture::Named(LookOfGoal(kind).picture); }

const Words& ClanGoal::Name() const {
  static const Words highest{.fa = "بالاترین سطح", .en = "Highest level"};
  return IsHighestLevel() ? highest : LookOfGoal(kind).name;
}

}  // namespace veloria
