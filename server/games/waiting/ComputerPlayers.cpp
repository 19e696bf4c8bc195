#include "server/games/waiting/ComputerPlayers.h"

namespace veloria::server {

using models::RoomOnlinePlayer;

void ComputerPlayers::Take() {
  constexpr std::size_t mostSeats = 6;
  auto& brought = table_.meta.generatedBots;
  brought.resize(std::clamp<std::size_t>(brought.size(), mostSeats, 20));
  for (RoomOnlinePlayer& player : brought) player.gameHistory.reset();
  RequireShort(table_.meta);
  // Copies the list of computer players instead of moving it: a client may have sent a very long list, and a moved one
  // would keep the memory of all its deleted entries.
  players_ = std::as_const(brought);
  brought = {};
  std::set<std::string> ids;
  for (RoomOnlinePlayer& player : players_) {
    const auto order = static_cast<std::uint8_t>(models::firstComputerOrder + ids.size());
    // Gives every computer player an id that begins with "bot_", so that nobody can pass a person off as a computer
    // player.
    for (int number = order; !player.playerId.starts_with("bot_") || ids.contains(player.playerId); ++number) {
      player.playerId = "bot_" + std::to_string(number);
    }
    if (player.name.empty()) player.name = "Guest" + std::to_string(table_.random.Range(1000, 9999));
    player.firstJoinOrder = order;
    player.playerType = models::OnlinePlayerType::Bot;
    player.playerState = models::OnlinePlayerState::Synced;
    ids.insert(player.playerId);
  }
}

std::optional<RoomOnlinePlayer> ComputerPlayers::Next() const {
  const auto isHere = [&](const RoomOnlinePlayer& player) { return Find(table_.players, player.playerId) != nullptr; };
  // Computer players whom the table's creator has sent away, and those who wear the face of somebody at the table, come
  // only when there are no others left.
  const auto isWelcome = [&](const RoomOnlinePlayer& player) {
    const auto& removed = table_.meta.kickedPlayerInWaiting;
    return !isHere(player) && std::ranges::find(removed, player.playerId) == removed.end() &&
           !FindBy(table_.players, &RoomOnlinePlayer::avatar, player.avatar);
  };
  auto next = std::ranges::find_if(players_, isWelcome);
  if (next == players_.end()) next = std::ranges::find_if_not(players_, isHere);
  return next == players_.end() ? std::nullopt : std::optional(*next);
}

}  // namespace veloria::server
