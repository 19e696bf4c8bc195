#pragma once

#include <optional>

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "rewards/challenges/ChallengeMetaData.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// Manages the running challenge, a series of steps such as "win three games". Counts what the player does for the
// present step, and pays the reward when the step is completed. A reward earned during a game is paid and shown when
// the player is back in the menu.
class ChallengeManager : public Component {
 public:
  static inline Ref<ChallengeManager> instance;

  std::optional<Challenge> activeChallenge;
  bool isLotteryBegin = false;  // whether the challenge has ended and its raffle for trophies has begun

  // --- What is kept ---
  static int challeng_level();  // how many steps of the challenge the player has completed
  static ChallengeMetaData MetaData();
  static void SetMetaData(const ChallengeMetaData& data);

  // --- What is shown ---
  enum class Phase { None, TooOld, NotBegun, Unpaid, Running, Raffle, Over };
  Phase GetPhase() const;
  // Raised when a challenge begins or ends, or when the player has made progress in it.
  static inline Event<> changed;
  struct Goal {
    std::string item;
    int count = 0;
    int done = 0;
  };
  // Lists what a step of the challenge asks for. The player completes the step by reaching the first goal; the others
  // are only shown for information.
  std::vector<Goal> GoalsOf(int step) const;
  Goal GoalOf(int step) const { return GoalsOf(step).front(); }
  bool IsLotteryChallenge() const;
  int EntryFee() const;  // how many tickets it costs to take part in the challenge; 0 if it is free

  void Init();
  void PayEntryFee();
  // Counts something that the player has done towards the present step of the challenge, if the step asks for it.
  // Called for instance when a game was won.
  void CheckChallengeWinConditions(const std::string& winCondition, int amount);
  // Completes the present step of the challenge for a player who has paid tickets to skip it.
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
