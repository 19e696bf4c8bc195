#pragma once

#include "engine/ui/ListView.h"

namespace veloria {

// The position to which a list scrolls after it was filled with new data.
enum class Reload { FromStart, InPlace, AtEnd, None };

// What all long lists and grids have in common, whatever they show; PooledList adds the type of the data. This
// component sits on the <list> that it fills.
class ListController : public Component, public ListSource, public ShiftingKeys {
 public:
  int numberOfCellsPerRow = 1;  // above 1 the list is a grid
  bool fits = false;            // whether each cell is as long as its content, and not as long as its template
  Ref<Object> noContentObj;     // shown instead of an empty list
  // Told when the last item is coming into view, so that the next page of data can be loaded. Also told when the list
  // is filled anew while its end is in view.
  Event<> OnListEnded;

  ListView& List() const;
  void ReloadList(Reload how);
  // Shows or hides a row at the end of the list ("rowAfter") or at its beginning ("rowBefore"), which tells that more
  // items are being loaded.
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
  // The length of a list item in the direction of scrolling; 0 stands for the length of its template.
  virtual float LengthOf(int item) const { return 0; }

  // A number by which a list item is recognised after the data have changed; 0 if the item can't be told apart from
  // others.
  virtual std::size_t MarkOf(int item) const { return 0; }

  // Remembers which items are in view. Must be called before the list's data change. Afterwards one of the functions
  // below must be called.
  void Remember();
  void OnFilled(Reload how);
  void OnAdded(int at, int count);
  void OnRemoved(int at, int count);
  void OnChanged(int item);
  // Shows a page of items that was added at the end of the list. If the player was waiting there for more items, the
  // list scrolls on to the new ones. Otherwise everything stays where it is.
  void OnPage(int countBefore);
  // Scrolls the list to an item, which is then shown near the beginning of the visible part.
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
  // Tells the input system that the list's items have moved. A tap that the player has aimed at an old item must not
  // hit another one.
  void TellOfShift();
  // By how many rows the visible items have moved in the new data. Gives nothing if the list is scrolled to its
  // beginning: there it stays, and shows new items.
  int RowsMoved() const;
  // How many rows were added before the visible part of the list, when `count` items were added at `at`.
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
    Ref<Object> ruler;  // a hidden copy of a cell, by which the lengths of items are measured
  };
  Pattern& PatternOf(Object& shown);

  // Which items were visible before each change of the data; kept while a tap may still be aimed at them.
  std::vector<Sight> sights_;
  double endedAt_ = 0;  // the time at which the list's last item came into view
  std::vector<Pattern> patterns_;
  // The measured length of each item; below 0 for items that weren't measured yet.
  std::vector<float> lengths_;
  std::pair<Language, float> measuredIn_;  // the language and the list width for which the items were measured
};

}  // namespace veloria
