#include "rooms/visitors/VisitorPredictions.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Box.h"
#include "engine/draw/Group.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/online/core/AnswerTimer.h"
#include "games/online/entry/PaidRequest.h"
#include "games/online/room/Predictions.h"
#include "games/progression/AchievementManager.h"
#include "games/progression/Deeds.h"
#include "player/economy/Economy.h"
#include "player/economy/UserAudienceManager.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/TableSeats.h"
#include "rooms/visitors/OnlineVisitorUIHelper.h"
#include "ui/UIManager.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using models::TeamType;

VELORIA_COMPONENT(VisitorPredictions)

namespace {

const Words notAvailable{.fa = "در این میز امکان پیش‌بینی وجود ندارد",
                         .en = "Predictions are not available at this table"};
const Words noPredictionNow{
    .fa = "در حال حاضر امکان پیش‌بینی برای شما وجود ندارد",
    .en = "You can't predict right now"};
const Words tooPoorToPredict{.fa = "اعتبار کافی برای پیش‌بینی ندارید",
                             .en = "Not enough credit to predict"};
const Words done{.fa = "پیش‌بینی شما انجام شد، با تشکر", .en = "Prediction successful"};
constexpr float answerTakes = 5;  // how many seconds the game waits for the server's answer to a spectator's guess
// The time in which the server answers most guesses, even on a slow connection, in seconds.
constexpr float answerMostlyTakes = 2;
// Spectators of this level or a higher one who pay for a guess about the winner are added to a user group of the back
// end.
constexpr int levelOfPredictors = 3;
// The brightness of the avatars of the team that the spectator hasn't chosen as the winner.
constexpr float otherTeamShines = 0.5f;

// Whether a spectator may guess now who wins the game. If not, a message tells them why.
bool CheckOpen(Predictions::Answer answer) {
  if (answer == Predictions::Answer::Open) return true;
  OnlineUIHelper::instance->ShowPopup(answer == Predictions::Answer::NotNow ? noPredictionNow : notAvailable);
  return false;
}

}  // namespace

void VisitorPredictions::Describe(Type& type) {
  VELORIA_FIELDS(VisitorPredictions, teamVsTeamPredictButtons, playersVsPlayersPredictButtons, youPredictBefore,
                 predictTeamName, keys, predictPlayers, playersVsPlayersPredictNames, visitorPredictPanel, teams, team,
                 teamPlayers, playersVsPlayersPredictedBasePlayer, predictFee, predictReward);
  VELORIA_OPERATIONS(VisitorPredictions, OnClickWinnerTeam, OnClickPredictOnPlayer, OnClickConfirmWinnerTeamOrPlayer);
}

// --- The sides ---

void VisitorPredictions::Show(const RoomView& room) {
  Seat(room.meta.orderedRoomOnlinePlayers);
  const Predictions predictions(room);
  const models::RoomPlayerPrediction* const own = predictions.Own();
  hasPredicted_ = own;
  youPredictBefore->SetActive(own);
  teamVsTeamPredictButtons->SetActive(!own && !predictions.IsOnPlayers());
  playersVsPlayersPredictButtons->SetActive(!own && predictions.IsOnPlayers());
  if (own && own->prediction != TeamType::None) {
    const std::string name = own->prediction == TeamType::TeamA ? "A" : "B";
    predictTeamName->Set({.fa = "تیم " + name, .en = "Team " + name});
  } else if (own) {
    const models::RoomOnlinePlayer* const player = room.FindPlayer(own->predictWinnerPlayerId);
    const std::string name = player ? player->name : models::Text();
    predictTeamName->Set(Words::Same(name));
  }
  if (!room.IsVisitor()) return;
  const Predictions::Answer answer = predictions.Ask();
  constexpr float pale = 0.45f;
  for (const Ref<Opacity>& key : keys) key->value = answer == Predictions::Answer::Open ? 1 : pale;
  // Closes the window for guesses when no guess is possible any more, because a new round has begun or the game is
  // over.
  if (visitorPredictPanel->IsActive() && !CheckOpen(answer)) ResetPredictPanel();
}

