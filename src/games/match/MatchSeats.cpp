#include "games/match/MatchSeats.h"

#include <numeric>

#include "engine/platform/Assets.h"
#include "games/match/GameRoom.h"
#include "games/match/MatchProfile.h"

namespace veloria::matches {

namespace {

// Makes a computer player with a name and a face, which are the same for all people in the room.
MatchSeats::Person MakeComputer(const std::string& roomId, std::size_t index) {
  static const std::vector<Json> known = ReadAsset("settings/AiPlayers.json").Entries();
  const auto first = std::accumulate(roomId.begin(), roomId.end(), std::size_t{0});
  const Json& profile = known.at((first + index) % known.size());
  MatchSeats::Person person;
  person.player.playerId = "db" + std::to_string(index);
  person.player.name = profile["en"].As<std::string>();
  person.player.avatar = profile["avatar"].As<int>();
  person.player.border = static_cast<int>(first % 30);
  // The level that computer players have at all tables, so that they don't look like newcomers.
  person.player.level = 100;
  person.player.playerType = models::OnlinePlayerType::Bot;
  person.player.playerState = models::OnlinePlayerState::Synced;
  return person;
}

// Decides who gets which seat. For each seat, the result holds the position of its player in the order in which the
// players have joined.
std::vector<std::size_t> SeatOrder(std::size_t places, bool isShedding, bool areTeamed) {
  if (places == 2) return {0, 1};
  if (isShedding) return {0, 3, 1, 2};
  return areTeamed ? std::vector<std::size_t>{0, 2, 1, 3} : std::vector<std::size_t>{0, 1, 2, 3};
}

}  // namespace

void MatchSeats::Open(const OnlineGameModeInfo& map) {
  people_.clear();
  places_ = map.mapType == MapType::Duel || map.playersCount == 2 ? 2 : 4;
  isShedding_ = IsShedding(map.mapType);
}

void MatchSeats::Fill(GameRoom& room, const std::string& ownToken, std::size_t computers) {
  people_.clear();
  const RoomMember* const me = room.Find(ownToken);
  const std::string ownId = me ? ReadProfile(me->property).playerId : "";
  for (const RoomMember& member : room.members) {
    if (AreTaken()) break;
    Person& person = people_.emplace_back(Person{.token = member.loginToken, .player = ReadProfile(member.property)});
    // Players send their own ids, so somebody could send none, or that of another player at the table. Such an id is
    // replaced by the name that the server has given to the player.
    const auto isTaken = [&](const Person& other) { return other.player.playerId == person.player.playerId; };
    const std::string& id = person.player.playerId;
    if (&member != me && (id.empty() || id == ownId || std::ranges::count_if(people_, isTaken) > 1)) {
      person.player.playerId = member.loginToken;
    }
  }
  for (std::size_t i = 0; i < computers && !AreTaken(); ++i) people_.push_back(MakeComputer(room.roomId, i));
  for (std::size_t i = 0; i < people_.size(); ++i) people_[i].player.firstJoinOrder = static_cast<std::uint8_t>(i + 1);
}

void MatchSeats::Arrange(bool areTeamed) {
  std::vector<Person> seated;
  for (const std::size_t place : SeatOrder(places_, isShedding_, areTeamed)) seated.push_back(people_[place]);
  people_ = std::move(seated);
}

int MatchSeats::SeatOf(const std::string& token) const {
  const auto found = std::ranges::find(people_, token, &Person::token);
  return token.empty() || found == people_.end() ? -1 : static_cast<int>(found - people_.begin());
}

int MatchSeats::SeatOfPlayer(const std::string& playerId) const {
  const auto found = std::ranges::find(people_, playerId, [](const Person& person) { return person.player.playerId; });
  return found == people_.end() ? -1 : static_cast<int>(found - people_.begin());
}

}  // namespace veloria::matches
