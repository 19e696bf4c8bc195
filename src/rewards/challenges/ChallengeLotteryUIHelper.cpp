/*
 * Runs the page of a challenge's raffle, from the first request to the last page of its list. Open
 * finds the page and calls Init, which resets the paging state and asks for the first data; Show
 * fills the page from the reply. When the list reaches its end, OnListEnded asks for the next
 * page, and AddPage appends it. isInWinnersList_, set in Show, decides whether the list holds
 * winners or participants. Replies come later, so the callbacks go through the static instance and
 * check it first.
 */
#include "rewards/challenges/ChallengeLotteryUIHelper.h"

#include "base/Log.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "rewards/HonorChamberManager.h"
#include "rewards/HonorCupHelper.h"
#include "rewards/challenges/ChallengeManager.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/account/SocialLinks.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeLotteryPlayersController)
VELORIA_COMPONENT(ChallengeLotteryUIHelper)

namespace {

void GetWinners(const std::string& challenge, int winnersPage, int participantsPage, const Post::Callback& onComplete,
                const Post::Callback& onError) {
  Social::DoChallengeProgressAction(ChallengeProgressAction::GetWinners, challenge, 0, 0, winnersPage, participantsPage,
                                    onComplete, onError);
}

}  // namespace

void ChallengeLotteryUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(ChallengeLotteryUIHelper, title, info, gift, cupRewards, participantsCountText,
                 lotteryParticipantsCountText, totalParticipantsCountObj, sparks, party, requestToAdminButtonObj,
                 playerInfo, challengeLotteryPlayersController);
  VELORIA_OPERATIONS(ChallengeLotteryUIHelper, OnListEnded, OnClickRequestToAdminButton);
}

void ChallengeLotteryPlayersController::Show(ChallengeLotteryPlayerHelper& row,
                                             const ChallengeParticipant& participant) {
  using Role = ChallengeLotteryPlayerHelper::Role;
  row.Init(participant, isDrawn ? Role::Winner : Role::Participant);
}

void ChallengeLotteryUIHelper::Open() {
  // Init takes the value of activeChallenge without asking again, so this check must come first.
  if (!ChallengeManager::instance->activeChallenge) return;
  instance = Panels::Page<ChallengeLotteryUIHelper>("main/raffle");
  instance->Init();
}

void ChallengeLotteryUIHelper::Init() {
  challenge_ = ChallengeManager::instance->activeChallenge.value();
  isInWinnersList_ = isParticipantsRequestRunning_ = isParticipantsDataEnded_ = false;
  // Init itself asks for page 0 of both lists, so the following pages start at 1.
  participantsPageNumber_ = winnersPageNumber_ = 1;
  const auto show = [](const Post::Respond& reply) {
    log::Guard("The raffle", [&] {
      // The reply is read before Show begins, so one that can't be read leaves the page unopened.
      if (instance) instance->Show(ChallengeWinners::Read(reply.data));
    });
  };
  const auto fail = [](const Post::Respond& error) {
    TellOfBadLink();
    log::Warning("DoChallengeProgressAction Err : " + error.data);
  };
  GetWinners(challenge_.uid, 0, 0, WhileLoading(show), WhileLoading(fail));
}

void ChallengeLotteryUIHelper::Show(const ChallengeWinners& raffle) {
  UIManager::instance->ShowOver(GetObject());
  const Words name = Words::Split(challenge_.name);
  title->Set({.fa = "قرعه‌کشی " + name.fa, .en = name.en + " raffle"});
  ShowCups();
  const auto count = [](const Ref<Translation>& label, const Words& what, int number) {
    label->Set({.fa = what.fa + std::to_string(number), .en = what.en + std::to_string(number)});
  };
  count(participantsCountText,
        {.fa = "تعداد شرکت‌کنندگان در چالش: ", .en = "Challenge participants: "},
        raffle.TotalParticipants);
  count(lotteryParticipantsCountText,
        {.fa = "تعداد شرکت‌کنندگان در قرعه‌کشی: ", .en = "Raffle participants: "},
        raffle.TotalLotteryParticipants);

  playerInfo->GetObject().SetActive(raffle.CurrentPlayer.has_value());
  if (raffle.CurrentPlayer) playerInfo->Init(*raffle.CurrentPlayer, ChallengeLotteryPlayerHelper::Role::Own);

  // Winners in the first reply mean that the raffle has been drawn. AddPage relies on this flag to
  // pick the same list for later pages.
  isInWinnersList_ = !raffle.Winners.empty();
  totalParticipantsCountObj->SetActive(!isInWinnersList_);
  sparks->SetActive(!isInWinnersList_);
  party->SetActive(isInWinnersList_);
  const std::string me = OwnId();
  const bool hasWon = std::ranges::find(raffle.Winners, me, &ChallengeParticipant::ClientID) != raffle.Winners.end();
  requestToAdminButtonObj->SetActive(hasWon && !GameSettings::AdminTelegramUrl().empty());
  if (isInWinnersList_) {
    info->Set({.fa = "برندگان قرعه‌کشی", .en = "Winners of the raffle"});
  } else {
    info->Set({.fa = "در انتظار قرعه‌کشی", .en = "Waiting for the raffle"});
  }
  // Set before LoadData, because the controller's Show reads isDrawn to choose the role of the
  // rows it fills.
  challengeLotteryPlayersController->isDrawn = isInWinnersList_;
  challengeLotteryPlayersController->LoadData(isInWinnersList_ ? raffle.Winners : raffle.Participants);
}

