#include "social/clans/ClanGoal.h"

namespace veloria {

namespace {

struct GoalLook {
  const char* picture;
  const char* fa;
  const char* en;
};
constexpr GoalLook goalLooks[] = {{"clans/stone-level", "سطح بعدی", "Next level"},
                                  {"clans/stone-infinite", "دوئل بی‌پایان", "Endless duels"},
                                  {"clans/stone-booster", "اهدای دوبرابر", "Double donations"},
                                  {"clans/stone-double", "جام دوبرابر", "Double cups"},
                                  {"clans/stone-shield", "سپر دوئل", "Duel shield"},
                                  {"clans/stone-special", "سنگ ویژه", "Special stone"}};

const GoalLook& LookOfGoal(DonateGoal kind) { return goalLooks[static_cast<std::size_t>(kind) % std::size(goalLooks)]; }

}  // namespace

ClanGoal ClanGoal::Of(const Stone& stone) {
  const bool isLevel = stone.kind == DonateGoal::Level;
  return {stone.kind, isLevel ? Clans::Own().donate : stone.donate, Clans::PriceOf(stone)};
}

ClanGoal ClanGoal::Chosen() {
  const auto& stones = Clans::Own().stones;
  const auto chosen = std::ranges::find(stones, true, &Stone::chosen);
  return Of(chosen == stones.end() ? Stone() : *chosen);
}

float ClanGoal::Part() const {
  return maxDonate > 0 ? std::min(1.0f, static_cast<float>(donate) / static_cast<float>(maxDonate)) : 0;
}

Picture ClanGoal::Icon() const { return Picture::Named(LookOfGoal(kind).picture); }
const char* ClanGoal::NameFa() const { return LookOfGoal(kind).fa; }
const char* ClanGoal::NameEn() const { return LookOfGoal(kind).en; }

}  // namespace veloria
