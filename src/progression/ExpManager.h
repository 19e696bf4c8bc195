#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Bar;
class Text;

// The player's level and the experience gathered within it.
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

  // By level; there is no level 0.
  const std::vector<Experince>& Levels() const { return levels_; }
  const Experince& CurrentLvl() const;
  int CurrentExp() const { return currentExp_; }
  // Adds experience. A full level leads to the next one, which begins at nothing.
  void IncreaseExp(int value);
  // Reads what is stored and shows it.
  void XpManagerInit();

  void Awake() override;
  static void Describe(Type& type);

 private:
  std::vector<Experince> levels_;
  int currentExp_ = 0;
};

}  // namespace veloria
