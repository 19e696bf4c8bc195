#pragma once

#include <functional>
#include <optional>

#include "models/room/RoomMetaData.h"
#include "server/rooms/RoomServices.h"

namespace veloria::server {

// Decides who are partners in a game of two against two.
//
// Whoever was invited by somebody at this table, or else before an earlier game, plays with them; otherwise two friends
// play together at a table that everybody can join. Of several such pairs, the one who came first counts, and pairs
// with a resident count last. Where three people play who are all friends, or all strangers, they take turns as the
// partner of the fourth player, unless somebody was invited to this table.
class Partners {
 public:
  using Relation = Companions::Relation;

  // `hasInvited` tells whether one player has invited another to this table, and `isOpen` whether everybody can join
  // it.
  Partners(const RoomServices& services, Relation hasInvited, bool isOpen)
      : services_(services), hasInvited_(std::move(hasInvited)), isOpen_(isOpen) {}

  // `seats` has the players in the order in which they came, and `wanted` are the teams that the game of the table's
  // creator has asked for, which may be nonsense.
  models::PlayerPositionType Choose(const models::List<models::RoomOnlinePlayer>& seats,
                                    models::PlayerPositionType wanted) const;

 private:
  // How far two players are from each other; residents are further away than all people.
  int Distance(const models::RoomOnlinePlayer& host, const models::RoomOnlinePlayer& guest) const;
  models::PlayerPositionType BringNearestTogether(const models::List<models::RoomOnlinePlayer>& seats) const;
  // Where exactly three people play, finds the seat of the fourth player.
  static std::optional<std::size_t> FindFourth(const models::List<models::RoomOnlinePlayer>& seats);
  // Whether the three people take turns as the partner of the fourth player: nobody was invited to this table, and no
  // two of them are friends while the third one is a stranger.
  bool AreEqual(const models::List<models::RoomOnlinePlayer>& seats) const;
  // Finds the seat of the person whose turn it is.
  std::size_t NextPartner(const models::List<models::RoomOnlinePlayer>& seats) const;

  const RoomServices& services_;
  const Relation hasInvited_;
  const bool isOpen_;
};

}  // namespace veloria::server
