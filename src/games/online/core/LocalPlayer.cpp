/*
 * Builds the local player's record for online rooms in two stages. Read gathers the traits from
 * the other parts of the game, and GetCurrentOnlinePlayer joins them with the id and the
 * preferences, which it reads at the moment of the call.
 */
#include "games/online/core/LocalPlayer.h"

#include "engine/platform/Preferences.h"
#include "player/LastGames.h"
#include "player/OwnId.h"
#include "player/clans/Clans.h"
#include "player/economy/Balances.h"
#include "player/economy/Levels.h"
#include "player/economy/VerificationManager.h"
#include "player/tournament/TournamentBoosterManager.h"
#include "services/settings/GameSettings.h"

namespace veloria {

PlayerTraits PlayerTraits::Read() {
  // These initializers must keep the order in which PlayerTraits declares its fields, or the code
  // doesn't compile.
  return {.level = Balances::Level(),
          .border = WornBorder(),
          .clanId = Clans::HasClan() ? models::Text(Clans::Own().clanId) : models::Text(nullptr),
          .verificationType = VerificationManager::GetVerificationType(),
          .gameHistory = LastGames::GameHistory(),
          .pitchLevel = GameSettings::PitchLevel(),
          .isSaveGameEnabled = GameSettings::IsGameServerSaveEnabled() || GameSettings::IsClientServerSaveEnabled(),
          .tournamentBoosterMultiplier = TournamentBoosterManager::GetBoosterMultiplier()};
}

models::RoomOnlinePlayer GetCurrentOnlinePlayer(const PlayerTraits& traits, int joinOrder) {
  constexpr int firstAvatar = 43;
  models::RoomOnlinePlayer player;
  player.playerId = OwnId();
  player.name = Preferences::GetString("name");
  player.clanId = traits.clanId;
  player.border = traits.border;
  player.avatar = Preferences::GetInt("avatarselected", firstAvatar);
  player.level = traits.level;
  player.pitchLevel = traits.pitchLevel;
  player.diceId = Preferences::GetInt("selecteddiceid");
  // The field holds one byte, so the order must lie between 0 and 255; 256 would become 0.
  player.firstJoinOrder = static_cast<std::uint8_t>(joinOrder);
  // Role and state are fixed here whatever the traits contain, so a caller that needs others must
  // change the returned record.
  player.playerType = models::OnlinePlayerType::Player;
  player.playerState = models::OnlinePlayerState::Synced;
  player.verificationType = traits.verificationType;
  player.gameHistory = traits.gameHistory;
  player.isSaveGameEnabled = traits.isSaveGameEnabled;
  player.tournamentBoosterMultiplier = traits.tournamentBoosterMultiplier;
  return player;
}

}  // namespace veloria
