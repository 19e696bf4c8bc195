#pragma once

#include "engine/ui/ListView.h"

namespace veloria {

// Where a list is scrolled to after it was filled with new data.
enum class Reload { FromStart, InPlace, AtEnd, None };

// What all long lists and grids have in common, whatever they show; PooledList adds the type of the data. This
// component sits on the <list> that it fills.
class ListController : public Component, public ListSource, public ShiftingKeys {
 public:
  int numberOfCellsPerRow = 1;  // above 1 the list is a grid
  bool fits = false;            // whether each cell is as long as its content, instead of as long as its template
  Ref<Object> noContentObj;     // shown instead of an empty list
  // Told when the last item is coming into view, so that the next page of data can be loaded. Also told when the list
  // is filled anew while its end is in view.
  Event<> OnListEnded;

  ListView& List() const;
  void ReloadList(Reload how);
  // Shows or hides the list's own row "rowAfter", or "rowBefore", which tells that more is being loaded.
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
  // Fills a cell, which is a copy of the item's template, with the data of the item.
  virtual void Fill(Object& copy, int item) = 0;
  // The length of an item; 0 stands for the length of its template.
  virtual float LengthOf(int item) const { return 0; }

  // A number by which an item is recognised after the data have changed; 0 when the item can't be told apart from
  // others.
  virtual std::size_t MarkOf(int item) const { return 0; }

  // Remembers which items are in view. Must be called before the data change; afterwards one of the functions below
  // must follow.
  void Remember();
  void OnFilled(Reload how);
  void OnAdded(int at, int count);
  void OnRemoved(int at, int count);
  void OnChanged(int item);
  // Shows a page that was added at the end. If the player waited for it there, the list scrolls on until the item that
  // was last before lies at the start of the view. Otherwise everything stays where it is.
  void OnPage(int countBefore);
  // Scrolls to an item, which comes to lie a little behind the start of the view.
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
  // Tells the input that other items now lie where the player saw the old ones, for which taps that are on their way
  // were meant.
  void TellOfShift();
  // By how many rows the items in view have moved in the new data. Nothing for a list that stands at its start, which
  // stays there and shows new items.
  int RowsMoved() const;
  // How many rows of the list have come before its view when this many items were added at this place.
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
    Ref<Object> ruler;  // a hidden copy with which the lengths of items are measured
  };
  Pattern& PatternOf(Object& shown);

  std::vector<Sight> sights_;  // what was in view before each change, kept for as long as a tap may be on its way
  double endedAt_ = 0;         // when the last item came into view
  std::vector<Pattern> patterns_;
  std::vector<float> lengths_;             // measured lengths by item; below 0 for items that weren't measured yet
  std::pair<Language, float> measuredIn_;  // the language and the breadth in which the items were measured
};

}  // namespace veloria
