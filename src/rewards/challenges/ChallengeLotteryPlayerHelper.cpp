/*
 * Fills a raffle row with a participant's name, avatar, borders, badges and trophies. The caller
 * passes a role to Init, and the role decides which extra texts may appear, which list of cups is
 * read and how big the cups should be. ShowCups then rebuilds the trophies and shrinks them if the
 * row is too narrow.
 */
#include "rewards/challenges/ChallengeLotteryPlayerHelper.h"

#include <ranges>

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Layout.h"
#include "player/OwnId.h"
#include "player/cosmetics/AvatarUtil.h"
#include "rewards/HonorChamberManager.h"
#include "rewards/HonorCupHelper.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeLotteryPlayerHelper)

namespace {

struct ShownCup {
  int id;
  std::string chances;
};

// Shows a player's trophies beside their name, the highest one at the left. If there are many, they are drawn smaller.
void ShowCups(Object& row, const std::vector<ShownCup>& cups, float wished) {
  constexpr float room = 336;
  row.DestroyChildren();
  const auto count = static_cast<float>(cups.size());
  // The cups and the gaps between them must fit into room. With a gap of 6, six cups get (336 + 6)
  // / 6 - 6 = 51, and six cups of 51 with five gaps of 6 fill 336. Without cups the division gives
  // infinity, so size equals wished and goes unused.
  const float size = std::min(wished, (room + row.Get<Row>().gap) / count - row.Get<Row>().gap);
  for (const auto& [id, chances] : cups | std::views::reverse) {
    Object& cup = Instantiate("main/raffle-cup", &row);
    cup.SetSize({size, size});
    cup.Get<HonorCupHelper>().Init(HonorChamberManager::CupOf(id));
    cup.Get("chances").Get<Text>().text = chances;
  }
}

}  // namespace

void ChallengeLotteryPlayerHelper::Describe(Type& type) {
  VELORIA_FIELDS(ChallengeLotteryPlayerHelper, basePlayer, playerNameTxt, cupPanelTxt, honorCupsParent, ownPrize);
}

void ChallengeLotteryPlayerHelper::Init(const ChallengeParticipant& participant, Role role) {
  ownPrize->SetActive(role == Role::Winner && participant.ClientID == OwnId());
  cupPanelTxt->SetActive(role == Role::Own && participant.ChallengeRewardsWithChance.empty());
  playerNameTxt->text = participant.Name.empty() ? participant.ClientID : participant.Name;

  BasePlayer& seat = *basePlayer;
  seat.playerId = participant.ClientID;
  seat.avatarImage->picture = AvatarUtil::GetAvatarSpriteById(participant.AvatarId);
  seat.border->picture = BorderUtil::GetNormalBorderSpriteWithLevelIndex(participant.LevelBorder);
  const bool isKnown = participant.BorderId < static_cast<int>(seat.legendaryBorders.size());
  // An id past the end of legendaryBorders is replaced by 0, with the second argument still true;
  // a negative id is passed on with false.
  seat.SetLegendaryBorder(isKnown ? participant.BorderId : 0, participant.BorderId >= 0, false);
  seat.SetVerifyImage(participant.VerificationType);
  seat.SetVip(participant.HaveVipPlus, participant.HaveVip);

  std::vector<ShownCup> cups;
  if (role == Role::Own) {
    for (const auto& [cup, chances] : participant.ChallengeRewardsWithChance) {
      cups.push_back({cup, "x" + std::to_string(chances)});
    }
  } else {
    // Chances are shown in the player's own row alone, so the text here is empty.
    for (const int cup : participant.ChallengeRewardsId) cups.push_back({cup, ""});
  }
  ShowCups(*honorCupsParent, cups, role == Role::Own ? 66 : role == Role::Winner ? 88 : 62);
}

}  // namespace veloria
