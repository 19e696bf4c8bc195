#pragma once

#include "challenges/ChallengeWinners.h"
#include "engine/Component.h"

namespace veloria {

class BasePlayer;
class Text;

// One participant of the raffle, or the player himself with his chances.
class ChallengeLotteryPlayerHelper : public Component {
 public:
  Ref<BasePlayer> basePlayer;
  Ref<Text> playerNameTxt;
  Ref<Object> cupPanelTxt;  // tells the player how chances are won
  Ref<Object> honorCupsParent;

  void Init(const ChallengeParticipant& participant, bool isLocalPlayer);
  void SetData(const ChallengeParticipant& participant) { Init(participant, false); }
  static void Describe(Type& type);
};

}  // namespace veloria
