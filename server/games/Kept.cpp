/*
 * Saves the state of a room and restores it, with one list of members for both directions.
 * Room::Keep starts the chain, which runs through the rules of the room and their base classes
 * down to the single game. What is read must come in the order in which it was written, so later
 * lists can depend on earlier values, as the waiting room does on the table's state. References to
 * services and to other parts of the room aren't in the lists; they come from the constructors.
 */
#include "server/games/FourStonesTable.h"
#include "server/games/HokmTable.h"
#include "server/games/LudoTable.h"
#include "server/games/SheddingTable.h"
#include "server/games/ShelemTable.h"
#include "server/games/VoiceRoom.h"
#include "server/rooms/Keeper.h"
#include "server/rooms/Rooms.h"

// Everything of a room that outlives the services. Whoever gives one of these classes a new member adds it to the list
// here, unless the room can do without. After such a change, new services end the tables of former ones in an orderly
// way, since they can't read them.
namespace veloria::server {

// --- The room ---

void RoomLink::Keep(Keeper& keeper) { keeper(room, map, host, invitation); }

void Room::Keep(Keeper& keeper) {
  keeper(option_, password_, wrongPasswords_, known_, master_, isOpen_, isVisible_, lastJoinOrder_, seats_, properties_,
         ruledProperties_, areAllRuled_, shownRecords_, desertedSince_, awaited_);
  // The call goes to the class of whatever is played in this room, so `rules_` must already exist
  // when a room is read.
  rules_->Keep(keeper);
  services_.companions->Keep(keeper, Seated());
}
void Room::Seat::Keep(Keeper& keeper) { keeper(info, absentSince, hasLeft); }
void WrongPasswords::Keep(Keeper& keeper) { keeper(day_, count_, counts_); }

// The companions are shared through the services, so a room doesn't keep them whole. It gathers
// what is known about its own players into one map, and when reading, merges that map into what is
// already there.
void Companions::Keep(Keeper& keeper, const std::vector<std::string>& players) {
  std::map<std::string, Known> known;
  for (const std::string& player : players) {
    Known& one = known[player];
    if (const auto result = results_.find(player); result != results_.end()) one.last = result->second;
    one.host = HostOf(player);
    one.isGuest = guests_.contains(player);
    one.isNewGuest = newGuests_.contains(player);
  }
  keeper(known);
  if (!keeper.IsReading()) return;
  for (const auto& [player, one] : known) {
    // Only what was really known is written back. A missing result, an empty host or an unset mark
    // leaves the present entries as they are.
    if (one.last) results_[player] = *one.last;
    if (!one.host.empty()) hosts_[player] = one.host;
    if (one.isGuest) guests_.insert(player);
    if (one.isNewGuest) newGuests_.insert(player);
  }
}
void Companions::Known::Keep(Keeper& keeper) { keeper(last, host, isGuest, isNewGuest); }
void Companions::Result::Keep(Keeper& keeper) {
  keeper(map, otherMaps, hasWatched, people, residents, endedAt, closedAt, arrivedAt, calledAt, departedAt, isInLobby,
         playsAgain, hasDeclined, playsOnNow);
}
void Companions::Resident::Keep(Keeper& keeper) { keeper(id, games, wasPartner, hasLeft); }

void VoiceRoom::Keep(Keeper& keeper) {
  keeper(setup_, state_, members_, donations_, pushes_, removals_, called_, endsAt_, ledAt_, isTimeOffered_);
}

// --- The table, whatever is played there ---

static void Keep(Keeper& keeper, Stakes& stakes) { keeper(stakes.tickets, stakes.isOwn, stakes.otherMaps); }

void Table::Keep(Keeper& keeper) {
  // `meta` has to stay ahead of `waitingRoom_`, whose list depends on the room state in it.
  keeper(meta, players, leastFee, guessFee, random, waitingRoom_, pushes_, spectators_, greetings_, removals_,
         residents_, turnTime_, computerThinks_, endedAt_, resultSince_, strengths_, stakes_, strength_, isClanDuel_,
         prizes_, syncing_, lost_, latecomers_);
}
void Latecomers::Keep(Keeper& keeper) { keeper(waiting_); }

void WaitingRoom::Keep(Keeper& keeper) {
  // This is kept in every state of the room, so it stands before the return. The state decides how
  // much follows, and must be the same for writing and reading, or all later values would be read
  // from the wrong place.
  keeper(table_.isForClan);
  // Once the game has begun, nobody waits any more.
  if (table_.meta.roomState != models::RoomState::Waiting) return;
  keeper(here_, guests_, residents_, computerPlayers_, friendCalls_, nextToFillIn_);
}
void PeopleHere::Keep(Keeper& keeper) {
  keeper(since_, lost_, links_, firstLink_, choosing_, choiceEnds_);
  if (!keeper.IsReading()) return;
  // Whoever has nearly waited long enough would otherwise count as late before they can be back.
  const Clock::time_point earliest = Clock::now() - Seats::longestPatience + Room::longestStandstill;
  // Suppose the patience were 60 seconds and the standstill 10: then `earliest` is 50 seconds ago.
  // A player last noted 58 seconds ago moves up to 50 and has 10 seconds left to return, while one
  // noted 20 seconds ago stays as they are.
  for (auto& [player, since] : since_) since = std::max(since, earliest);
}
void PeopleHere::Absence::Keep(Keeper& keeper) { keeper(since, returnedAt); }
void SentLink::Keep(Keeper& keeper) { keeper(until, latest, loading); }
void Guests::Keep(Keeper& keeper) { keeper(invitations_); }
void Guests::Invitation::Keep(Keeper& keeper) { keeper(host, until, from, isByFriend, isByLink, isRefused); }
void Residents::Keep(Keeper& keeper) { keeper(invited_, clanMate_); }
void Residents::Invited::Keep(Keeper& keeper) { keeper(player, comesAt, hosts); }
void ComputerPlayers::Keep(Keeper& keeper) { keeper(players_); }
// Without `hosts_`, friends who were already called would be called again. An entry with an empty
// host also counts: it belongs to a friend who has refused.
void FriendCalls::Keep(Keeper& keeper) { keeper(hosts_, apart_); }
static void Keep(Keeper& keeper, Newcomer& newcomer) { keeper(newcomer.player, newcomer.partner); }

void Pushes::Keep(Keeper& keeper) {
  // Push::Keep writes only the records and the pace, so a push that had just an action comes back
  // with no records, by which it is found below.
  keeper(waiting_, sentAt_, shown_, last_, foreseen_);
  // An action can't be kept. All of them only show a player why nothing happens.
  if (keeper.IsReading()) std::erase_if(waiting_, [](const Push& push) { return push.records.empty(); });
}
void Pushes::Push::Keep(Keeper& keeper) { keeper(records, pace); }
void Pace::Keep(Keeper& keeper) { keeper(shows, after, foreseen, waits, isAnnounced, isFinal); }

void Spectators::Keep(Keeper& keeper) { keeper(predictions, donations, present_, known_, prizes_); }
void ResidentGreetings::Keep(Keeper& keeper) { keeper(next_); }
void ResidentGreetings::Remark::Keep(Keeper& keeper) { keeper(number, due, speaker); }
void Removals::Keep(Keeper& keeper) { keeper(leaving_, silent_); }
void Removals::Removal::Keep(Keeper& keeper) { keeper(at, becomesInactive); }

void CardTable::Keep(Keeper& keeper) {
  Table::Keep(keeper);
  keeper(round, covered, sentCards_);
}
void CoveredCards::Keep(Keeper& keeper) { keeper(record_); }

// --- Each game ---

static void Keep(Keeper& keeper, rules::Play& play) { keeper(play.seat, play.card); }
// The part that the tables of Hokm and Shelem have in common. Both pass their table here by a cast
// to this base class, and list their own members after it.
static void Keep(Keeper& keeper, rules::TrickTable& table) {
  keeper(table.seats, table.tricksToWin, table.trump, table.trick, table.played, table.tricks, table.memory);
}

static void Keep(Keeper& keeper, rules::hokm::Game& game) {
  // This form must name each setting, so a new one stops the build here until somebody adds it to
  // the names. It must then go into the call below too, which the compiler doesn't check. The same
  // holds for the other games.
  auto& [seats, winCondition, haveModes] = game.settings;
  keeper(seats, winCondition, haveModes, static_cast<rules::TrickTable&>(game.table), game.table.phase,
         game.table.hakem, game.table.turn, game.table.points, game.hands, game.stock);
}
void HokmTable::Keep(Keeper& keeper) {
  CardTable::Keep(keeper);
  keeper(game_);
}

static void Keep(Keeper& keeper, rules::shelem::Game& game) {
  auto& [winCondition, haveYasa, haveScoreDifference] = game.settings;
  auto& table = game.table;
  keeper(winCondition, haveYasa, haveScoreDifference, static_cast<rules::TrickTable&>(table), table.phase, table.turn,
         table.bid, table.passed, table.hakem, table.roundScores, table.totalScores, game.hands, game.tableCards);
}
void ShelemTable::Keep(Keeper& keeper) {
  CardTable::Keep(keeper);
  keeper(game_, winner_, caution_);
}

// Serves both shedding games, which differ in their type of card. Whatever only one of them has is
// listed by its table, such as `hasDrawn` below.
template <typename Card>
static void Keep(Keeper& keeper, rules::shedding::SheddingGame<Card>& game) {
  auto& [seats, online, minCap, maxCap] = game.settings;
  auto& table = game.table;
  keeper(seats, online, minCap, maxCap, table.seats, table.phase, table.turn, table.direction, table.toMatch,
         table.played, game.hands, game.pile);
}
template <>
void SevenDevilsTable::Keep(Keeper& keeper) {
  CardTable::Keep(keeper);
  keeper(static_cast<rules::shedding::SheddingGame<rules::Card>&>(game_), game_.hasDrawn, timesPlayed_);
}
template <>
void UnoTable::Keep(Keeper& keeper) {
  CardTable::Keep(keeper);
  keeper(static_cast<rules::shedding::SheddingGame<rules::uno::Card>&>(game_), timesPlayed_);
}

static void Keep(Keeper& keeper, rules::fourstones::Won& won) { keeper(won.cards, won.soors); }
static void Keep(Keeper& keeper, rules::fourstones::Game& game) {
  auto& [seats, rounds, minCap, maxCap] = game.settings;
  auto& table = game.table;
  keeper(seats, rounds, minCap, maxCap, table.seats, table.phase, table.hakem, table.turn, table.round, table.set,
         table.cards, table.won, table.points, table.lastWinner, game.hands, game.stock);
}
void FourStonesTable::Keep(Keeper& keeper) {
  CardTable::Keep(keeper);
  // `won_` can't be worked out from `game_`, whose own count may be ahead of what the clients have
  // been shown.
  keeper(game_, lastCard_, won_);
}

static void Keep(Keeper& keeper, rules::ludo::Game& game) {
  auto& [seats, winCondition, isFriendly, online] = game.settings;
  keeper(seats, winCondition, isFriendly, online, game.table.phase, game.table.turn, game.table.dice,
         game.table.places);
}
void LudoTable::Keep(Keeper& keeper) {
  // Ludo has no cards, so it builds on Table directly and not on CardTable.
  Table::Keep(keeper);
  keeper(board, game_, thrown_);
}

}  // namespace veloria::server
