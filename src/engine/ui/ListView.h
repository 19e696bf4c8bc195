#pragma once

#include "engine/animation/Curve.h"
#include "engine/ui/ScrollRect.h"

namespace veloria {

class ListView;

// One visible entry of a list: a component of the cell template. It is bound again and again to other data.
class ListCell : public Component {
 public:
  int dataIndex = -1;

 private:
  friend class ListView;
  Ref<ListCell> pattern_;
};

// Owns a list's data and answers its three questions.
class ListSource {
 public:
  virtual ~ListSource() = default;
  virtual int CellCount(const ListView& list) = 0;
  // Along the direction of scrolling.
  virtual float CellSize(const ListView& list, int dataIndex) = 0;
  // Takes a cell from the list by TakeCell and binds it; null leaves the place empty.
  virtual ListCell* CellView(ListView& list, int dataIndex, int cellIndex) = 0;
  // The list sets out by itself for what has come at its end.
  virtual void OnFollowing() {}
};

// A scrolling list of any length that has objects only for the cells in view, and uses them again.
class ListView : public ScrollRect {
 public:
  float gap = 0;
  float startMargin = 0;
  float endMargin = 0;
  bool snaps = false;        // comes to rest with a cell at the place below
  float snapPlace = 0.5f;    // in the view; the same part of the cell comes to lie there
  float snapVelocity = 400;  // below this speed
  // For chats: a reader at the end stays there when the list gets other room, and the lines of any other stay where
  // they are on the screen.
  bool followsEnd = false;
  // Rows that scroll along before the first and after the last cell, as long as they are active ("loading ...").
  Ref<Object> rowBefore;
  Ref<Object> rowAfter;
  // While the list moves.
  Event<> scrolled;
  // (list, cell index, data index, view), when the list has come to rest on a cell.
  Event<ListView&, int, int, ListCell*> snapped;

  ListSource* Source() const { return source_.Get(); }
  // Reloads once at the next frame, from the start.
  void SetSource(ListSource* source);
  // Asks everything again; the list then stands at a part of its range: 0 is the start, 1 the end. A list that is
  // hidden, or that is just binding a cell, does this and all below a little later.
  void Reload(float position = 0);
  // Asks everything again, while what is in view stays where it is, also under a finger. `added` cells have come before
  // those in view; below 0, as many have gone.
  void ReloadInPlace(int added = 0);
  float Position() const;
  bool IsAtEnd() const;
  // Another copy of a template, or one that has left the view; for data that was in view, the same one again.
  ListCell& TakeCell(ListCell& pattern);
  template <typename T>
  T& TakeCell(const Ref<T>& pattern) {
    return static_cast<T&>(TakeCell(*pattern));
  }
  // Whether it was there in the last frame already, so that a finger may be on its way to it.
  bool IsSeen() const;
  // The visible cells in their order.
  std::vector<ListCell*> Cells() const;

  // Moves a cell into view. `viewPart` (0 to 1) of the view is where `cellPart` of the cell comes to lie.
  struct Jump {
    float viewPart = 0;
    float cellPart = 0;
    bool countsGap = true;
    float seconds = 0;  // 0: at once; else with a circular ease in and out
    std::function<void()> onDone;
    bool follows = false;  // what has come at the end, which nobody asked for
    float wait = 0;        // before it sets out
  };
  void JumpTo(int dataIndex, Jump jump);
  void JumpTo(int dataIndex) { JumpTo(dataIndex, Jump()); }
  void JumpToEnd(float seconds = 0);
  // Takes a reader at the end along to what has come there. While he taps, all stays where it is for a moment: in a
  // busy chat he would never hit anything.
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
    bool isStale = false;  // is to be bound again
  };
  // What was asked while it couldn't be done.
  struct Postponed {
    std::optional<float> reload;
    std::optional<int> reloadInPlace;
    std::optional<std::pair<int, Jump>> jump;
  };
  bool CanChange() const { return !isBinding_ && IsShown(); }
  void DoPostponed();
  float ViewLength() const { return Along(GetObject().Size()); }
  float Along(Vec2 size) const { return horizontal ? size.x : size.y; }
  // How far the start of the content lies before the start of the view.
  float Offset() const;
  void SetOffset(float offset);
  float PlaceOf(int cell, const Jump& jump) const;
  void MoveTo(float place, const Jump& jump);
  // Follows what lies around the list and has given it other room.
  void KeepPlace();
  // Its upper edge, in the object around it.
  float Top() const;
  // Asks for the number of cells and their sizes.
  void Measure();
  // Places a row that scrolls along with the cells, and gives the length that it takes.
  float PlaceEndRow(const Ref<Object>& row, float from);
  void ShowCells();
  void Bind(int index);
  void PutAway(const Ref<ListCell>& cell);
  void Place(Object& object, float from, float length) const;
  // The cell that would rest there if the content stood at this offset.
  int Nearest(float offset) const;
  void Snap();
  void SnapTo(int cell);
  void StepGlide();

  Ref<ListSource> source_;
  std::vector<float> starts_;  // of each cell, and the end of the last one
  Vec2 measuredIn_;            // the list's size when they were measured
  float measuredAt_ = 0;       // and its upper edge
  // At an end of the content it can't keep its place. It makes up for that later, unless it was moved in between.
  float heldAt_ = 0;
  float heldBack_ = 0;
  std::map<int, Shown> visible_;
  std::vector<Ref<ListCell>> spare_;
  Ref<ListCell> offered_;  // showed the data that is being bound
  Ref<ListCell> taken_;    // for it
  std::optional<Glide> glide_;
  Postponed postponed_;
  bool isBinding_ = false;
  bool waitsToSnap_ = false;
  std::int64_t seenIn_ = -2;  // its last frame
  double touchedAt_ = -1e9;   // in Time::SinceStart
};

}  // namespace veloria
