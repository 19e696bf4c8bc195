#pragma once

#include "engine/Component.h"
#include "rewards/challenges/ChallengeWinners.h"

namespace veloria {

class BasePlayer;
class Text;

// A row in the list of players who take part in a challenge's raffle or have won it. The player's own row also shows
// their chances.
class ChallengeLotteryPlayerHelper : public Component {
 public:
  enum class Role { Own, Participant, Winner };

  Ref<BasePlayer> basePlayer;
  Ref<Text> playerNameTxt;
  Ref<Object> cupPanelTxt;  // a text that explains how to get chances in the raffle
  Ref<Object> honorCupsParent;
  Ref<Object> ownPrize;  // the player's own prize, shown if they have won in the raffle

  void Init(const ChallengeParticipant& participant, Role role);
  static void Describe(Type& type);
};

}  // namespace veloria
