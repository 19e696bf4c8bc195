#include "server/residents/Residents.h"

#include <cmath>

#include "models/backend/Sentences.h"
#include "net/packets/Chat.h"
#include "server/auctions/Auctions.h"
#include "server/challenges/Winners.h"
#include "server/chat/Closing.h"
#include "server/clans/Clans.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Birthdays.h"
#include "server/players/Boosters.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"
#include "server/players/Profile.h"
#include "server/players/Souvenirs.h"
#include "server/players/Visits.h"
#include "server/push/Inbox.h"
#include "server/push/Push.h"
#include "server/realtime/RealTime.h"
#include "server/residents/Cities.h"
#include "server/residents/Clans.h"
#include "server/residents/Tables.h"
#include "server/residents/Talk.h"
#include "server/residents/Try.h"
#include "server/talk/ResidentChat.h"
#include "server/tournament/Tournament.h"

namespace veloria::server::residents {

namespace {

constexpr std::int32_t day = 24 * 60;

const Json& Town(const Core& core) { return core.configuration.File("residents.json"); }

// The number of the present day, by which the residents count what they do once a day.
std::int64_t Today(const Core& core) { return leaderboards::PeriodOf("daily", core.Now()).index; }

// Lists the ids of the residents in the order of the configuration file. Players who were removed from that file are
// left out.
std::vector<std::string> Ids(Core& core) {
  std::vector<std::string> ids;
  for (const Json& row : core.database.Query("SELECT player FROM residents WHERE place < ? ORDER BY place",
                                             {Town(core)["people"].Size()})) {
    ids.push_back(row["player"].As<std::string>());
  }
  return ids;
}

// Lists the cosmetics that a resident owns and wears, under the short keys that the game uses in a player's record.
Json Wardrobe(const Json& person) {
  constexpr int backs = 15;
  constexpr int dice = 7;
  const int avatar = person["avatar"].As<int>();
  const int border = person["border"].As<int>();
  const int back = avatar % backs;
  const int die = 1 + avatar % dice;
  return Json::Record{{"AS", avatar},
                      {"LBS", border},
                      {"BS", back},
                      {"SD", die},
                      {"AB", Json::List{avatar, avatar / 2, avatar / 3 + 1}},
                      {"BB", Json::List{back, (back + 4) % backs}},
                      {"BD", Json::List{0, die}},
                      {"LBB", border < 0 ? Json::List{} : Json::List{border}}};
}

// Saves a resident's record, in the same way as a player's device would upload it.
void Save(Core& core, const std::string& id, const Json& person) {
  int wins = 0;
  Json lost = Json::Record();
  for (const auto& [mode, count] : person["wins"].Members()) {
    wins += count.As<int>();
    lost.Set(mode, count.As<int>() * 2 / 3);
  }
  const Json record = Json::Record{{"name", person["name"]},
                                   {"bio", person["bio"]},
                                   {"gem", person["tickets"].As<std::string>()},
                                   {"wincount", std::to_string(wins)},
                                   {"win_online", person["wins"].Write()},
                                   {"lose_online", lost.Write()},
                                   {"shop_info", Wardrobe(person).Write()},
                                   {"score_online", std::to_string(wins * 10)}};
  const Json exposed = Json::Record{{"name", person["name"]},
                                    {"boarder", person["level"]},
                                    {"avatar", person["avatar"]},
                                    {"legendary_boarder", person["border"]},
                                    {"achievements", person["achievements"]},
                                    {"chamber_cups", person["cups"]}};
  constexpr int manyDays = 3650;
  const bool isVip = person["vip"].As<int>() == 1;
  if (isVip && players::VipOf(core, id).days == 0) players::GrantVip(core, id, players::VipTier::Plus, manyDays);
  if (!isVip) players::EndVip(core, id);
  const auto badge = static_cast<players::Badge>(person["verification"].As<int>());
  if (badge != players::BadgeOf(core, id).kind) players::AwardBadge(core, id, badge, manyDays);
  players::SaveProfile(core, id, record, exposed);
}

// Gives a resident a souvenir, unless the catalogue no longer has it.
void BringSouvenir(Core& core, const std::string& owner, int item, const std::string& giver) {
  if (players::IsSouvenir(core, item)) players::GiveSouvenir(core, owner, {.item = item, .giver = giver});
}

void MoveIn(Core& core) {
  const Json::List& people = Town(core)["people"].Entries();
  const std::size_t before = Ids(core).size();
  for (std::size_t place = before; place < people.size(); ++place) {
    const std::string id = players::OfDevice(core, Secrets::NewToken());
    core.database.Query("INSERT INTO residents (player, place) VALUES (?, ?)", {id, place});
  }
  // Gives each new resident a few souvenirs, as gifts of others.
  const std::vector<std::string> ids = Ids(core);
  constexpr std::size_t items = 10;
  for (std::size_t i = before; i < ids.size(); ++i) {
    for (std::size_t k = 0; k < i * 7 % 6; ++k) {
      BringSouvenir(core, ids[i], static_cast<int>((i + k * 3) % items), ids[(i + k + 1) % ids.size()]);
    }
  }
}

// Brings the residents' profiles and the gift codes up to date with the file, which may have changed since yesterday.
void FollowFile(Core& core, const std::vector<std::string>& ids) {
  const Json::List& people = Town(core)["people"].Entries();
  for (std::size_t i = 0; i < ids.size(); ++i) Save(core, ids[i], people[i]);
  for (const Json& gift : Town(core)["codes"].Entries()) {
    players::CreateGift(core,
                        {.version = "residents",
                         .reward = gift["reward"],
                         .uses = gift.GetChecked("uses", 0),
                         .expiresAt = gift.GetChecked("expires", std::int64_t{0})},
                        gift["code"].As<std::string>());
  }
}

Words WordsOf(const Json& text) { return {.fa = text["fa"].As<std::string>(), .en = text["en"].As<std::string>()}; }

// Lists the residents who write in this chat: all of them in the public chat and in those for levels, and in a clan's
// chat its members. Players may write into channels of any name; nobody answers them in others.
std::vector<std::string> SpeakersIn(Core& core, const std::string& channel, const std::vector<std::string>& ids) {
  if (channel == chat::publicChannel || chat::IsTier(core, channel)) return ids;
  const std::string clan = clans::ClanOf(channel);
  if (clan.empty()) return {};
  const std::vector<std::string> members = clans::MembersOf(core, clan);
  std::vector<std::string> speakers;
  std::ranges::copy_if(ids, std::back_inserter(speakers),
                       [&](const std::string& id) { return std::ranges::find(members, id) != members.end(); });
  return speakers;
}

void SayIn(Core& core, const std::string& channel, const std::vector<std::string>& ids,
           const talk::ResidentChat::Remark& remark, std::chrono::minutes ago = {}) {
  std::vector<std::string> speakers = SpeakersIn(core, channel, ids);
  if (speakers.empty()) return;
  if (!remark.answered.empty()) {
    // The first residents in the list answer chat messages, if they are here. New players have those as friends, and
    // can invite them to a table.
    const auto last = ids.begin() + std::min(Town(core)["friends"].As<std::ptrdiff_t>(), std::ssize(ids));
    const auto isFriend = [&](const std::string& id) { return std::find(ids.begin(), last, id) != last; };
    const auto others = std::ranges::stable_partition(speakers, isFriend);
    if (others.begin() != speakers.begin()) speakers.erase(others.begin(), others.end());
  }
  Say(core,
      {.speaker = speakers[remark.by % speakers.size()],
       .channel = channel,
       .words = remark.words,
       .minutesToLive = day,
       .answered = remark.answered},
      ago);
}

// Sends a newcomer a letter from a resident, with a gift code of its own if the letter brings something.
void SendLetter(Core& core, const std::string& from, const std::string& to, const Json& letter) {
  const Json* reward = letter.Find("reward");
  const std::string type = letter["type"].As<std::string>();
  push::Deliver(core, to,
                {.type = type,
                 .title = WordsOf(letter["title"]),
                 .text = WordsOf(letter["text"]),
                 .link = letter.GetChecked("link", from),
                 .gift = reward ? players::CreateGift(core, {.version = type, .reward = *reward, .receiver = to}) : "",
                 .icon = letter.GetChecked("icon", ""),
                 .sender = from,
                 .notice = ""});  // it would cover the menu just as a newcomer begins
}

// Sends a newcomer the next of the letters that come one by one, one on each later day on which they play.
void SendNextLetter(Core& core, const std::vector<std::string>& ids, const std::string& player) {
  const Json::List& letters = Town(core)["later_letters"].Entries();
  const Json row = core.database.First(
      "UPDATE later_letters SET sent = sent + 1, day = ?3 WHERE player = ?1 AND sent < ?2 AND"
      " day < ?3 RETURNING sent",
      {player, letters.size(), Today(core)});
  if (row.IsNull()) return;
  const std::size_t place = row["sent"].As<std::size_t>() - 1;
  SendLetter(core, ids[place % ids.size()], player, letters[place]);
}

// Lets a newcomer get to know more residents: one on the first day, who greets them, and some on each later day on
// which the newcomer plays. Some become friends at once, and the last ones send requests. All at once they would bury
// the friends who come to play with the newcomer.
void MeetOthers(Core& core, const std::vector<std::string>& ids, const std::string& player) {
  constexpr std::size_t eachDay = 2;
  const std::size_t friends = Town(core)["friends"].As<std::size_t>();
  const std::size_t all = std::min(friends + Town(core)["requests"].As<std::size_t>(), ids.size());
  const Json row = core.database.First(
      "UPDATE acquaintances SET met = met + iif(met = 0, 1, ?1), day = ?2 WHERE player = ?3 AND day < ?2 AND met < ?4"
      " RETURNING met",
      {eachDay, Today(core), player, all});
  if (row.IsNull()) return;
  const std::size_t met = row["met"].As<std::size_t>();
  for (std::size_t i = met == 1 ? 0 : met - eachDay; i < std::min(met, all); ++i) {
    players::NoteVisit(core, player, ids[i]);
    players::AskFriend(core, ids[i], player);
    if (i < friends) players::AnswerFriend(core, player, ids[i], true);
  }
}

// The list position of a resident in the configuration file; null for any other player.
Json PlaceOf(Core& core, const std::string& player) {
  return core.database.First("SELECT place FROM residents WHERE player = ? AND place < ?",
                             {player, Town(core)["people"].Size()});
}

// Gives each resident a first score on the leaderboards that never start anew, so that these aren't empty on a new
// server.
void RememberDeeds(Core& core, const std::vector<std::string>& ids) {
  const char* const any = "donate";
  if (leaderboards::Place(core, any, leaderboards::PeriodOf(any, core.Now()).index, ids.front())) return;
  const Json::List& people = Town(core)["people"].Entries();
  for (std::size_t i = 0; i < ids.size(); ++i) {
    for (const auto& [board, score] : people[i]["scores"].Members()) {
      leaderboards::Add(core, board, ids[i], score.As<std::int64_t>());
    }
  }
}

// Lists the days after the day `last` that belong to the leaderboard's present period. Residents get points for each of
// these days, even if the server wasn't used: otherwise a player who comes back after weeks would overtake all of them
// in an evening.
std::vector<std::int64_t> DaysSince(const Core& core, std::int64_t last, const std::string& board) {
  constexpr std::int64_t seconds = 24 * 3600;
  const std::int64_t period = leaderboards::PeriodOf(board, core.Now()).index;
  std::vector<std::int64_t> days;
  for (std::int64_t day = leaderboards::PeriodOf("daily", core.Now()).index;
       day > last && leaderboards::PeriodOf(board, day * seconds).index == period; --day) {
    days.push_back(day);
  }
  return days;
}

// Decides how many of a day's possible points a resident gains: some hardly play, others all day. Their shares are
// spread evenly between `least` and `most`, so that every player finds somebody to overtake.
std::int64_t Played(std::int64_t points, std::size_t resident, double least, double most) {
  constexpr double goldenRatio = 0.6180339887;
  const double share = std::fmod(static_cast<double>(resident) * goldenRatio, 1);
  return std::max<std::int64_t>(std::llround(static_cast<double>(points) * least * std::pow(most / least, share)), 1);
}

// Lets every resident gain some points on the leaderboards for each day since `last`.
void Gain(Core& core, const std::vector<std::string>& ids, std::int64_t last) {
  for (const char* board : {"daily", "weekly", "monthly"}) {
    const std::vector<std::int64_t> days = DaysSince(core, last, board);
    for (std::size_t i = 0; i < ids.size(); ++i) {
      std::int64_t gained = 0;
      for (const std::int64_t day : days) gained += 5 + (day * 31 + static_cast<std::int64_t>(i * i) * 53) % 237;
      leaderboards::Add(core, board, ids[i], Played(gained, i, 0.005, 1));
    }
  }
}

// Gives the residents points in the running tournament. Every eighth one also gets a booster, which multiplies
// tournament points for some hours.
void Compete(Core& core, const std::vector<std::string>& ids, std::int64_t last) {
  if (!tournament::IsRunning(core)) return;
  constexpr std::size_t everyEighth = 8;
  constexpr double hours = 24;
  const Json::List& people = Town(core)["people"].Entries();
  const std::vector<std::int64_t> days = DaysSince(core, last, "tournament");
  for (std::size_t i = 0; i < ids.size(); ++i) {
    std::int64_t points = 0;
    for (const std::int64_t day : days) points += 5 + (day * 31 + static_cast<std::int64_t>(i) * 19) % 53;
    tournament::Score(core, ids[i], Played(points, i, 0.05, 4));
    if (i % everyEighth != 0) continue;
    players::SetBooster(core, ids[i], hours, i == 0 ? 2 : 1.5);
    // Saves the resident's record, so that everybody can see their tournament booster.
    Save(core, ids[i], people[i]);
  }
}

// Gives a few residents their birthday today and tomorrow. Tomorrow is included, since birthdays change at midnight in
// Tehran, some hours before the day changes for the residents.
void Celebrate(Core& core, const std::vector<std::string>& ids) {
  constexpr std::size_t aDay = 3;
  const std::chrono::sys_days today = players::TodaysDate(core);
  for (const std::chrono::sys_days date : {today, today + std::chrono::days(1)}) {
    const auto first = static_cast<std::size_t>(date.time_since_epoch().count()) * aDay;
    for (std::size_t i = 0; i < aDay; ++i) players::MoveBirthday(core, ids[(first + i) % ids.size()], date);
  }
}

// Lets three residents bid for the week's avatar, each a little more than the one before.
void BidForAvatar(Core& core, const std::vector<std::string>& ids, std::int64_t today) {
  constexpr std::size_t bidders = 3;
  constexpr int step = 20;
  for (std::size_t i = 0; i < bidders; ++i) {
    const Json auction = auctions::Describe(core);
    if (auction.IsNull()) return;
    const int raise = std::min(step, core.configuration.Setting("avatar_auction_highest_raise").As<int>());
    const int bid = std::max(auction["last_bid"].As<int>() + raise, auction["base_bid"].As<int>());
    const std::size_t who = (static_cast<std::size_t>(today) * bidders + i * 7) % ids.size();
    auctions::Bid(core, ids[who], bid, 0);
  }
}

// Lets every fifth resident complete the week's challenge and take part in the raffle of its trophies, even if no
// person has opened the challenge before the draw.
void JoinRaffle(Core& core, const std::vector<std::string>& ids) {
  constexpr std::size_t everyFifth = 5;
  for (const challenges::Course& course : challenges::RecentCourses(core)) {
    const Json known = core.database.First(
        "SELECT 1 FROM residents CROSS JOIN challenge_progress USING (player) WHERE challenge = ?", {course.id});
    const bool isNew = known.IsNull() && core.Now() >= course.begin;
    for (std::size_t i = 0; isNew && i < ids.size(); i += everyFifth) {
      challenges::Reach(core, course, ids[i], course.steps);
      for (const challenges::Raffle& raffle : course.raffles) challenges::AddChance(core, course, raffle, ids[i]);
    }
    challenges::Draw(core, course);
  }
}

void TalkOfNews(Core& core, const std::vector<std::string>& ids) {
  for (const Json& news : Town(core)["news"].Entries()) {
    const Json said = core.database.First(
        "SELECT 1 FROM comments JOIN residents USING (player) WHERE subject = 'cinema' AND item = ?", {news["item"]});
    if (said.IsNull()) Discuss(core, players::cinemaComments, news["item"], ids, news["comments"]);
  }
}

// A friend's first letter always gets an answer from a resident, the next ones only when their words are understood:
// `known` are the answers to them, or null. Nobody gets the same answer twice from one of them.
void AnswerLetter(Core& core, const talk::Phrases::Answers* known, const std::string& resident,
                  const std::string& author) {
  const Json home = PlaceOf(core, resident);
  if (home.IsNull() || !players::AreFriends(core, resident, author)) return;
  // Notes in a database table that a resident has answered this player, since the chat deletes its private messages
  // after some days.
  const bool isFirst =
      !core.database
           .First("INSERT OR IGNORE INTO answered_letters (resident, author) VALUES (?, ?) RETURNING 1",
                  {resident, author})
           .IsNull();
  std::vector<Words> answers;
  if (known && !(known->isRare && isFirst)) {
    std::ranges::transform(known->texts, std::back_inserter(answers), Words::Same);
  } else if (isFirst) {
    for (const Json& answer : Town(core)["answers"].Entries()) answers.push_back(WordsOf(answer));
  }
  std::ranges::rotate(
      answers, answers.begin() + home["place"].As<std::ptrdiff_t>() % std::max<std::ptrdiff_t>(std::ssize(answers), 1));
  for (const Words& answer : answers) {
    const Json isNew = core.database.First(
        "INSERT OR IGNORE INTO said_answers (resident, author, answer) VALUES (?, ?, ?) RETURNING 1",
        {resident, author, answer.fa});
    if (isNew.IsNull()) continue;
    WriteTo(core, resident, author, answer);
    // The author may have gone to a table meanwhile.
    using veloria::push::Say, veloria::push::Sentence;
    const std::string words = push::BeginningOfLetter(core, resident, players::TextFor(core, author, answer));
    return push::Send(core, author, Words::Same(Say(Sentence::newMessage)), Words::Same(words),
                      Json::Record{{"type", "normal"}, {"sender_id", resident}});
  }
}

// Lets a resident write to new players when these first open the chat: by then they have chosen their language.
void SendGreetings(Core& core, const std::string& player) {
  if (core.database.First("SELECT 1 FROM newcomers WHERE player = ?", {player}).IsNull()) return;
  core.database.Query("DELETE FROM newcomers WHERE player = ?", {player});
  const std::vector<std::string> ids = Ids(core);
  std::size_t sender = 0;
  for (const Json& greeting : Town(core)["greetings"].Entries()) {
    WriteTo(core, ids[sender++ % ids.size()], player, WordsOf(greeting));
  }
}

// Lets the residents live in the chats. `publicChat` is theirs in the public chat; in the chats of clans and levels
// they only answer.
ResidentListeners LiveInChat(Core& core, const std::vector<std::string>& ids,
                             const std::shared_ptr<const talk::Phrases>& phrases,
                             const std::shared_ptr<talk::ResidentChat>& publicChat) {
  const auto others = std::make_shared<std::map<std::string, talk::ResidentChat>>();
  return {.onLetter =
              [&core, ids, phrases](auto& receiver, auto& author, auto& text) {
                if (std::ranges::find(ids, receiver) == ids.end()) return;
                // Looks for the answers before the database is asked, since everybody else has to wait for it.
                const talk::Phrases::Answers* const known = phrases->AnswersTo(text);
                core.database.Reading([&] { AnswerLetter(core, known, receiver, author); });
              },
          .onGuest = [&core](auto& player) { SendGreetings(core, player); },
          .onWords =
              [&core, ids, publicChat, others](const net::ChannelMessage& message) {
                if (std::ranges::find(ids, *message.senderId) != ids.end()) return;
                const std::string& channel = *message.channelName;
                const bool isPublic = channel == chat::publicChannel;
                if (!isPublic && !others->contains(channel)) {
                  bool areHere = false;
                  core.database.Reading([&] { areHere = !SpeakersIn(core, channel, ids).empty(); });
                  if (!areHere) return;
                  others->emplace(channel, publicChat->InAnotherChat());
                }
                talk::ResidentChat& here = isPublic ? *publicChat : others->at(channel);
                here.OnWritten(*message.senderId, *message.messageId, *message.message, Clock::now());
              },
          .onSecond =
              [&core, ids, publicChat, others] {
                const auto speak = [&](const std::string& channel, talk::ResidentChat& here) {
                  const auto remark = here.Speak(channel == chat::publicChannel, Clock::now());
                  if (remark) core.database.Reading([&] { SayIn(core, channel, ids, *remark); });
                };
                speak(chat::publicChannel, *publicChat);
                for (auto& [channel, here] : *others) speak(channel, here);
              }};
}

}  // namespace

void Prepare(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS residents (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " place INTEGER NOT NULL)");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS greeted (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE)");
  // Creates the table of new players to whom no resident has written yet.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS newcomers (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE)");
  // How many of the letters that come one by one a new player has got, and when the last one came, as a number of days.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS later_letters (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " sent INTEGER NOT NULL DEFAULT 0, day INTEGER NOT NULL DEFAULT 0)");
  // How many residents a new player has met, and when they last met new ones, as a number of days.
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS acquaintances (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " met INTEGER NOT NULL DEFAULT 0, day INTEGER NOT NULL DEFAULT 0)");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS answered_letters (resident TEXT NOT NULL,"
      " author TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, PRIMARY KEY (author, resident))");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS said_answers (resident TEXT NOT NULL,"
      " author TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, answer TEXT NOT NULL,"
      " PRIMARY KEY (author, resident, answer))");
}

void Start(Core& core) {
  MoveIn(core);
  const std::vector<std::string> ids = Ids(core);
  const auto phrases = std::make_shared<talk::Phrases>(Town(core)["chat"], Town(core));
  const auto publicChat = std::make_shared<talk::ResidentChat>(phrases, core.Now());
  const std::vector<talk::ResidentChat::Remark> former = publicChat->Former(6);
  RealTime::Of(core).SetResidents(ids, LiveInChat(core, ids, phrases, publicChat));
  FollowFile(core, ids);
  BuildCities(core, ids);
  TalkOfNews(core, ids);
  RememberDeeds(core, ids);
  const std::int64_t today = Today(core);
  if (leaderboards::Place(core, "daily", today, ids.front())) return;
  const std::int64_t last =
      core.database
          .First(
              "SELECT COALESCE(max(period), ?2 - 1) AS day FROM scores WHERE board = 'daily' AND player = ?1"
              " AND period < ?2",
              {ids.front(), today})["day"]
          .As<std::int64_t>();
  Gain(core, ids, last);
  Try(core, "tournament", [&] { Compete(core, ids, last); });
  Celebrate(core, ids);
  Try(core, "bids", [&] { BidForAvatar(core, ids, today); });
  Try(core, "challenge", [&] { JoinRaffle(core, ids); });
  for (std::size_t i = 0; i < former.size(); ++i) {
    // The chat lines get times at uneven intervals, as if real people had written them.
    SayIn(core, chat::publicChannel, ids, former[i], std::chrono::minutes(9 * (former.size() - i) - i * 7 % 5));
  }
  SettleClans(core, ids, Town(core)["clans"]);
}

void SitDown(Core& core) {
  std::vector<models::RoomOnlinePlayer> people;
  core.database.Reading([&] { people = Players(core, Ids(core)); });
  // Others rest first each time, so that players who come every evening don't always meet the same ones.
  NewRandom().Shuffle(people);
  RealTime::Of(core).KeepRunning(Tables(core, Town(core)), std::move(people));
}

void Greet(Core& core, const std::string& player) {
  const std::vector<std::string> ids = Ids(core);
  if (ids.empty()) return;
  if (core.database.Query("INSERT OR IGNORE INTO greeted (player) VALUES (?) RETURNING player", {player}).empty()) {
    MeetOthers(core, ids, player);
    return SendNextLetter(core, ids, player);
  }
  core.database.Query("INSERT INTO newcomers (player) VALUES (?)", {player});
  core.database.Query("INSERT INTO later_letters (player, day) VALUES (?, ?)", {player, Today(core)});
  core.database.Query("INSERT INTO acquaintances (player) VALUES (?)", {player});
  MeetOthers(core, ids, player);
  std::size_t sender = 0;
  for (const Json& item : Town(core)["souvenirs"].Entries()) {
    BringSouvenir(core, player, item.As<int>(), ids[sender++ % ids.size()]);
  }
  sender = 0;
  for (const Json& letter : Town(core)["letters"].Entries()) {
    SendLetter(core, ids[sender++ % ids.size()], player, letter);
  }
  // Deletes the notifications about all this, since they would cover the screen in a new player's first minute.
  core.database.Query("DELETE FROM notifications WHERE player = ?", {player});
}

bool IsResident(Core& core, const std::string& player) { return !PlaceOf(core, player).IsNull(); }

bool DeclineToTalk(Core& core, const std::string& resident, const std::string& host, const std::string& map) {
  if (!IsResident(core, resident) || Json(map) != Town(core)["talk"]["map"]) return false;
  push::Decline(core, resident, host, WordsOf(Town(core)["talk"]["refusal"]));
  return true;
}

void AnswerRequest(Core& core, const std::string& resident, const std::string& asker) {
  if (!IsResident(core, resident) || !players::AnswerFriend(core, resident, asker, true)) return;
  const std::string name = players::ShownName(core, resident);
  push::Send(core, asker, {.fa = "از طرف " + name, .en = "From " + name},
             {.fa = "درخواست دوستی شما تأیید شد", .en = "Your friend request was accepted"},
             Json::Record{{"type", "normal"}});
}

}  // namespace veloria::server::residents
