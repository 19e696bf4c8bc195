#pragma once

#include <optional>

#include "challenges/ChallengeMetaData.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// The running challenge, a series of steps with goals: counts what the player does towards the present step, and pays
// the reward for each step once. If a step is completed during a game, its reward is paid in the menu, and shown when
// the player stays there; if need be after the next start.
class ChallengeManager : public Component {
 public:
  static inline Ref<ChallengeManager> instance;

  std::optional<Challenge> activeChallenge;
  bool isLotteryBegin = false;  // whether the challenge is over, and cups are raffled

  // --- What is kept ---
  static int challeng_level();  // the number of steps that are done, which is also the number of the present one
  static ChallengeMetaData MetaData();
  static void SetMetaData(const ChallengeMetaData& data);

  // --- What is shown ---
  enum class Phase { None, TooOld, NotBegun, Unpaid, Running, Raffle, Over };
  Phase GetPhase() const;
  // Told when the challenge has begun or ended, or when one of the player's counts has changed.
  static inline Event<> changed;
  struct Goal {
    std::string item;
    int count = 0;
    int done = 0;
  };
  // The goals of a step. Reaching the first one completes the step. The others only count what the player does besides.
  std::vector<Goal> GoalsOf(int step) const;
  Goal GoalOf(int step) const { return GoalsOf(step).front(); }
  bool IsLotteryChallenge() const;
  int EntryFee() const;  // the price of taking part in the challenge, in tickets; 0 when it is free

  void Init();
  void PayEntryFee();
  // Counts something that the player has done, if the present step asks for it.
  void CheckChallengeWinConditions(const std::string& winCondition, int amount);
  // Completes the present step although its goal isn't reached, for a player who has paid for that.
  void SkipStep();

  void Awake() override;

 private:
  void GetActiveChallenge();
  bool CheckChallengeTimeActive();
  bool CheckChallengeSinceVersion() const;
  static void ResetChallengesData();
  void UpdateChallengeMetaData() const;
  void ReachStep(int step);
  void Complete();
  Routine ChallengeLevelComplete();
  void NotePrize(int step) const;
  static void PayReachedStep();
  void CheckChallengeProgress() const;
  void Send(ChallengeProgressAction action, int step = 0, int cup = 0) const;

  RoutineHandle completing_;
};

}  // namespace veloria
