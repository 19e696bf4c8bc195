#pragma once

#include "challenges/ChallengeLotteryPlayerHelper.h"
#include "lists/PooledList.h"
#include "settings/Challenge.h"

namespace veloria {

class Translation;

class ChallengeLotteryPlayersController
    : public PooledList<ChallengeParticipant, ChallengeLotteryPlayerHelper, &ChallengeParticipant::ClientID> {
 public:
  bool isDrawn = false;  // whether the list shows the winners, and not all participants

 protected:
  void Show(ChallengeLotteryPlayerHelper& row, const ChallengeParticipant& participant) override;
};

// The raffle at the end of a challenge: the cups, who takes part, and after the draw who has won.
class ChallengeLotteryUIHelper : public Component {
 public:
  static inline Ref<ChallengeLotteryUIHelper> instance;

  Ref<Translation> title;
  Ref<Translation> info;
  Ref<Translation> gift;                // tells what the winners of the raffle get
  std::vector<Ref<Object>> cupRewards;  // the raffled cups, beginning with that of the highest step
  Ref<Translation> participantsCountText;
  Ref<Translation> lotteryParticipantsCountText;
  Ref<Object> totalParticipantsCountObj;
  Ref<Object> sparks;  // sparks around the cups, shown until the winners are drawn
  Ref<Object> party;
  Ref<Object> requestToAdminButtonObj;
  Ref<ChallengeLotteryPlayerHelper> playerInfo;
  Ref<ChallengeLotteryPlayersController> challengeLotteryPlayersController;

  static void Open();
  // Asks for the active challenge's raffle, and shows it when the answer has come.
  void Init();
  void OnListEnded();
  void OnClickRequestToAdminButton();
  static void Describe(Type& type);

 private:
  void Show(const ChallengeWinners& raffle);
  void ShowCups();
  void AddPage(const ChallengeWinners& raffle);

  Challenge challenge_;  // a copy of the challenge, since the services may end it before the page is closed
  bool isInWinnersList_ = false;
  bool isParticipantsRequestRunning_ = false;
  bool isParticipantsDataEnded_ = false;
  int participantsPageNumber_ = 1;
  int winnersPageNumber_ = 1;
};

}  // namespace veloria
