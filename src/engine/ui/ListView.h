#pragma once

#include <functional>
#include <map>

#include "engine/animation/Curve.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

class ListView;

// One visible entry of a list: a component of the cell template. When it leaves the view, it is used again for other
// data.
class ListCell : public Component {
 public:
  int dataIndex = -1;

 private:
  friend class ListView;
  Ref<ListCell> pattern_;
};

// Owns the data of a list. Tells the list how many cells there are, how long they are, and what they show.
class ListSource {
 public:
  virtual ~ListSource() = default;
  virtual int CellCount(const ListView& list) = 0;
  // The length of a cell in the direction in which the list scrolls.
  virtual float CellSize(const ListView& list, int dataIndex) = 0;
  // Called when an entry comes into view. Gets a cell by the list's function `TakeCell`, fills it with the entry's data
  // and returns it. If it returns null, the entry's position stays empty.
  virtual ListCell* CellView(ListView& list, int dataIndex, int cellIndex) = 0;
  // Called when new entries were added at the end of the list, and the list begins to scroll to them by itself.
  virtual void OnFollowing() {}
};

// A scrolling list of any length. It has objects only for the cells in view, and uses them again for other entries.
class ListView : public ScrollRect {
 public:
  float gap = 0;
  float startMargin = 0;
  float endMargin = 0;
  bool snaps = false;  // whether the list never stops between two cells, but always moves on to the nearest one
  // The point of the list's visible area at which a cell comes to rest: 0 is the start, 1 the end.
  float snapPlace = 0.5f;
  // For chats: when the list changes its size, a reader at the end stays at the end, and other readers keep their lines
  // where they are on the screen.
  bool followsEnd = false;
  // Objects such as "loading ..." before the first and after the last cell. They scroll along with the cells as long as
  // they are active.
  Ref<Object> rowBefore;
  Ref<Object> rowAfter;
  // Raised in each frame in which the list moves.
  Event<> scrolled;
  // Raised when the list has come to rest on a cell. The arguments are the list, the cell's index, the index of its
  // data, and the cell itself.
  Event<ListView&, int, int, ListCell*> snapped;

  ListSource* Source() const { return source_.Get(); }
  // Sets the object that provides the list's data. The list is filled in the next frame and begins at its start.
  void SetSource(ListSource* source);
  // Asks the data source for all data again, and then scrolls to `position`: 0 is the start of the list, 1 its end. If
  // the list is hidden at the moment, this function and those below take effect when it is shown.
  void Reload(float position = 0);
  // Asks the source for all data again, while the cells in view stay where they are, even under a finger. `added` tells
  // how many cells were added before those in view, or, below 0, how many were removed.
  void ReloadInPlace(int added = 0);
  float Position() const;
  bool IsAtEnd() const;
  // Gives a cell to be filled: a new copy of a template, or a cell that has left the view. Data that were in view get
  // the same cell as before.
  ListCell& TakeCell(ListCell& pattern);
  template <typename T>
  T& TakeCell(const Ref<T>& pattern) {
    return static_cast<T&>(TakeCell(*pattern));
  }
  // Whether the list was already visible in the last frame, so that the player may be about to tap one of its entries.
  bool IsSeen() const;
  // The visible cells, in the order of the list.
  std::vector<ListCell*> Cells() const;

  // Scrolls a cell into view: the point at `cellPart` of the cell comes to lie at `viewPart` of the view. Both are
  // between 0 and 1.
  struct Jump {
    float viewPart = 0;
    float cellPart = 0;
    bool countsGap = true;
    float seconds = 0;  // how many seconds the list takes to glide to the cell; 0 makes it jump at once
    std::function<void()> onDone;
    // Whether the list scrolls to new entries by itself, and not because the player wants it to.
    bool follows = false;
    float wait = 0;  // how many seconds the list waits before it begins to scroll to the chosen cell or to its end
  };
  void JumpTo(int dataIndex, Jump jump);
  void JumpTo(int dataIndex) { JumpTo(dataIndex, Jump()); }
  void JumpToEnd(float seconds = 0);
  // Scrolls to new entries if the reader is at the end of the list. After a touch the list waits for a moment.
  // Otherwise the entries of a busy chat would always move away before the player can tap them.
  void FollowEnd();

  void OnPotentialDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnLanguage() override;
  void Awake() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 protected:
  void OnMoved() override;
  void Turn(float notches) override;

 private:
  struct Glide {
    float from;
    float to;
    float seconds;
    float past;
    Callback<> onDone;
    bool follows;
  };
  struct Shown {
    Ref<ListCell> cell;
    bool isStale = false;  // whether the cell shows outdated data and has to be filled again
  };
  // Calls of this list's functions that came while it was hidden or filling a cell. They are carried out later.
  struct Postponed {
    std::optional<float> reload;
    std::optional<int> reloadInPlace;
    std::optional<std::pair<int, Jump>> jump;
  };
  bool CanChange() const { return !isBinding_ && IsShown(); }
  void DoPostponed();
  float ViewLength() const { return Along(GetObject().Size()); }
  float Along(Vec2 size) const { return horizontal ? size.x : size.y; }
  // How far the list is scrolled: the distance from the start of its content to the start of the visible part.
  float Offset() const;
  void SetOffset(float offset);
  float PlaceOf(int cell, const Jump& jump) const;
  void MoveTo(float place, const Jump& jump);
  // Keeps the cells where they are on the screen when other elements of the page have changed the list's size.
  void KeepPlace();
  // The position of the list's upper edge within its parent object.
  float Top() const;
  // Asks the source for the number of cells and their sizes.
  void Measure();
  // Places an object that scrolls along with the cells, such as "loading ...", and returns the length that it takes.
  float PlaceEndRow(const Ref<Object>& row, float from);
  void ShowCells();
  void Bind(int index);
  void PutAway(const Ref<ListCell>& cell);
  void Place(Object& object, float from, float length) const;
  // The index of the cell that would be nearest to the resting point (`snapPlace`) if the list were scrolled by
  // `offset`.
  int Nearest(float offset) const;
  void Snap();
  void SnapTo(int cell);
  void StepGlide();

  Ref<ListSource> source_;
  std::vector<float> starts_;  // the positions at which the list's cells begin, followed by the end of the last cell
  Vec2 measuredIn_;            // the size of the list at the time when the positions of its cells were last calculated
  // The position of the list's upper edge at the time when the positions of its cells were last calculated.
  float measuredAt_ = 0;
  // When the list's size changes, its cells should stay where they are on the screen. That fails if the list can't
  // scroll far enough. These members remember the missing distance, so that the list can make up for it later, unless
  // the player has scrolled in the meantime.
  float heldAt_ = 0;
  float heldBack_ = 0;
  std::map<int, Shown> visible_;
  std::vector<Ref<ListCell>> spare_;
  // While an entry is being shown: the cell that showed it before, which the data source may fill again.
  Ref<ListCell> offered_;
  Ref<ListCell> taken_;  // the cell that the data source is filling now
  std::optional<Glide> glide_;
  Postponed postponed_;
  bool isBinding_ = false;
  bool waitsToSnap_ = false;
  std::int64_t seenIn_ = -2;  // the number of the last frame in which the list was visible
  double touchedAt_ = -1e9;   // when the player last touched the list, in seconds since the start of the game
};

}  // namespace veloria
