#pragma once

#include "engine/ui/ListView.h"

namespace veloria {

// The position to which a list scrolls after it was filled with new data.
enum class Reload { FromStart, InPlace, AtEnd, None };

// The base class for all long lists and grids. It creates cells for the visible items and loads more items when the
// player reaches the end. The derived class PooledList adds the data. The component belongs to the same object as the
// list that it fills.
class ListController : public Component, public ListSource, public ShiftingKeys {
 public:
  int numberOfCellsPerRow = 1;  // how many cells each row of the list has; a list with more than one is a grid
  // Whether the length of each cell depends on its content; otherwise all cells are as long as their template.
  bool fits = false;
  Ref<Object> noContentObj;  // the object that is shown instead of the list when the list is empty
  // Raised when the last item comes into view, so that the next page of data can be loaded. Also raised if the list is
  // filled with new data while its end is visible.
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
  // The height of a list item, or its width in a horizontal list. 0 means that the item is as long as its template.
  virtual float LengthOf(int item) const { return 0; }

  // A number by which a list item is recognised after the data have changed; 0 if the item can't be told apart from
  // others.
  virtual std::size_t MarkOf(int item) const { return 0; }

  // Remembers which items are visible now, so that they can stay in their places when the list's data change. Must be
  // called before the change. After it, one of the functions below must be called.
  void Remember();
  void OnFilled(Reload how);
  void OnAdded(int at, int count);
  void OnRemoved(int at, int count);
  void OnChanged(int item);
  // Called when another page of items was added at the end of the list. If the player has reached the end and is
  // waiting for more, the list scrolls to the new items. Otherwise it stays where it is.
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
  // Tells the input system that the list's items have moved. If the player taps just now, the tap must not hit an item
  // that has only just moved below the finger.
  void TellOfShift();
  // After a change of the list's data, calculates by how many rows the visible items have moved. Returns 0 if the list
  // is at its beginning, because there it stays and shows the new items.
  int RowsMoved() const;
  // When `count` items were added at the index `at`, calculates how many new rows lie before the visible part of the
  // list.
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
    // A hidden copy of the cell, which is filled with an item's data to measure how long the item is.
    Ref<Object> ruler;
  };
  Pattern& PatternOf(Object& shown);

  // The items that were visible before each of the last changes of the data. A tap just after a change may be meant for
  // one of them.
  std::vector<Sight> sights_;
  double endedAt_ = 0;  // the time at which the list's last item came into view, in seconds since the program's start
  std::vector<Pattern> patterns_;
  // The measured length of each item; below 0 for items that weren't measured yet.
  std::vector<float> lengths_;
  // The language and the width that the list had when its items were measured; if either changes, they are measured
  // again.
  std::pair<Language, float> measuredIn_;
};

}  // namespace veloria
