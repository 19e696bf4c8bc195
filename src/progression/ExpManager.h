#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Animation;
class Bar;
class Text;

// The player's level and the experience gathered within it. GameManager::IncreaseExp is the way to more of it.
class ExpManager : public Component {
 public:
  struct Experince {
    int index = 0;     // that of the next level
    int maxValue = 0;  // fills this level
    bool newBoarder = false;
    bool lastLvl = false;
    Picture avatarBorder;
  };
  static inline Ref<ExpManager> instance;

  Ref<Bar> progressBar;
  Ref<Text> progressText;
  Ref<Animation> animation;  // of the player's picture

  // By level; there is no level 0.
  const std::vector<Experince>& Levels() const { return levels_; }
  const Experince& CurrentLvl() const;
  int CurrentExp() const { return currentExp_; }

  // Experience that is the player's from now on, and is added when somebody runs IncreaseExp. It is kept: whoever
  // leaves the game before that finds it added at the next start.
  static void Earn(int value);
  static int Earned();
  // Adds in small steps all that was earned, with every level that this leads to. Awards wait for each other.
  Routine IncreaseExp(std::function<void()> onDone);

  // Reads what is stored and shows it.
  void XpManagerInit();
  // Opens and closes offline maps as the app configuration wants it.
  static void BackendMapActive();
  // Notes the maps that the present level opens, to announce them once.
  static void UnlockOfflineMaps(bool isNews);

  void Awake() override;
  void Start() override;
  static void Describe(Type& type);

 private:
  Routine AddEarned();
  Routine Add(int value, int earned);
  bool IsComplete() const { return CurrentLvl().lastLvl && currentExp_ >= CurrentLvl().maxValue; }
  Routine CheckForLvlup();
  Routine PlayAnimation(const char* clip);
  void ShowProgress();

  std::vector<Experince> levels_;
  int currentExp_ = 0;
  bool isAdding_ = false;
};

}  // namespace veloria
