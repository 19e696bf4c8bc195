#pragma once

#include "challenges/ChallengeWinners.h"
#include "engine/Component.h"

namespace veloria {

class BasePlayer;
class Text;

// One participant or winner of the raffle, or the player himself with his chances.
class ChallengeLotteryPlayerHelper : public Component {
 public:
  enum class Role { Own, Participant, Winner };

  Ref<BasePlayer> basePlayer;
  Ref<Text> playerNameTxt;
  Ref<Object> cupPanelTxt;  // tells the player how chances are won
  Ref<Object> honorCupsParent;
  Ref<Object> ownPrize;  // the player finds himself among the winners

  void Init(const ChallengeParticipant& participant, Role role);
  static void Describe(Type& type);
};

}  // namespace veloria
