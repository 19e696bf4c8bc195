#pragma once

#include "challenges/ChallengeWinners.h"
#include "engine/Component.h"

namespace veloria {

class BasePlayer;
class Text;

// One participant or winner of the raffle, or the player themselves with their chances.
class ChallengeLotteryPlayerHelper : public Component {
 public:
  enum class Role { Own, Participant, Winner };

  Ref<BasePlayer> basePlayer;
  Ref<Text> playerNameTxt;
  Ref<Object> cupPanelTxt;  // tells the player how to win chances
  Ref<Object> honorCupsParent;
  Ref<Object> ownPrize;  // shown when the player is among the winners

  void Init(const ChallengeParticipant& participant, Role role);
  static void Describe(Type& type);
};

}  // namespace veloria
