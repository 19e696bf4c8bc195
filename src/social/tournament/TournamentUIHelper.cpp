/*
 * Runs the tournament's part of the main menu. Awake subscribes to the events: a paid online game
 * goes to CountGame, which passes its score to TournamentManager, and the counted event gathers
 * the points that TellPoints reports. Follow renews the sign and the prize pictures, which
 * ChangeTournamentCupSprite then shows in turn. A tap on the button fetches the board first, and
 * Show then chooses a page, a window or a message by the tournament's state.
 */
#include "social/tournament/TournamentUIHelper.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/WebAddress.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/animation/DecorationPace.h"
#include "engine/draw/Image.h"
#include "engine/platform/Application.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "games/maps/GameEnds.h"
#include "player/tournament/TournamentManager.h"
#include "rewards/KeptRewards.h"
#include "rewards/RewardLook.h"
#include "social/tournament/TournamentPage.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/menu/MenuCounters.h"
#include "ui/menu/MenuSigns.h"
#include "ui/pictures/RemoteImage.h"
#include "ui/popups/Tell.h"
#include "ui/widgets/UpperEdge.h"

namespace veloria {

VELORIA_COMPONENT(TournamentInfoPanel)
VELORIA_COMPONENT(TournamentUIHelper)

namespace {

using Manager = TournamentManager;

constexpr const char* sign = "tournament";

// A game that isn't won still counts, at inGameLosePercent instead of the map's own percentage. A
// map with a percentage of 0 or less takes no part, so a loss there counts nothing either.
void CountGame(const OnlineGameModeInfo& map, const models::GameResultData& result) {
  if (!Manager::isTournamentRunning || map.tournamentRewardPercent <= 0) return;
  const bool hasWon = result.outcome == models::GameOutcome::Won;
  Manager::SetScoreWithPercent(map.pay, hasWon ? map.tournamentRewardPercent : Manager::inGameLosePercent,
                               hasWon ? "WinGame" : "LoseGame", true);
}

Words TimeLeft() { return TellTimeLeft(Manager::isTournamentRunning ? Manager::SecondsLeft() : 0); }

}  // namespace

void TellOfTournament(const Words& news) {
  UIManager& ui = *UIManager::instance;
  Tell(news);
  // The badge is put on the icon of errorPanel after the call of Tell, and the colour goes back to
  // its default value, so that an earlier tint doesn't remain.
  Image& icon = ui.errorPanel->GetObject().Get("icon").Get<Image>();
  icon.picture = Manager::BadgeIcon();
  icon.color = {};
}

// --- Before and after ---

void TournamentInfoPanel::Describe(Type& type) {
  VELORIA_FIELDS(TournamentInfoPanel, picture, okText);
  VELORIA_OPERATIONS(TournamentInfoPanel, OnClickOk);
}

void TournamentInfoPanel::Show(bool isOver) {
  picture->Show(Present(isOver ? Manager::endImageUrl : Manager::startImageUrl));
  if (isOver) {
    okText->Set(Manager::endButtonText);
  } else {
    okText->Set({.fa = "منتظر شروع تورنومنت باشید", .en = "Wait for the start"});
  }
  // Set at each Show, so that the link of a finished tournament isn't left over when the window
  // announces the next one.
  link_ = isOver ? Manager::endButtonLink : "";
  if (!GetObject().IsActive()) UIManager::instance->OpenPopup(GetObject());
}

void TournamentInfoPanel::OnClickOk() {
  UIManager::instance->ClosePanel(GetObject());
  // Opens the link that the server has sent, but only if it is a web page.
  if (IsWebAddress(link_)) Application::OpenAddress(link_);
}

// --- The menu ---

void TournamentUIHelper::Describe(Type& type) {
  VELORIA_OPERATIONS(TournamentUIHelper, OnClickMainMenuTournamentButton);
}

void TournamentUIHelper::Awake() {
  GameEnds::onlinePaid.Add(*this, CountGame);
  Manager::changed.Add(*this, [this] { Follow(); });
  Manager::finished.Add(*this,
                        [] { TellOfTournament({.fa = "تورنومنت تمام شد!", .en = "The tournament is finished!"}); });
  Manager::counted.Add(*this, [this](int points, bool flies) {
    // Adds up what comes in while a message is waiting: 10 points and then 5 make one message
    // about 15. A single routine tells them, and flies_ stays true if one of the parts asked for
    // it.
    points_ += points;
    flies_ = flies_ || flies;
    if (!telling_.IsRunning()) telling_ = StartRoutine(TellPoints());
  });
  StartRoutine(ChangeTournamentCupSprite());
}

void TournamentUIHelper::Follow() {
  ShowSign();
  // Tournament points that the player has got as a gift are kept until a tournament is running, and then added to their
  // score.
  if (std::exchange(takesPoints_, Manager::isTournamentRunning) == takesPoints_) return;
  KeptRewards::Taker taker;
  if (takesPoints_) {
    taker = [](const std::string& points) { Manager::SetScoreWithoutPercent(IntegerOrNone(points), "GiftCode", true); };
  }
  KeptRewards::Register("tournament_point", taker);
}

void TournamentUIHelper::ShowSign() {
  prizes_.clear();
  const auto isPrize = [](const auto& reward) { return reward && reward->rewardType != GiftRewardType::none; };
  // The main picture is the first prize of whatever kind, but the pictures shown in turn are cups
  // alone. If the rewards are none, coins, cup and cup, first is the coins and prizes_ gets 2
  // pictures.
  const auto first = std::ranges::find_if(Manager::customRewards, isPrize);
  const auto look = [](const LeaderboardCustomReward& reward) {
    return RewardLook::Of({reward.rewardType, reward.rewardValue}).picture;
  };
  for (const auto& reward : Manager::customRewards) {
    if (reward && reward->rewardType == GiftRewardType::chamber_cup) prizes_.push_back(look(*reward));
  }
  Picture prize = first == Manager::customRewards.end() ? Picture() : look(**first);
  MenuSigns& signs = *MenuSigns::instance;
  signs.ShowPrize(sign, prize ? prize : Picture::Named("icons/cup"));
  if (!Manager::isTournamentActive) return signs.Hide(sign);
  signs.Show(sign, {}, TimeLeft);
}

Routine TournamentUIHelper::ChangeTournamentCupSprite() {
  constexpr float pause = 3;
  for (std::size_t next = 0;; ++next) {
    co_await Seconds(pause);
    // With fewer than 2 cups the picture from ShowSign stays. ShowSign may have replaced the list
    // during the pause, so the size is checked after it, which also keeps the remainder below from
    // dividing by 0.
    if (prizes_.size() < 2 || DecorationPace::IsAtRest()) continue;
    MenuSigns::instance->ShowPrize(sign, prizes_[next % prizes_.size()]);
  }
}

// Tells the player how many tournament points they have won, once they have closed the result of the game.
Routine TournamentUIHelper::TellPoints() {
  constexpr int badges = 5;
  const WindowTurn turn(WindowTurn::Rank::Gift);
  // Points that are counted while a message is shown lead to another round, because the handler in
  // Awake starts no second routine while this one runs.
  while (points_ > 0) {
    co_await turn.Comes();
    MenuCounters& counters = *MenuCounters::instance;
    if (std::exchange(flies_, false)) {
      Object& badge = counters.coin3DParent->Get("tournament3D");
      badge.Get<Image>().picture = Manager::BadgeIcon();
      counters.StartRoutine(counters.Obj3D(badge, MenuSigns::instance->Reveal(sign), badges));
    }
    co_await Seconds(1);
    // Waits until no window and no other message is shown, because the player may have begun another game by now.
    co_await Until([&turn] { return turn.HasCome() && UpperEdge::IsFree(); });
    // The sum is taken and set to 0 after the wait, so the message includes points that came in
    // meanwhile.
    const std::string points = std::to_string(std::exchange(points_, 0));
    TellOfTournament({.fa = points + " امتیاز تورنومنت گرفتید",
                      .en = "You got " + points + (points == "1" ? " tournament point" : " tournament points")});
    co_await Until(&UpperEdge::IsFree);
  }
}

void TournamentUIHelper::OnClickMainMenuTournamentButton() {
  const auto show = [self = Ref(this)](const std::string& board) {
    // The answer may come after this component is gone, hence the check of self. ReadAll throws if
    // the board is invalid; Guard catches that, and the player gets the failure message instead of
    // a page.
    if (!self || log::Guard("The tournament", [&] { self->Show(board); })) return;
    TellOfFailure();
  };
  Manager::GetTournamentData(WhileLoading(show), WhileLoading(&TellOfFailure));
}

void TournamentUIHelper::Show(const std::string& board) {
  UIManager& ui = *UIManager::instance;
  // The state is read when the answer has come, not at the tap. The board is used just for a
  // running tournament, and None ends without a word to the player.
  switch (Manager::tournamentState) {
    case TournamentState::Running: {
      TournamentPage& page = Panels::Page<TournamentPage>("main/tournament");
      page.Fill(board);
      return ui.OpenPanel(page.GetObject());
    }
    case TournamentState::PreStart:
    case TournamentState::End:
      return Panels::Page<TournamentInfoPanel>("main/tournament-info")
          .Show(Manager::tournamentState == TournamentState::End);
    case TournamentState::NoTournament:
      return Tell({.fa = "تورنومنتی در جریان نیست!", .en = "No tournament running!"});
    case TournamentState::None:
      return;
  }
}

}  // namespace veloria
