#include "server/residents/Clans.h"

#include "base/PersianDate.h"
#include "server/clans/Membership.h"
#include "server/clans/Seasons.h"
#include "server/clans/Treasury.h"
#include "server/clans/Wars.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"
#include "server/residents/Talk.h"
#include "server/residents/Translation.h"
#include "server/residents/Try.h"

namespace veloria::server::residents {

namespace {

using Clansmen = std::vector<std::string>;

constexpr std::size_t duelsOfDay = 5;  // how many duels a clan of residents fights in a day at most

// The ids of the members of a clan of residents, as the configuration file lists them, its creator first.
Clansmen PeopleOf(const Json& clan, const Clansmen& ids) {
  Clansmen people;
  for (const Json& place : clan["members"].Entries()) people.push_back(ids.at(place.As<std::size_t>()));
  return people;
}

// Founds a clan of residents. Its name and other texts aren't checked against the length limits for players' clans.
void Found(Core& core, const Json& source, const Clansmen& people) {
  const std::string& creator = people.front();
  const bool isSeason = clans::SettleDue(core).stage == SeasonTime::Stage::Play;
  if (isSeason || !clans::Found(core, creator, source["name"].As<std::string>(), source["flag"].As<int>())) return;
  const std::string clan = clans::Of(core, creator).clan;
  const int level = std::min(source["level"].As<int>(), static_cast<int>(clans::Rules(core).levels.size()));
  core.database.Query(
      "UPDATE clans SET bio = ?, rules = ?, level = ?, score = ?, min_level = ?, cups = ? WHERE id = ?",
      {source["bio"], source["rules"], level, source["score"], source["min_level"], source["cups"].Write(), clan});
  const std::size_t admins = source["admins"].As<std::size_t>();
  for (std::size_t i = 0; i < people.size(); ++i) {
    if (i > 0) clans::Join(core, people[i], clan);
    const int given = static_cast<int>(8450 / (i + 1));
    core.database.Query("UPDATE clan_members SET donate = ?, is_admin = ?, is_dueller = ? WHERE player = ?",
                        {given, i > 0 && i <= admins, i % 4 != 3, people[i]});
  }
}

// Lets all members of a clan of residents give a few tickets for its next level, which the clan reaches by itself once
// enough is given.
void Give(Core& core, const Clansmen& people) {
  const std::string clan = clans::Of(core, people.front()).clan;
  const Json row = clans::Row(core, clan);
  const int level = row["level"].As<int>();
  const int price = clans::Rules(core).TicketsFrom(level);
  if (row["chosen"] != Json(0) || price == 0) return;
  int amount = 20;
  for (const std::string& id : people) clans::Donate(core, id, DonateGoal::Level, std::min(amount += 10, price));
  if (clans::Row(core, clan)["donate"].As<int>() >= price) clans::LevelUp(core, people.front());
}

// Plays today's duels between two clans of residents, one for each member. The first clan wins a little more often.
void Duel(Core& core, models::MapType game, const Clansmen& first, const Clansmen& second, std::int64_t today,
          std::size_t table) {
  const char* map = game == models::MapType::Duel       ? "HokmDuel"
                    : game == models::MapType::FourBarg ? "FourStonesDuel"
                                                        : "ClassicLudoDuel";
  for (std::size_t i = 0; i < std::min({first.size(), second.size(), duelsOfDay}); ++i, ++table) {
    const std::string room = "residents-" + std::to_string(today) + "-" + std::to_string(table);
    Duellists players = {
        {{first[i], players::ShownName(core, first[i])}, {second[i], players::ShownName(core, second[i])}}};
    clans::BeginDuel(core, room, map, players);
    const auto luck = static_cast<int>((static_cast<std::size_t>(today) * 7 + table * 5) % 12);
    players[0].points = luck < 7 ? 7 : luck - 6;
    players[1].points = luck < 7 ? luck : 7;
    clans::EndDuel(core, room, players);
  }
}

// Tells a player who asks to join a clan during a season, once, how long they have to wait: nobody is let in before the
// season's end.
void PutOff(Core& core, const std::string& applicant, const std::string& clan, std::int64_t end) {
  core.database.Query("UPDATE clan_requests SET is_answered = 1 WHERE player = ? AND clan = ?", {applicant, clan});
  const std::string name = clans::Row(core, clan)["name"].As<std::string>();
  const DateTime day(end * 1000);
  push::Deliver(
      core, applicant,
      {.type = "msg",
       .title = {.fa = "به‌زودی عضو می‌شوید", .en = "You will soon be a member"},
       .text = {.fa = "تا پایان فصل دوئل کسی عضو اکیپ‌ها نمی‌شود. فصل در " +
                      PersianDate::Of(day).Text() + " تمام می‌شود و بعد از آن شما عضو «" +
                      name + "» هستید.",
                .en = "Nobody joins a clan before the season of duels is over. It ends on " + day.Format("yyyy/MM/dd") +
                      ", and then you are a member of " + Translate(core, applicant, name).As<std::string>() + "."}});
}

}  // namespace

void SettleClans(Core& core, const Clansmen& ids, const Json& sources) {
  const std::int64_t today = leaderboards::PeriodOf("daily", core.Now()).index;
  std::vector<Clansmen> present;
  const auto live = [&](const Json& source) {
    const Clansmen people = PeopleOf(source, ids);
    if (clans::Of(core, people.front()).clan.empty()) Found(core, source, people);
    const std::string clan = clans::Of(core, people.front()).clan;
    if (clan.empty()) return;  // clans can't be founded while a season is played, so this clan is founded later
    Clansmen& members = present.emplace_back();
    std::ranges::copy_if(people, std::back_inserter(members),
                         [&](const std::string& id) { return clans::Of(core, id).clan == clan; });
    TalkIn(core, clan + "-chat", members, source["chat"], today);
    Give(core, members);
  };
  for (const Json& source : sources.Entries()) {
    Try(core, "clan " + source["name"].Write(), [&] { live(source); });
  }
  // Lets the clans of residents duel in pairs, in the order of a list. The list begins with another clan in each
  // season, so that opponents and winners change.
  const SeasonTime season = clans::SettleDue(core);
  if (season.stage == SeasonTime::Stage::Play && !present.empty()) {
    std::ranges::rotate(present, present.begin() + season.number % std::ssize(present));
    for (std::size_t i = 0; i + 1 < present.size(); i += 2) {
      Duel(core, season.game, present[i], present[i + 1], today, i / 2 * duelsOfDay);
    }
  }
  AdmitApplicants(core);
}

// Lets players join the clans of residents to which they have sent a request; a player who has asked several clans
// joins the last one.
void AdmitApplicants(Core& core) {
  const SeasonTime season = clans::SettleDue(core);
  for (const Json& request :
       core.database.Query("SELECT clan_requests.*, clan_members.player AS creator FROM residents"
                           " CROSS JOIN clan_members ON clan_members.player = residents.player AND is_creator"
                           " JOIN clan_requests ON clan_requests.clan = clan_members.clan"
                           " ORDER BY asked_at DESC, clan_requests.rowid DESC")) {
    const std::string applicant = request["player"].As<std::string>();
    const std::string clan = request["clan"].As<std::string>();
    if (!clans::HasPlace(core, clan) || !clans::Of(core, applicant).clan.empty()) continue;
    const bool isAnswered = request["is_answered"].As<bool>();
    // A player who asked during the last season to join the clan was promised a place at the season's end. They get it
    // even if the next season has begun in the meantime.
    const bool isPromised = isAnswered && request["asked_at"].As<std::int64_t>() < season.start;
    if (season.stage != SeasonTime::Stage::Play || isPromised) {
      clans::Welcome(core, applicant, clan);
      clans::SetRole(core, request["creator"].As<std::string>(), applicant, clans::Role::Dueller, true);
    } else if (!isAnswered) {
      PutOff(core, applicant, clan, season.end);
    }
  }
}

}  // namespace veloria::server::residents
