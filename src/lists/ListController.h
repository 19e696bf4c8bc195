#pragma once

#include "engine/ui/ListView.h"

namespace veloria {

// Where a list stands after it was filled.
enum class Reload { FromStart, InPlace, AtEnd, None };

// What all long lists and grids do alike, whatever they show; PooledList adds the type of the data. It sits on the
// <list> that it fills.
class ListController : public Component, public ListSource, public ShiftingKeys {
 public:
  int numberOfCellsPerRow = 1;  // above 1: a grid
  bool fits = false;            // each cell is as long as what it shows, instead of as its template
  Ref<Object> noContentObj;     // shown instead of an empty list
  // The last item is coming into view: time for the next page. Also when the list is filled anew while it shows it.
  Event<> OnListEnded;

  ListView& List() const;
  void ReloadList(Reload how);
  // Shows or hides the list's own row "rowAfter", or "rowBefore", which tells that more is on its way.
  void ShowLoading(bool isLoading, bool isBefore = false);

  int CellCount(const ListView& list) override;
  float CellSize(const ListView& list, int dataIndex) override;
  ListCell* CellView(ListView& list, int dataIndex, int cellIndex) override;
  void OnFollowing() override;
  std::optional<Vec2> Follow(Vec2 place) const override;
  static void Describe(Type& type);

 protected:
  virtual int ItemCount() const = 0;
  virtual Object& TemplateOf(int item) const = 0;
  // Fills a copy of the item's template.
  virtual void Fill(Object& copy, int item) = 0;
  // A length of one's own for an item, 0 for that of its template.
  virtual float LengthOf(int item) const { return 0; }

  // What tells an item apart from others; 0 when nothing does.
  virtual std::size_t MarkOf(int item) const { return 0; }

  // Call this before the data changes, and one of those below afterwards.
  void Remember();
  void OnFilled(Reload how);
  void OnAdded(int at, int count);
  void OnRemoved(int at, int count);
  void OnChanged(int item);
  // A page came after the last one. Whoever waited for it at the end is led on: the item that was the last before comes
  // to lie at the start of the view. Any other goes on reading where he is.
  void OnPage(int countBefore);
  // Brings an item into view, a little after the start of it.
  void JumpToItem(int item, float seconds);

 private:
  struct Seen {
    std::size_t mark;
    Rect place;
    int row;
  };
  struct Sight {
    double at;
    std::vector<Seen> items;
  };
  std::vector<Seen> InView() const;
  // Other items have come into the places of those that were in view: whoever is tapping there means the old ones.
  void TellOfShift();
  // By how many rows what was in view has moved on in the new data; none for a list at its start, which shows what has
  // come there.
  int RowsMoved() const;
  // How many rows of the list have come before its view when items were added at this place.
  int RowsBefore(int at, int count) const;
  bool WaitsAtEnd() const;
  ListCell& CellOf(Object& shown);
  void PlaceInRow(Object& copy, int column) const;
  float MeasuredLength(int item);
  void ShowEmptiness();

  struct Pattern {
    Ref<Object> shown;
    int columns = 0;
    Ref<ListCell> cell;
    Ref<Object> ruler;  // a hidden copy that measures items
  };
  Pattern& PatternOf(Object& shown);

  std::vector<Sight> sights_;  // before each change, a glance long
  double endedAt_ = 0;         // when the last item came into view
  std::vector<Pattern> patterns_;
  std::vector<float> lengths_;             // measured ones by item; below 0: not yet
  std::pair<Language, float> measuredIn_;  // and breadth
};

}  // namespace veloria