void VisitorPredictions::Seat(const models::List<models::RoomOnlinePlayer>& players) {
  std::vector<std::string> ids;
  for (const models::RoomOnlinePlayer& player : players) ids.push_back(player.playerId);
  if (std::exchange(seated_, ids) == ids) return;
  for (const auto* const places : {&predictPlayers, &teamPlayers, &playersVsPlayersPredictNames}) {
    for (std::size_t seat = 0; seat < places->size(); ++seat) {
      BasePlayer& place = *places->at(seat);
      place.GetObject().SetActive(seat < players.size());
      if (seat < players.size()) place.PlayerSetup(players[seat], {});
    }
  }
}

bool VisitorPredictions::Open() {
  const RoomMoment now(OnlineUIHelper::instance->GetOnline().core.service);
  if (!CheckOpen(Predictions(RoomView(now)).Ask())) return false;
  // Removes the message that no guess is possible, which may still be visible from an earlier attempt.
  UIManager::instance->TakeBack(noPredictionNow);
  // In the window for guesses, gives each player the colour that they have at the table.
  for (const Ref<BasePlayer>& player : playersVsPlayersPredictNames) {
    const BasePlayer* const seat = TableSeats::Find(player->playerId);
    if (seat) player->GetObject().Get("ring").Get<Box>().fill = seat->GetObject().Get("ring").Get<Box>().fill;
  }
  return true;
}

// --- The window ---

void VisitorPredictions::OnClickWinnerTeam(int teamIndex) {
  Choose({.prediction = teamIndex == 1 ? TeamType::TeamA : TeamType::TeamB});
}

void VisitorPredictions::OnClickPredictOnPlayer(int seat) {
  Choose({.predictWinnerPlayerId = seated_.at(static_cast<std::size_t>(seat))});
}

void VisitorPredictions::Choose(const models::RoomPlayerPrediction& guess) {
  const Online& online = OnlineUIHelper::instance->GetOnline();
  const RoomMoment now(online.core.service);
  const RoomView room(now);
  const Predictions predictions(room);
  if (!CheckOpen(predictions.Ask())) return;
  guess_ = guess;
  GetObject().FindAbove<OnlineVisitorUIHelper>()->OnClickCloseBtns();

  const bool isOnTeam = guess.prediction != TeamType::None;
  teams->SetActive(isOnTeam);
  playersVsPlayersPredictedBasePlayer->GetObject().SetActive(!isOnTeam);
  if (isOnTeam) {
    const std::size_t chosen = guess.prediction == TeamType::TeamA ? 0 : 1;
    team->text = chosen == 0 ? "A" : "B";
    team->color = Color::Hex(chosen == 0 ? 0x8FF3E6 : 0xFFB3B8);
    for (std::size_t seat = 0; seat < teamPlayers.size(); ++seat) {
      teamPlayers[seat]->GetObject().Get<Opacity>().value = seat % 2 == chosen ? 1 : otherTeamShines;
    }
  } else if (const models::RoomOnlinePlayer* const player = room.FindPlayer(guess.predictWinnerPlayerId)) {
    playersVsPlayersPredictedBasePlayer->PlayerSetup(*player, {});
  }
  const int fee = predictions.Fee(online.core.settings.visitorPredictFactor);
  fee == 0 ? predictFee->Set({.fa = "رایگان", .en = "Free"}) : predictFee->Set(Words::Same(std::to_string(fee)));
  predictReward->text = "+" + std::to_string(predictions.Reward(guess.prediction, online.games.Info().value(), fee));
  if (!visitorPredictPanel->IsActive()) UIManager::instance->OpenPopup(visitorPredictPanel);
}

