#pragma once

#include <functional>
#include <map>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "player/economy/Levels.h"
#include "ui/WindowTurn.h"

namespace veloria {

class Animation;
class Bar;
class Text;

// The player's level, and the experience that they have collected within it. Other code adds experience by
// GameRewards::IncreaseExp.
class ExpManager : public Component {
 public:
  static inline Ref<ExpManager> instance;

  Ref<Bar> progressBar;
  Ref<Text> progressText;
  Ref<Animation> animation;  // the animation on the player's picture when they reach a new level

  static const Experience& CurrentLvl();
  int CurrentExp() const { return currentExp_; }

  // `Earn` notes experience that belongs to the player from now on. `IncreaseExp` adds it later. If the player leaves
  // the game before that, it is added at the next start.
  static void Earn(int value);
  static int Earned();
  // Whether the experience that was earned leads to another level.
  bool ReachesLevel() const;
  // Whether the last level is full, so that more experience has no effect.
  bool IsComplete() const { return CurrentLvl().lastLvl && currentExp_ >= CurrentLvl().maxValue; }
  // The level that the player will have after gaining this much more experience.
  int LevelAfter(int gained) const;
  // Adds everything that was earned, in small steps, and goes through each level that this reaches. If it is called
  // again meanwhile, that call waits.
  Routine IncreaseExp(std::function<void()> onDone);

  // The kinds of news that a new level can bring, in the order in which they are shown. Each is closed before the next
  // one opens.
  enum class News { Gift, Maps, Membership, Hints };
  // Code that does something at a new level. `reached` is called when the level is reached, and `show` after the
  // level's animation. No further experience is added until `show` has ended. Either may be missing.
  struct Follower {
    News news;
    std::function<void(int level)> reached;
    std::function<Routine()> show;
  };
  static void Register(Follower follower);
  // Registers a function that is called when the player reaches this level. If `name` gives one, what begins there is
  // something to look forward to. It gives an empty name while nothing would begin, for example between two events.
  static void RegisterAtLevel(int level, std::function<void()> begin, std::function<Words()> name = {});
  // The name of what begins at this level; empty if nothing that has a name does.
  static Words BeginsAt(int level);

  // The experience that the player gets for a prestige, an honour that is sold once at each level; VIP players get
  // more.
  static constexpr int prestigeExp = 10;
  // Buys a prestige, an honour that is sold once at each level, for coins. Returns false if it wasn't bought.
  bool PrestigeSubmit();
  bool IsPrestigeOffered() const;

  // Lets the border that the player has just got appear around their picture, as soon as they see the menu.
  void ShowNewBorder();

  // Reads the stored experience and shows it.
  void XpManagerInit();

  void Start() override;
  // Experience that was added while the player looked at something else, such as their next game, lets the bar rise as
  // soon as they see it.
  void Update() override;
  static void Describe(Type& type);

 private:
  static std::vector<Follower>& Followers();
  static std::map<int, std::function<Words()>>& Beginnings();
  static Routine AddInTurn();
  Routine AddEarned();
  Routine Add(int value, int earned);
  Routine CheckForLevelUp();
  void Reach(int level);
  Routine PlayAnimation(const char* clip);
  void ShowProgress(int points);
  // Whether the bar is about to show more experience, or already rises.
  bool IsRising() const;
  // Lets the bar rise by so many points if the player sees it.
  void Raise(int points);

  int currentExp_ = 0;
  int shownExp_ = 0;   // what the bar shows of it
  float seenFor_ = 0;  // for how many seconds the player has seen the bar
  // Lets news, gifts and offers wait until the bar has risen.
  const WindowTurn rising_{WindowTurn::Rank::Result, [this] { return IsRising(); }};
  int lastPrestige_ = 0;  // the level at which the player last bought a prestige
  bool isAdding_ = false;
};

}  // namespace veloria
