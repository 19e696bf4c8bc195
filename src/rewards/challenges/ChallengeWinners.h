#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "services/backend/SocialTypes.h"

namespace veloria {

// A player who takes part in a challenge.
struct ChallengeParticipant {
  models::VerificationType VerificationType = models::VerificationType::None;
  bool HaveVipPlus = false;
  bool HaveVip = false;
  int AvatarId = 0;
  int LevelBorder = 0;
  int BorderId = -1;  // the number of the special frame around the player's profile picture; -1 for none
  std::vector<int> ChallengeRewardsId;
  // The trophies that this player can win in the raffle, each with the number of their chances. Only filled in for the
  // player who uses this device.
  std::vector<std::pair<int, int>> ChallengeRewardsWithChance;
  std::string ClientID;
  std::string Name;
};

// The participants and the winners of a challenge's raffle.
struct ChallengeWinners {
  std::vector<ChallengeParticipant> Participants;
  std::vector<ChallengeParticipant> Winners;
  std::optional<ChallengeParticipant> CurrentPlayer;
  int TotalLotteryParticipants = 0;
  int TotalParticipants = 0;

  // Reads the participants and winners from the server's answer. Throws Error if the answer can't be read.
  static ChallengeWinners Read(std::string_view text);
};

}  // namespace veloria