void VisitorPredictions::ResetPredictPanel() { UIManager::instance->ClosePopup(visitorPredictPanel); }

void VisitorPredictions::OnClickConfirmWinnerTeamOrPlayer(bool confirm) { confirm ? Confirm() : ResetPredictPanel(); }

void VisitorPredictions::Confirm() {
  const Online& online = OnlineUIHelper::instance->GetOnline();
  const RoomMoment now(online.core.service);
  const RoomView room(now);
  const Predictions predictions(room);
  using Answer = Predictions::Answer;
  // Whether the spectator has already made a guess, even if the server hasn't answered it yet.
  const bool isMade = predictions.Own() || paying_.IsRunning();
  if (!CheckOpen(isMade ? Answer::NotNow : predictions.Ask())) return ResetPredictPanel();
  const int fee = predictions.Fee(online.core.settings.visitorPredictFactor);
  if (Economy::FreeTickets() < fee) {
    return OnlineUIHelper::instance->ShowPopup(Economy::WhyFewTickets(tooPoorToPredict));
  }
  ResetPredictPanel();
  if (fee > 0) PaidRequest::prediction.Pay(fee, now.roomId);
  if (!Send(now.roomType == "ClassicLudoRoom")) {
    PaidRequest::prediction.Return(fee, now.roomId);
    return OnlineUIHelper::instance->ShowPopup(somethingWentWrong);
  }
  if (fee > 0) PaidRequest::prediction.MarkConfirmed();
  paying_ = OnlineUIHelper::instance->StartRoutine(AwaitAnswer(fee, now.roomId));
}

bool VisitorPredictions::Send(bool isLudo) const {
  RoomCalls& calls = OnlineUIHelper::instance->GetOnline().calls;
  if (guess_.prediction == TeamType::None) return calls.PredictWinnerPlayer(guess_.predictWinnerPlayerId);
  return isLudo ? calls.PredictWinnerTeam(guess_.prediction) : calls.PredictWinner(guess_.prediction);
}

Routine VisitorPredictions::AwaitAnswer(int fee, std::string roomId) {
  if (fee > 0 && Economy::Level() >= levelOfPredictors) {
    UserAudienceManager::SetUserGroup(UserAudienceManager::GroupType::predictor);
  }
  AnswerTimer timer(OnlineUIHelper::instance->GetOnline().core.service);
  float waited = 0;
  const auto isLost = [&] { return waited > answerMostlyTakes || timer.WasSilent(); };
  bool isUnconfirmed = false;
  const auto giveBack = [&] {
    isUnconfirmed ? PaidRequest::prediction.Return() : PaidRequest::prediction.Return(fee, roomId);
  };
  while (!hasPredicted_) {
    // When the connection is silent, stores that the tickets for a guess may be lost. If the player thinks that the
    // game hangs and closes it, they get the tickets back at the next start.
    if (fee > 0 && timer.WasSilent() && !std::exchange(isUnconfirmed, true)) {
      PaidRequest::prediction.MarkUnconfirmed(fee);
    }
    if (!GetObject().IsActive()) {
      // The player has left the table before the server has answered their guess. They get their tickets back only if
      // the answer is overdue or the connection was silent. Any message from the server shows that the connection
      // works.
      while (!isLost() && timer.Silence() > 0) {
        co_await NextFrame();
        timer.Step();
      }
      if (isLost()) giveBack();
      co_return;
    }
    waited = timer.Step();
    if (waited > answerTakes) {
      giveBack();
      OnlineUIHelper::instance->ShowPopup(noPredictionNow);
      co_return;
    }
    co_await NextFrame();
  }
  if (isUnconfirmed) PaidRequest::prediction.MarkConfirmed();
  OnlineUIHelper::instance->ShowPopup(done);
  PlaySound(AudioManager::instance->match);
  Deeds::Count("predict");
  AchievementManager::CheckAchievement("Predict");
}

}  // namespace veloria
