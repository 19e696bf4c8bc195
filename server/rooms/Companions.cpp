#include "server/rooms/Companions.h"

#include <algorithm>
#include <numeric>

#include "server/configuration/Limits.h"

namespace veloria::server {

namespace {

constexpr std::size_t mostHosts = 10'000;
// To how many other maps a player can call the people from one game: more than there are.
constexpr std::size_t mostOtherMaps = 100;
// How long a player who has closed the result of a game waits at the next table for a friend who still looks at it.
constexpr std::chrono::seconds resultIsRead{40};
// How long a table waits for a friend who has closed the result. Their way may take a while, since windows with the
// player's new level or prizes come first.
constexpr std::chrono::seconds wayToNextTable{14};
// How long it takes a player to hear of a call, to read it and to come.
constexpr std::chrono::seconds callIsAnswered{9};
// How long a table waits for a friend who has closed the result and looks for another game, and how long it goes on
// waiting once they have sat down there: they may call the others.
constexpr std::chrono::seconds otherGameIsFound{30}, callFollows{15};
// How long a friend who has left the table at which they had sat down may still be on the way to another one.
constexpr std::chrono::seconds wayToOtherTable{2};
// How long residents stay free for the people with whom they have played: after the end of the game, and again after
// the result was closed. That is longer than a table waits for friends, because residents only sit down after that.
constexpr std::chrono::seconds residentsAreHeld{60};
// For how many minutes after a player has closed the result of a game their friends from that game are still brought to
// the same table.
constexpr std::chrono::minutes companionshipLasts{10};
// How long a game is remembered at least. The next one may last long, and at its end it counts with whom a player had
// played before.
constexpr std::chrono::hours gameIsRemembered{2};

}  // namespace

bool Companions::Result::Lasts() const { return !closedAt || Clock::now() <= *closedAt + companionshipLasts; }

const Companions::Result* Companions::LastOn(const std::string& player, const std::string& map) const {
  const auto result = results_.find(player);
  const bool isKnown = result != results_.end() && result->second.LeadsTo(map) && result->second.Lasts();
  return isKnown ? &result->second : nullptr;
}

void Companions::Call(const std::string& host, const std::string& friendId, bool isByLink) {
  if (hosts_.size() >= mostHosts) {
    hosts_.clear();
    guests_.clear();
    newGuests_.clear();
  }
  // Whoever plays on with the same host stays the guest that they were.
  const bool isSame = std::exchange(hosts_[friendId], host) == host;
  if (isByLink) {
    if (guests_.insert(friendId).second || !isSame) newGuests_.insert(friendId);
  } else if (!isSame) {
    guests_.erase(friendId);
    newGuests_.erase(friendId);
  }
}

std::string Companions::HostByLink(const std::string& player) const {
  return guests_.contains(player) ? HostOf(player) : std::string();
}

std::string Companions::HostOf(const std::string& player) const {
  const auto host = hosts_.find(player);
  return host == hosts_.end() ? std::string() : host->second;
}

bool Companions::HaveInvited(const std::string& one, const std::string& other) const {
  const std::string host = HostOf(one), otherHost = HostOf(other);
  return host == other || otherHost == one || (!host.empty() && host == otherHost);
}

std::vector<std::size_t> Companions::GroupsOf(const std::vector<Player>& players, const Relation& areFriends) const {
  // Puts everybody into a group of their own, and joins the groups of two people who belong together.
  std::vector<std::size_t> groups(players.size());
  std::iota(groups.begin(), groups.end(), std::size_t{0});
  for (std::size_t i = 0; i < players.size(); ++i) {
    for (std::size_t j = 0; j < i; ++j) {
      if (groups[i] == groups[j] || players[i].isResident || players[j].isResident) continue;
      const std::string &one = players[i].id, &other = players[j].id;
      if (!HaveInvited(one, other) && !areFriends(one, other)) continue;
      const std::size_t former = groups[i], joined = groups[j];
      std::ranges::replace(groups, former, joined);
    }
  }
  return groups;
}

int Companions::GamesBefore(const std::string& player, const std::string& resident) const {
  const std::vector<Resident> former = ResidentsOf(player);
  const auto known = std::ranges::find(former, resident, &Resident::id);
  return known == former.end() ? 0 : known->games;
}

std::string Companions::LongestOpponent(const std::vector<Player>& players) const {
  std::string longest;
  int most = -1;
  for (const Player& resident : players) {
    if (!resident.isResident) continue;
    int games = 0;
    bool isPartner = false;
    for (const Player& person : players) {
      if (person.isResident || person.hasWatched) continue;
      games = std::max(games, GamesBefore(person.id, resident.id));
      isPartner |= person.team == resident.team;
    }
    if (isPartner || games <= most) continue;
    longest = resident.id;
    most = games;
  }
  return longest;
}

void Companions::FinishGame(const std::vector<Player>& players, const std::string& map, bool opponentLeaves,
                            const Relation& areFriends, const Relation& hasBlocked) {
  const auto areApart = [&](const std::string& one, const std::string& other) {
    return hasBlocked(one, other) || hasBlocked(other, one);
  };
  const std::vector<std::size_t> groups = GroupsOf(players, areFriends);
  const std::string leaving = opponentLeaves ? LongestOpponent(players) : std::string();
  for (std::size_t i = 0; i < players.size(); ++i) {
    const Player& player = players[i];
    if (player.isResident) continue;
    Result result{.map = map, .hasWatched = player.hasWatched};
    for (std::size_t j = 0; j < players.size(); ++j) {
      const Player& other = players[j];
      if (j != i && groups[j] == groups[i] && !areApart(player.id, other.id)) result.people.insert(other.id);
      if (!other.isResident || player.hasWatched) continue;
      result.residents.push_back({.id = other.id,
                                  .games = GamesBefore(player.id, other.id) + 1,
                                  .wasPartner = other.team == player.team,
                                  .hasLeft = other.id == leaving});
    }
    std::ranges::stable_partition(result.residents, &Resident::wasPartner);
    results_[player.id] = std::move(result);
  }
  std::erase_if(results_, [](const auto& entry) { return Clock::now() > entry.second.endedAt + gameIsRemembered; });
}

void Companions::Separate(const std::string& player, const std::string& other) {
  for (const auto& [one, left] : {std::pair(player, other), std::pair(other, player)}) {
    if (HostOf(one) == left) hosts_.erase(one);
    if (const auto result = results_.find(one); result != results_.end()) result->second.people.erase(left);
  }
}

void Companions::BringAll(const std::string& player, const std::string& map) {
  const auto found = results_.find(player);
  if (found == results_.end() || found->second.map == map) return;
  // A game can name any text as its map, and all that is known of players is written again and again with their table.
  if (map.size() > limits::name || found->second.otherMaps.size() >= mostOtherMaps) return;
  for (const std::string& friendId : TogetherWith(player, found->second.map)) {
    Result& result = results_.at(friendId);
    result.otherMaps.insert(map);
    // Whoever already waits for the former game's next round is called, too.
    if (result.playsAgain) continue;
    result.arrivedAt.reset();
    result.calledAt = Clock::now();
  }
  found->second.otherMaps.insert(map);
}

void Companions::SetLooking(const std::string& player, bool isLooking) {
  const auto result = results_.find(player);
  if (result == results_.end()) return;
  // A player whose connection is lost is removed from the room some time later, which doesn't start the time anew.
  auto& closedAt = result->second.closedAt;
  closedAt = isLooking ? std::nullopt : std::optional(closedAt.value_or(Clock::now()));
}

void Companions::Arrive(const std::string& player) {
  const auto found = results_.find(player);
  if (found == results_.end()) return;
  Result& result = found->second;
  result.arrivedAt = result.arrivedAt.value_or(Clock::now());
  result.departedAt.reset();
  result.playsOnNow = Clock::now() <= result.closedAt.value_or(Clock::now()) + wayToNextTable;
}

void Companions::Depart(const std::string& player) {
  if (const auto result = results_.find(player); result != results_.end()) result->second.departedAt = Clock::now();
}

void Companions::BeginGame(const std::string& player) {
  if (const auto result = results_.find(player); result != results_.end()) result->second.playsAgain = true;
}

void Companions::EnterLobby(const std::string& player) {
  const auto result = results_.find(player);
  if (result != results_.end() && result->second.closedAt) result->second.isInLobby = true;
}

void Companions::NoteCall(const std::string& host) {
  const auto result = results_.find(host);
  if (result != results_.end() && result->second.arrivedAt) result->second.arrivedAt = Clock::now();
}

bool Companions::HasWatched(const std::string& player) const {
  const auto result = results_.find(player);
  return result != results_.end() && result->second.hasWatched;
}

bool Companions::NeedsCall(const std::string& player, const std::string& map) const {
  const auto result = results_.find(player);
  return result != results_.end() && (result->second.hasWatched || result->second.map != map);
}

void Companions::Await(const std::string& player) {
  if (const auto result = results_.find(player); result != results_.end()) result->second.calledAt = Clock::now();
}

void Companions::Decline(const std::string& player) {
  if (const auto result = results_.find(player); result != results_.end()) result->second.hasDeclined = true;
}

std::set<std::string> Companions::Of(const std::string& player, const std::string& map) const {
  const Result* const result = LastOn(player, map);
  return result ? result->people : std::set<std::string>();
}

bool Companions::AreTogether(const std::string& player, const std::string& other, const std::string& map) const {
  // Somebody who has played with others since then doesn't come from the same game.
  const Result *const result = LastOn(player, map), *const otherResult = LastOn(other, map);
  return result && otherResult && result->people.contains(other) && otherResult->people.contains(player);
}

std::set<std::string> Companions::TogetherWith(const std::string& player, const std::string& map) const {
  std::set<std::string> people = Of(player, map);
  std::erase_if(people, [&](const std::string& other) { return !AreTogether(player, other, map); });
  return people;
}

std::set<std::string> Companions::ComingTo(const std::string& player, const std::string& map) const {
  std::set<std::string> coming = TogetherWith(player, map);
  if (coming.empty()) return coming;
  const Clock::time_point now = Clock::now();
  const Clock::time_point since = results_.at(player).closedAt.value_or(now);
  std::erase_if(coming, [&](const std::string& friendId) {
    const Result& result = results_.at(friendId);
    const std::chrono::seconds way = result.isInLobby ? otherGameIsFound : wayToNextTable;
    // Whoever has watched doesn't see that the others play on before these call, and may not have wanted to play.
    const Clock::time_point until = result.hasWatched ? since + wayToNextTable
                                    : result.closedAt ? *result.closedAt + way
                                                      : since + resultIsRead;
    const bool mayAnswer = result.calledAt && now < *result.calledAt + callIsAnswered;
    return result.arrivedAt || result.hasDeclined || (now >= until && !mayAnswer);
  });
  return coming;
}

std::set<std::string> Companions::JustSeated(const std::string& player, const std::string& map) const {
  std::set<std::string> seated = TogetherWith(player, map);
  std::erase_if(seated, [this](const std::string& friendId) {
    const Result& result = results_.at(friendId);
    return !result.arrivedAt || result.playsAgain || result.hasDeclined ||
           Clock::now() >= *result.arrivedAt + callFollows ||
           (result.departedAt && Clock::now() >= *result.departedAt + wayToOtherTable);
  });
  return seated;
}

std::vector<Companions::Resident> Companions::ResidentsOf(const std::string& player) const {
  const auto result = results_.find(player);
  return result == results_.end() ? std::vector<Resident>() : result->second.residents;
}

std::vector<Companions::Resident> Companions::ComingAlong(const std::string& player, const std::string& map) const {
  const Result* const result = LastOn(player, map);
  if (!result || !result->playsOnNow) return {};
  std::vector<Resident> coming = result->residents;
  std::erase_if(coming, &Resident::hasLeft);
  return coming;
}

bool Companions::IsHeld(const std::string& resident) const {
  return std::ranges::any_of(results_, [&](const auto& entry) {
    const Result& result = entry.second;
    if (Clock::now() >= result.closedAt.value_or(result.endedAt) + residentsAreHeld) return false;
    const auto mate = std::ranges::find(result.residents, resident, &Resident::id);
    return mate != result.residents.end() && !mate->hasLeft;
  });
}

}  // namespace veloria::server
