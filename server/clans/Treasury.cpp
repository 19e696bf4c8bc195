/*
 * Collects the tickets that members give towards their clan's next level or a stone, and spends
 * them. Choose stores the one goal that Donate accepts gifts for. LevelUp and UseStone then take
 * the price of a full goal, and what was given beyond it stays for the next purchase. Each
 * function reads the clan's row afresh and refuses before its first write, so a refused request
 * changes nothing.
 */
#include "server/clans/Treasury.h"

#include "server/core/Refusal.h"

namespace veloria::server::clans {

namespace {

// `donated` may exceed `price`, and a price of 0 counts as full.
struct Goal {
  int donated = 0;
  int price = 0;
  bool IsFull() const { return donated >= price; }
};

// Tickets for the level are kept in the clan's own row, those for a stone in its row of
// clan_stones. The price follows the level in the row that is passed in, so an older row gives the
// older price; KeepStonesPaid relies on this.
Goal GoalOf(Core& core, const Json& clan, DonateGoal kind) {
  const int level = clan["level"].As<int>();
  if (kind == DonateGoal::Level) return {clan["donate"].As<int>(), Rules(core).TicketsFrom(level)};
  const Json stone = StoneRow(core, clan["id"].As<std::string>(), kind);
  const int basePrice = Rules(core).stones.at(static_cast<std::size_t>(kind)).basePrice;
  return {stone["donate"].As<int>(), StonePrice(stone["count"].As<int>(), basePrice, level)};
}

DonateGoal ChosenOf(const Json& clan) { return static_cast<DonateGoal>(clan["chosen"].As<int>()); }

// Refuses the request unless the clan may buy and use this stone, a bonus for its members, at present.
void RequireStone(Core& core, const Json& clan, DonateGoal kind) {
  const int level = clan["level"].As<int>();
  const Json stone = StoneRow(core, clan["id"].As<std::string>(), kind);
  const bool isOpen = level >= Rules(core).stones.at(static_cast<std::size_t>(kind)).minLevel &&
                      stone["count"].As<int>() < StoneCountLimit(level);
  if (!isOpen) throw Refusal(409, "stone is closed");
  // A stone whose end is exactly now counts as over.
  if (stone["end_date"].As<std::int64_t>() > core.Now()) throw Refusal(409, "stone is running");
}

// Stones cost more at each level of a clan. When the clan has risen, this raises what its members have given for them
// by the same factor, so that a stone which was paid stays paid. `before` is the clan's row from before.
void KeepStonesPaid(Core& core, const Json& before) {
  const std::string id = before["id"].As<std::string>();
  const Json now = Row(core, id);
  for (const Json& stone : core.database.Query("SELECT kind FROM clan_stones WHERE clan = ? AND donate > 0", {id})) {
    const auto kind = static_cast<DonateGoal>(stone["kind"].As<int>());
    const std::int64_t oldPrice = GoalOf(core, before, kind).price;
    const auto [donated, price] = GoalOf(core, now, kind);
    // Nothing can be scaled from a price of 0, and the division below would fail.
    if (oldPrice == 0) continue;
    // Rounds up in 64 bits: 7 tickets given towards a price of 10 become (7 * 15 + 9) / 10 = 11
    // when the price rises to 15.
    core.database.Query("UPDATE clan_stones SET donate = ? WHERE clan = ? AND kind = ?",
                        {(donated * std::int64_t{price} + oldPrice - 1) / oldPrice, id, static_cast<int>(kind)});
  }
}

}  // namespace

void Donate(Core& core, const std::string& player, DonateGoal kind, int tickets) {
  const std::string id = Require(core, player).clan;
  const Json clan = Row(core, id);
  const Goal goal = GoalOf(core, clan, kind);
  if (ChosenOf(clan) != kind) throw Refusal(409, "other goal");
  // One member can't give more tickets at once than the clan's goal costs, which is its next level or a bonus. Several
  // members together may.
  if (tickets < 1 || tickets > goal.price) throw Refusal(400, "invalid amount");
  if (kind == DonateGoal::Level) {
    core.database.Query("UPDATE clans SET donate = donate + ? WHERE id = ?", {tickets, id});
  } else {
    core.database.Query("UPDATE clan_stones SET donate = donate + ? WHERE clan = ? AND kind = ?",
                        {tickets, id, static_cast<int>(kind)});
  }
  // This sum outlasts the goal; it helps to decide who follows a creator who leaves.
  core.database.Query("UPDATE clan_members SET donate = donate + ? WHERE player = ?", {tickets, player});
}

void Choose(Core& core, const std::string& player, DonateGoal kind) {
  const Member member = Require(core, player);
  const Json clan = Row(core, member.clan);
  // Once the chosen goal is full, any member may turn the clan back to saving for its level. Every
  // other choice is the creator's.
  const bool isBack = kind == DonateGoal::Level && GoalOf(core, clan, ChosenOf(clan)).IsFull();
  if (!member.isCreator && !isBack) throw Refusal(403, "no creator");
  if (kind != DonateGoal::Level) {
    RequireStone(core, clan, kind);
    if (GoalOf(core, clan, kind).IsFull()) throw Refusal(409, "stone is paid");
  }
  core.database.Query("UPDATE clans SET chosen = ? WHERE id = ?", {static_cast<int>(kind), member.clan});
}

void LevelUp(Core& core, const std::string& player) {
  const std::string id = Require(core, player).clan;
  const Json clan = Row(core, id);
  const Goal goal = GoalOf(core, clan, DonateGoal::Level);
  // At the highest level there is no next one, so even a full goal is refused.
  if (!Rules(core).Level(clan["level"].As<int>() + 1) || !goal.IsFull()) throw Refusal(409, "goal is open");
  core.database.Query("UPDATE clans SET level = level + 1, donate = donate - ? WHERE id = ?", {goal.price, id});
  // Needs the row read before the update for the old prices, and must run after it, since it reads
  // the new level from the database.
  KeepStonesPaid(core, clan);
}

std::int64_t UseStone(Core& core, const std::string& player, DonateGoal kind) {
  constexpr DonateGoal others[] = {DonateGoal::InfiniteDuel, DonateGoal::DonateBooster, DonateGoal::DoubleScore,
                                   DonateGoal::NoDuelPenalty};
  const Member member = Require(core, player);
  if (!member.isCreator) throw Refusal(403, "no creator");
  if (kind == DonateGoal::Level) throw Refusal(400, "no stone");
  const Json clan = Row(core, member.clan);
  RequireStone(core, clan, kind);
  const Goal goal = GoalOf(core, clan, kind);
  if (!goal.IsFull()) throw Refusal(409, "stone isn't paid");
  const std::int64_t end = core.Now() + Rules(core).stoneHours * std::int64_t{3600};
  // This stone can only be used while the four others are running, and it prolongs them: an end
  // earlier than the new one is moved to it, a later one stays.
  if (kind == DonateGoal::five) {
    for (const DonateGoal other : others) {
      if (!IsRunning(core, member.clan, other)) throw Refusal(409, "needs all others");
    }
    core.database.Query("UPDATE clan_stones SET end_date = max(end_date, ?) WHERE clan = ? AND kind != 0",
                        {end, member.clan});
  }
  // The higher count enters the stone's next price and brings it closer to the limit for the
  // clan's level.
  core.database.Query(
      "UPDATE clan_stones SET end_date = ?, donate = donate - ?, count = count + 1 WHERE clan = ? AND kind = ?",
      {end, goal.price, member.clan, static_cast<int>(kind)});
  // Ends the saving for this stone, but leaves the choice alone if the clan has since turned to
  // another goal.
  core.database.Query("UPDATE clans SET chosen = 0 WHERE id = ? AND chosen = ?", {member.clan, static_cast<int>(kind)});
  return end;
}

}  // namespace veloria::server::clans
