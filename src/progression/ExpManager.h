#pragma once

#include <functional>
#include <vector>

#include "economy/Levels.h"
#include "engine/Component.h"

namespace veloria {

class Animation;
class Bar;
class Text;

// The player's level and the experience gathered within it. GameRewards::IncreaseExp is the way to more of it.
class ExpManager : public Component {
 public:
  static inline Ref<ExpManager> instance;

  Ref<Bar> progressBar;
  Ref<Text> progressText;
  Ref<Animation> animation;  // of the player's picture

  static const Experience& CurrentLvl();
  int CurrentExp() const { return currentExp_; }

  // Experience that is the player's from now on, and is added when somebody runs IncreaseExp. It is kept: whoever
  // leaves the game before that finds it added at the next start.
  static void Earn(int value);
  static int Earned();
  // Whether that leads to another level, with all that it brings.
  bool ReachesLevel() const;
  // The last level is full: more experience brings nothing.
  bool IsComplete() const { return CurrentLvl().lastLvl && currentExp_ >= CurrentLvl().maxValue; }
  // The level at which so much more experience will leave the player.
  int LevelAfter(int gained) const;
  // Adds in small steps all that was earned, with every level that this leads to. Awards wait for each other.
  Routine IncreaseExp(std::function<void()> onDone);

  // What a new level brings beside itself, in this order: one is closed before the next is shown.
  enum class News { Gift, Maps, Membership, Hints };
  // Told when the level is reached, and shown after its animation. Awards wait for it. Either may be missing.
  struct Follower {
    News news;
    std::function<void(int level)> reached;
    std::function<Routine()> show;
  };
  static void Follow(Follower follower);
  // Something begins at this level. True, so that a constant can say it before the game starts.
  static bool AtLevel(int level, std::function<void()> begin);

  static constexpr int prestigeExp = 10;  // what the prestige of a level brings, without what VIP adds
  // Buys the prestige of the present level, once, for coins. False when it didn't.
  bool PrestigeSubmit();
  bool IsPrestigeOffered() const;

  // Reads what is stored and shows it.
  void XpManagerInit();

  void Awake() override { instance = this; }
  void Start() override;
  static void Describe(Type& type);

 private:
  static std::vector<Follower>& Followers();
  static Routine AddInTurn();
  Routine AddEarned();
  Routine Add(int value, int earned);
  Routine CheckForLevelUp();
  void Reach(int level);
  Routine PlayAnimation(const char* clip);
  void ShowProgress();

  int currentExp_ = 0;
  int lastPrestige_ = 0;  // the level at which it was bought
  bool isAdding_ = false;
};

}  // namespace veloria
