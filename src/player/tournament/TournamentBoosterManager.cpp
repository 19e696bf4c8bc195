#include "player/tournament/TournamentBoosterManager.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "engine/launch/StartSteps.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "player/tournament/TournamentManager.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

constexpr const char* boosterTimer = "tournamentBoosterDuration";

const StartRequest booster("TournamentBoosterManager.Init", [] {
  // Forgets the tournament booster, which multiplies the player's points, if it has run out. It may have belonged to
  // another account, and the player of the present account may have a booster of their own.
  if (TournamentBoosterManager::SecondsLeft() == 0) TournamentBoosterManager::response.reset();
  if (TournamentManager::isTournamentRunning) TournamentBoosterManager::CheckTournamentBoosterState();
});

// Adds the factor of the player's tournament booster to their public profile, so that other players can see it.
VELORIA_AT_START { ProfileUpload::tournamentBoosterMultiplier = TournamentBoosterManager::GetBoosterMultiplier; }

void EndBooster() {
  TournamentBoosterManager::response->remainingHours = 0;
  TournamentBoosterManager::changed.Invoke();
  TournamentBoosterManager::expired.Invoke();
  ProfileUpload::SaveOnline();
}

// Starts the countdown to the end of the player's booster. Each answer of the server starts it anew, because the player
// may have another booster by then.
void CountDownBooster() {
  constexpr float secondsOfAnHour = 3600;
  TimeManager& timers = *TimeManager::instance;
  if (timers.HasTimer(boosterTimer)) timers.RemoveTimer(boosterTimer);
  if (TournamentBoosterManager::GetBoosterMultiplier() == 0) return;
  const float hours = TournamentBoosterManager::response->remainingHours;
  const int seconds = std::max(1, static_cast<int>(hours * secondsOfAnHour));
  timers.AddTimer({.timerName = boosterTimer, .timerDuration = seconds, .onComplete = EndBooster});
}

void TakeBooster(const std::string& reply) {
  TournamentBoosterManager::response = models::FromJson<models::TournamentBoosterResponse>(reply);
  CountDownBooster();
  TournamentBoosterManager::changed.Invoke();
}

void AskForBooster(const Json& booster, const std::string& key, const Post::Callback& onDone,
                   const Post::Callback& onError) {
  Social::DoTournamentBoosterAction("set", booster["hours"].As<float>(), booster["multiplier"].As<float>(), onDone,
                                    onError, key);
}

VELORIA_AT_START {
  Trades::Register(TournamentBoosterManager::trade, {.ask = AskForBooster,
                                                     .done =
                                                         [](const Json&, const std::string& reply) {
                                                           TakeBooster(reply);
                                                           ProfileUpload::SaveOnline();
                                                         },
                                                     .isSold = true});
}

}  // namespace

float TournamentBoosterManager::GetBoosterMultiplier() {
  return response && response->remainingHours > 0 ? response->multiplier : 0;
}

int TournamentBoosterManager::SecondsLeft() {
  return TimeManager::instance ? TimeManager::instance->TimeLeft(boosterTimer) : 0;
}

void TournamentBoosterManager::CheckTournamentBoosterState() {
  if (response) return changed.Invoke();
  Social::DoTournamentBoosterAction(
      "get", 0, 0,
      [](const Post::Respond& reply) { log::Guard("CheckTournamentBoosterState", [&] { TakeBooster(reply.data); }); },
      [](const Post::Respond& error) {
        if (error.data != "not_found") return booster.GotNoAnswer();
        response.emplace();  // an empty record means that the player has never had a tournament booster
        changed.Invoke();
      });
}

void TournamentBoosterManager::BuyBooster(float duration, float multiplier, std::function<void()> onAnswer) {
  Trades::Make(trade, Json::Record{{"hours", duration}, {"multiplier", multiplier}},
               [onAnswer](Trades::State, const std::string&) {
                 if (onAnswer) onAnswer();
               });
}

}  // namespace veloria
