#pragma once

#include "lists/PooledList.h"
#include "social/boards/Board.h"

namespace veloria {

class Image;
class ScrollRect;
class Text;
class Translation;

// One player in a ranking: in the list, on the podium, or the local player at the bottom of the screen.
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
  // Shows the achievements of this player in the ranking.
  void GetProfile();
  static void Describe(Type& type);

 private:
  int rank_ = 0;
};
class BoardController : public PooledList<BoardItem, UILeaderBoardItem, &BoardItem::rank> {};

// The screen of the rankings: three players on the podium, the others below, and the local player at the bottom.
class LeaderBoardScreen : public Component {
 public:
  static inline Ref<LeaderBoardScreen> instance;

  std::vector<Ref<UILeaderBoardItem>> podium;
  Ref<BoardController> rows;
  Ref<UILeaderBoardItem> userLeaderBoardItem;
  // The tabs, named after their rankings; each has a child "on" that is shown when the tab is chosen.
  Ref<Object> tabs;
  Ref<Object> comingSoonPanel;  // covers the screen while the rankings are closed
  Ref<Translation> comingSoonLabel;
  Ref<Object> loading;
  Ref<Translation> loadingLbl;
  Ref<Object> timer;
  Ref<Text> timerLbl;
  Ref<Object> achievements;  // the achievements of the selected player, with an arrow that points to that player
  Ref<Object> pointer;
  Ref<Object> frame;  // the frame around the achievements
  Ref<Object> noAchievements;
  Ref<Object> noContent;

  int Selected() const { return selected_; }
  void Select(int rank);
  // Tells the player from which level they can open the rankings; -1 means that the rankings are closed.
  void ShowClosed(int level);

  void Awake() override;
  // Spreads the tabs over the whole width of the window.
  void Update() override;
  static void Describe(Type& type);

 private:
  void Draw();
  // Highlights the tab of the shown ranking, and scrolls to the tab when another ranking was chosen.
  void ShowTab();
  void ShowTime();
  void ShowProfile();

  int selected_ = 0;
  std::string shownTab_;
  std::string listed_;  // the name of the ranking that the list shows
};

}  // namespace veloria
