#pragma once

#include "lists/PooledList.h"
#include "social/boards/Board.h"

namespace veloria {

class Image;
class ScrollRect;
class Text;
class Translation;

// One player on a board: in the list, on the podium, or the player themselves at the foot.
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
  // Shows what this player has achieved.
  void GetProfile();
  static void Describe(Type& type);

 private:
  int rank_ = 0;
};
class BoardController : public PooledList<BoardItem, UILeaderBoardItem, &BoardItem::rank> {};

// The rankings: three players on the podium, the others below, the player themselves at the foot.
class LeaderBoardScreen : public Component {
 public:
  static inline Ref<LeaderBoardScreen> instance;

  std::vector<Ref<UILeaderBoardItem>> podium;
  Ref<BoardController> rows;
  Ref<UILeaderBoardItem> userLeaderBoardItem;
  Ref<Object> tabs;             // the tabs, named after their boards; each has an "on"
  Ref<Object> comingSoonPanel;  // covers the screen while it is closed
  Ref<Translation> comingSoonLabel;
  Ref<Object> loading;
  Ref<Translation> loadingLbl;
  Ref<Object> timer;
  Ref<Text> timerLbl;
  Ref<Object> achievements;  // those of the selected player, with a mark that points to their seat
  Ref<Object> pointer;
  Ref<Object> frame;  // the frame around the achievements
  Ref<Object> noAchievements;
  Ref<Object> noContent;

  int Selected() const { return selected_; }
  void Select(int rank);
  // Tells which level opens the rankings; -1 means that none does.
  void ShowClosed(int level);

  void Awake() override;
  // Spreads the tabs over the whole width of a wide window.
  void Update() override;
  static void Describe(Type& type);

 private:
  void Draw();
  // Marks the present board's tab, and brings the tab into view when the board has changed.
  void ShowTab();
  void ShowTime();
  void ShowProfile();

  int selected_ = 0;
  std::string shownTab_;
  std::string listed_;  // the ranking that the list shows
};

}  // namespace veloria
