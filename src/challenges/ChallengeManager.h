#pragma once

#include <optional>

#include "challenges/ChallengeMetaData.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "services/backend/SocialTypes.h"

namespace veloria {

// The running challenge: counts what the player does towards the present step, and pays for each step once. A step that
// is reached at a table is paid in the menu, and shown when he stays there; if need be after the next start.
class ChallengeManager : public Component {
 public:
  static inline Ref<ChallengeManager> instance;

  std::optional<Challenge> activeChallenge;
  bool isLotteryBegin = false;  // it is over, and cups are raffled

  // --- What is kept ---
  static int challeng_level();  // steps done, which is also the number of the present one
  static ChallengeMetaData MetaData();
  static void SetMetaData(const ChallengeMetaData& data);

  // --- What is shown ---
  enum class Phase { None, TooOld, NotBegun, Unpaid, Running, Raffle, Over };
  Phase GetPhase() const;
  // The phase or a count is another one.
  static inline Event<> changed;
  struct Goal {
    std::string item;
    int count = 0;
    int done = 0;
  };
  // The first one completes the step; the others are counted beside it.
  std::vector<Goal> GoalsOf(int step) const;
  Goal GoalOf(int step) const { return GoalsOf(step).front(); }
  bool IsLotteryChallenge() const;
  int EntryFee() const;  // in tickets; 0 when it is free

  void Init();
  void PayEntryFee();
  // Something was done. Only what the present step asks for counts.
  void CheckChallengeWinConditions(const std::string& winCondition, int amount);
  // The player has paid for having the present step done.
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
