#pragma once

#include "social/boards/Board.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Image;
class ScrollRect;
class Text;
class Translation;

// Shows one player in a ranking, with their rank, score and reward.
class UILeaderBoardItem : public Component {
 public:
  Ref<Text> rank;
  Ref<Text> score;
  Ref<Text> reward;
  Ref<Image> scoreIcon;
  Ref<Image> rewardIcon;
  Ref<Object> rewardObject;
  Ref<Object> selected;

  void SetData(const BoardItem& item);
  // Called by a tap on this player: shows their achievements.
  void GetProfile();
  static void Describe(Type& type);

 private:
  int rank_ = 0;
};
class BoardList : public PooledList<BoardItem, UILeaderBoardItem, &BoardItem::rank> {};

// The screen of the rankings: three players on the podium, the others below, and the local player at the bottom.
class LeaderBoardScreen : public Component {
 public:
  static inline Ref<LeaderBoardScreen> instance;

  std::vector<Ref<UILeaderBoardItem>> podium;
  Ref<BoardList> rows;
  Ref<UILeaderBoardItem> userLeaderBoardItem;
  // The buttons that choose a ranking, named after the rankings. The child "on" of a button marks the one that is
  // shown.
  Ref<Object> tabs;
  Ref<Object> comingSoonPanel;  // the notice that covers the screen while the player can't open the rankings
  Ref<Translation> comingSoonLabel;
  Ref<Object> loading;
  Ref<Translation> loadingLabel;
  Ref<Object> timer;
  Ref<Text> timerLbl;
  Ref<Object> achievements;  // the achievements of the selected player, with an arrow that points to that player
  Ref<Object> pointer;
  Ref<Object> frame;  // the frame around the achievements of the selected player
  Ref<Object> noAchievements;
  Ref<Object> noContent;

  int Selected() const { return selected_; }
  void Select(int rank);
  // Tells the player from which level they can open the rankings; -1 means that the rankings are closed.
  void ShowClosed(int level);

  void Awake() override;
  // Makes the row of buttons that choose a ranking as wide as all its buttons, but not wider than the window.
  void Update() override;
  static void Describe(Type& type);

 private:
  void Draw();
  // Marks the button of the ranking that is shown, and scrolls to it when the player has chosen another ranking.
  void ShowTab();
  void ShowTime();
  void ShowProfile();

  int selected_ = 0;
  std::string shownTab_;
  std::string listed_;  // the name of the ranking that is shown in the list
};

}  // namespace veloria