// Shows the trophies that are raffled among the players who have completed the last steps of the challenge.
void ChallengeLotteryUIHelper::ShowCups() {
  const std::vector<Challenge::Step>& steps = challenge_.steps;
  const ChallengeMetaData data = ChallengeManager::MetaData();
  std::size_t shown = 0;
  int tickets = 0;
  // Goes from the last step down and stops when the cups are used up. With ten steps, raffles at
  // steps 8 to 10 and three cups, the first cup shows step 10 and the third shows step 8. The
  // counter is an int, since the loop can end by going below zero.
  for (int step = static_cast<int>(steps.size()) - 1; step >= 0 && shown < cupRewards.size(); --step) {
    const auto& rewards = steps[static_cast<std::size_t>(step)].rewards;
    if (!data.IsRaffle(step) || !rewards || rewards->empty()) continue;
    Object& cup = *cupRewards[shown];
    // The count of the step's first reward is the cup's id here, not a quantity; atoi turns a
    // missing or unreadable one into 0.
    const int id = std::atoi(rewards->front().item_count.value_or("").c_str());
    cup.Get<HonorCupHelper>().Init(HonorChamberManager::CupOf(id));
    const std::string number = std::to_string(step + 1);
    cup.Get("stage").Get<Translation>().Set({.fa = "مرحلهٔ " + number, .en = "Step " + number});
    ++shown;
    // Overwritten for each cup, so the lowest step shown decides the number. If no cup is shown,
    // tickets stays 0, and like the fallback of -1 this hides the gift text below.
    tickets = steps[static_cast<std::size_t>(step)].Number("step_raffle_tickets", -1);
  }
  for (std::size_t i = 0; i < cupRewards.size(); ++i) cupRewards[i]->SetActive(i < shown);
  // Makes the podium narrower if it holds only two trophies, so that they stand in its middle.
  constexpr float widthOfTwo = 436, widthOfThree = 644;
  Object& podium = *cupRewards.front()->Parent();
  podium.SetSize({shown == 2 ? widthOfTwo : widthOfThree, podium.Size().y});

  const std::string count = std::to_string(tickets);
  gift->GetObject().Parent()->SetActive(tickets > 0);
  gift->Set({.fa = "برندهٔ هر جام افتخار " + count + " بلیت هم در نامه‌هایش می‌گیرد",
             .en = "Each honour cup also brings " + count + " tickets, by letter"});
}

void ChallengeLotteryUIHelper::OnListEnded() {
  // One request at a time: a second one sent before the reply would carry the same page number and
  // add the same page twice.
  if (isParticipantsRequestRunning_ || isParticipantsDataEnded_) return;
  isParticipantsRequestRunning_ = true;
  const auto end = [] {
    if (instance) instance->isParticipantsRequestRunning_ = false;
  };
  GetWinners(
      challenge_.uid, winnersPageNumber_, participantsPageNumber_,
      [end](const Post::Respond& reply) {
        log::Guard("The raffle's next page", [&] {
          if (instance) instance->AddPage(ChallengeWinners::Read(reply.data));
        });
        // Stands outside the Guard, so that an unreadable reply also clears the flag; otherwise
        // OnListEnded would return early from then on.
        end();
      },
      [end](const Post::Respond&) { end(); });
}

void ChallengeLotteryUIHelper::AddPage(const ChallengeWinners& raffle) {
  const std::vector<ChallengeParticipant>& page = isInWinnersList_ ? raffle.Winners : raffle.Participants;
  if (page.empty()) {
    isParticipantsDataEnded_ = true;
    return log::Info(isInWinnersList_ ? "Winners is Empty" : "Participants is Empty");
  }
  // Only the list on show advances, and only after a page with entries has arrived, so a failed
  // request is repeated with the same number.
  ++(isInWinnersList_ ? winnersPageNumber_ : participantsPageNumber_);
  challengeLotteryPlayersController->AddData(page);
}

void ChallengeLotteryUIHelper::OnClickRequestToAdminButton() {
  PlaySound(AudioManager::instance->buttonClickDown);
  SocialLinks::OpenContactUs();
}

}  // namespace veloria
