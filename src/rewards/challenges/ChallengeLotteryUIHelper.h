#pragma once

#include "rewards/challenges/ChallengeLotteryPlayerHelper.h"
#include "services/settings/Challenge.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Translation;

class ChallengeLotteryPlayersController
    : public PooledList<ChallengeParticipant, ChallengeLotteryPlayerHelper, &ChallengeParticipant::ClientID> {
 public:
  bool isDrawn = false;  // whether the list shows the winners of the raffle instead of all participants

 protected:
  void Show(ChallengeLotteryPlayerHelper& row, const ChallengeParticipant& participant) override;
};

// The page for the raffle at the end of a challenge. It shows the trophies, who takes part, and after the draw who has
// won.
class ChallengeLotteryUIHelper : public Component {
 public:
  static inline Ref<ChallengeLotteryUIHelper> instance;

  Ref<Translation> title;
  Ref<Translation> info;
  Ref<Translation> gift;  // tells what the winners of the raffle get
  // The trophies in the raffle, beginning with that of the last step of the challenge.
  std::vector<Ref<Object>> cupRewards;
  Ref<Translation> participantsCountText;
  Ref<Translation> lotteryParticipantsCountText;
  Ref<Object> totalParticipantsCountObj;
  Ref<Object> sparks;  // sparks around the trophies on the raffle page; hidden while the page lists the winners
  Ref<Object> party;
  Ref<Object> requestToAdminButtonObj;
  Ref<ChallengeLotteryPlayerHelper> playerInfo;
  Ref<ChallengeLotteryPlayersController> challengeLotteryPlayersController;

  static void Open();
  // Asks the server for the raffle of the present challenge, and shows it when the answer has come.
  void Init();
  void OnListEnded();
  void OnClickRequestToAdminButton();
  static void Describe(Type& type);

 private:
  void Show(const ChallengeWinners& raffle);
  void ShowCups();
  void AddPage(const ChallengeWinners& raffle);

  // A copy of the challenge whose raffle is shown, since the original may be deleted while this page is open.
  Challenge challenge_;
  bool isInWinnersList_ = false;
  bool isParticipantsRequestRunning_ = false;
  bool isParticipantsDataEnded_ = false;
  int participantsPageNumber_ = 1;
  int winnersPageNumber_ = 1;
};

}  // namespace veloria
