/*
 * Fills one entry of the raffle with a participant's name, picture, borders, badges and cups. The
 * local player's cups come from `ChallengeRewardsWithChance` and show a number, while those of
 * others come from `ChallengeRewardsId` and show none. `Init` replaces the cups of an earlier
 * call, so it can run again on the same object.
 */
#include "challenges/ChallengeLotteryPlayerHelper.h"

#include "cosmetics/AvatarUtil.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "rewards/HonorChamberManager.h"
#include "rewards/HonorCupHelper.h"
#include "seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeLotteryPlayerHelper)

namespace {

void AddCup(Object& parent, int id, const std::string& chances) {
  Object& cup = Instantiate("main/raffle-cup", &parent);
  cup.Get<HonorCupHelper>().Init(HonorChamberManager::CupOf(id));
  // Set even when empty, so that no text from the prefab remains.
  cup.Get("chances").Get<Text>().text = chances;
}

}  // namespace

void ChallengeLotteryPlayerHelper::Describe(Type& type) {
  VELORIA_FIELDS(ChallengeLotteryPlayerHelper, basePlayer, playerNameTxt, cupPanelTxt, honorCupsParent);
}

void ChallengeLotteryPlayerHelper::Init(const ChallengeParticipant& participant, bool isLocalPlayer) {
  // The hint takes the place of the cups as long as the local player has none.
  cupPanelTxt->SetActive(isLocalPlayer && participant.ChallengeRewardsWithChance.empty());
  playerNameTxt->text = participant.Name.empty() ? participant.ClientID : participant.Name;

  BasePlayer& seat = *basePlayer;
  seat.playerId = participant.ClientID;
  seat.avatarImage->picture = AvatarUtil::GetAvatarSpriteById(participant.AvatarId);
  seat.border->picture = BorderUtil::GetNormalBorderSpriteWithLevelIndex(participant.LevelBorder);
  const bool isKnown = participant.BorderId < static_cast<int>(seat.legendaryBorders.size());
  // With 5 borders, id 7 becomes 0 and id -1 stays -1, but only the negative id makes the second
  // argument false.
  seat.SetLegendaryBorder(isKnown ? participant.BorderId : 0, participant.BorderId >= 0, false);
  seat.SetVerifyImage(participant.VerificationType);
  seat.SetVip(participant.HaveVipPlus, participant.HaveVip);

  honorCupsParent->DestroyChildren();
  if (isLocalPlayer) {
    for (const auto& [cup, chances] : participant.ChallengeRewardsWithChance) {
      // 3 chances read "x3".
      AddCup(*honorCupsParent, cup, "x" + std::to_string(chances));
    }
  } else {
    for (const int cup : participant.ChallengeRewardsId) AddCup(*honorCupsParent, cup, "");
  }
}

}  // namespace veloria
