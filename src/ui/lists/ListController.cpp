#include "ui/lists/ListController.h"

#include <ranges>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/ui/Layout.h"

namespace veloria {

void ListController::Describe(Type& type) {
  VELORIA_FIELDS(ListController, numberOfCellsPerRow, fits, OnListEnded);
  VELORIA_OPTIONAL_FIELDS(ListController, noContentObj);
}

ListView& ListController::List() const { return GetObject().Get<ListView>(); }

void ListController::ReloadList(Reload how) {
  switch (how) {
    case Reload::FromStart:
      return List().Reload();
    case Reload::InPlace:
      return List().ReloadInPlace();
    case Reload::AtEnd:
      return List().Reload(1);
    case Reload::None:
      return;
  }
}

void ListController::ShowLoading(bool isLoading, bool isBefore) {
  const Ref<Object>& row = isBefore ? List().rowBefore : List().rowAfter;
  if (!row || row->IsActive() == isLoading) return;
  row->SetActive(isLoading);
  List().ReloadInPlace();
}

// --- The three questions that the list asks ---

int ListController::CellCount(const ListView& list) {
  numberOfCellsPerRow = std::max(1, numberOfCellsPerRow);
  // Forgets the measured lengths of all items when the language or the width of the list has changed, because their
  // texts then need another amount of space.
  const Vec2 size = list.GetObject().Size();
  const std::pair measuredIn(PresentLanguage(), list.horizontal ? size.y : size.x);
  if (std::exchange(measuredIn_, measuredIn) != measuredIn) lengths_.clear();
  return (ItemCount() + numberOfCellsPerRow - 1) / numberOfCellsPerRow;
}

float ListController::CellSize(const ListView& list, int dataIndex) {
  const int first = dataIndex * numberOfCellsPerRow;
  const int end = std::min(first + numberOfCellsPerRow, ItemCount());
  float longest = 0;
  for (int item = first; item < end; ++item) {
    float length = fits ? MeasuredLength(item) : LengthOf(item);
    if (length <= 0) {
      const Vec2 size = TemplateOf(item).Size();
      length = list.horizontal ? size.x : size.y;
    }
    longest = std::max(longest, length);
  }
  return longest;
}

ListCell* ListController::CellView(ListView& list, int dataIndex, int) {
  const int first = dataIndex * numberOfCellsPerRow;
  // The list may have become shorter since this cell was requested. Then there is no item for the cell.
  if (first >= ItemCount()) return nullptr;
  ListCell& cell = list.TakeCell(CellOf(TemplateOf(first)));
  Object& row = cell.GetObject();
  row.name = "Cell " + std::to_string(first);
  if (numberOfCellsPerRow == 1) {
    Fill(row, first);
  } else {
    row.name += " to " + std::to_string(first + numberOfCellsPerRow - 1);
    for (int column = 0; column < numberOfCellsPerRow; ++column) {
      Object& copy = row.Child(column);
      const bool isFilled = first + column < ItemCount();
      copy.SetActive(isFilled);
      PlaceInRow(copy, column);
      if (isFilled) Fill(copy, first + column);
    }
  }
  if (first + numberOfCellsPerRow >= ItemCount()) {
    endedAt_ = Time::SinceStart();
    OnListEnded.Invoke();
  }
  return &cell;
}

// --- Templates ---

ListController::Pattern& ListController::PatternOf(Object& shown) {
  const auto known = std::find_if(patterns_.begin(), patterns_.end(), [&](const Pattern& pattern) {
    return pattern.shown == &shown && pattern.columns == numberOfCellsPerRow;
  });
  return known != patterns_.end() ? *known : patterns_.emplace_back(Pattern{shown, numberOfCellsPerRow, {}, {}});
}

// Finds the object that the list copies for its rows: the template of an item or, in a grid, a row of several copies of
// the template.
ListCell& ListController::CellOf(Object& shown) {
  Ref<ListCell>& cell = PatternOf(shown).cell;
  if (!cell && numberOfCellsPerRow == 1) {
    ListCell* own = shown.Find<ListCell>();
    cell = own ? own : &shown.Add<ListCell>();
  } else if (!cell) {
    Object& row = Object::Create("row", &GetObject());
    row.SetActive(false);
    for (int column = 0; column < numberOfCellsPerRow; ++column) Object::Copy(shown, &row);
    cell = row.Add<ListCell>();
  }
  return *cell;
}

// Places a cell in a row of a grid. All cells of a row have the same width, with gaps between them.
void ListController::PlaceInRow(Object& copy, int column) const {
  const ListView& list = List();
  // Whether the cells of a row are placed in reverse order: in Persian the first one is on the right, and in horizontal
  // lists at the top.
  const bool isReversed = list.horizontal || IsRightToLeft();
  const auto place = static_cast<float>(isReversed ? numberOfCellsPerRow - 1 - column : column);
  const float share = 1 / static_cast<float>(numberOfCellsPerRow);
  const float shorter = list.gap * (share - 1);
  const float shift = place * list.gap * share + shorter / 2;
  copy.SetPivot({0.5f, 0.5f});
  if (list.horizontal) {
    copy.SetAnchors({0, place * share}, {1, (place + 1) * share});
    copy.SetSizeDelta({0, shorter});
    copy.SetAnchoredPosition({0, shift});
  } else {
    copy.SetAnchors({place * share, 0}, {(place + 1) * share, 1});
    copy.SetSizeDelta({shorter, 0});
    copy.SetAnchoredPosition({shift, 0});
  }
}

float ListController::MeasuredLength(int item) {
  lengths_.resize(static_cast<std::size_t>(ItemCount()), -1.0f);
  float& length = lengths_[static_cast<std::size_t>(item)];
  if (length >= 0) return length;
  const ListView& list = List();
  Object& shown = TemplateOf(item);
  Ref<Object>& ruler = PatternOf(shown).ruler;
  if (!ruler) {
    ruler = Object::Copy(shown, &GetObject());
    ruler->name = "ruler";
    // Activates the copied cell for a moment, so that its components are ready when it is measured.
    ruler->SetActive(true);
    ruler->SetActive(false);
  }
  const auto columns = static_cast<float>(numberOfCellsPerRow);
  const Vec2 breadth = (list.GetObject().Size() - Vec2{list.gap, list.gap} * (columns - 1)) / columns;
  ruler->SetSize(list.horizontal ? Vec2{shown.Size().x, breadth.y} : Vec2{breadth.x, shown.Size().y});
  Fill(*ruler, item);
  LayoutNow(*ruler);
  length = PreferredLength(*ruler, list.horizontal ? Layout::X : Layout::Y);
  return length;
}

// --- Changes of the data ---

std::vector<ListController::Seen> ListController::InView() const {
  std::vector<Seen> items;
  if (!List().IsSeen()) return items;
  for (const ListCell* row : List().Cells()) {
    const int first = row->dataIndex * numberOfCellsPerRow;
    const int end = std::min(first + numberOfCellsPerRow, ItemCount());
    for (int item = first; item < end; ++item) {
      const Object& shown = row->GetObject();
      items.push_back(
          {MarkOf(item), (numberOfCellsPerRow == 1 ? shown : shown.Child(item - first)).WorldRect(), row->dataIndex});
    }
  }
  return items;
}

void ListController::Remember() {
  const double now = Time::SinceStart();
  std::erase_if(sights_, [&](const Sight& sight) { return now - sight.at > glance; });
  sights_.push_back({now, InView()});
}

void ListController::OnFollowing() {
  Remember();
  shiftedAt = Time::SinceStart();
}

std::optional<Vec2> ListController::Follow(Vec2 place) const {
  const auto sight =
      std::ranges::find_if(sights_, [](const Sight& other) { return Time::SinceStart() - other.at <= glance; });
  if (sight == sights_.end()) return place;
  const auto aimed = std::ranges::find_if(sight->items, [&](const Seen& item) { return item.place.Contains(place); });
  if (aimed == sight->items.end()) return std::nullopt;
  const std::vector<Seen> present = InView();
  const auto same = std::ranges::find(present, aimed->mark, &Seen::mark);
  if (same == present.end()) return std::nullopt;
  return place + same->place.Corner() - aimed->place.Corner();
}

void ListController::TellOfShift() {
  const std::vector<Seen> now = InView(), &before = sights_.back().items;
  const auto both = static_cast<std::ptrdiff_t>(std::min(now.size(), before.size()));
  if (!std::ranges::equal(now | std::views::take(both), before | std::views::take(both), {}, &Seen::mark,
                          &Seen::mark)) {
    shiftedAt = Time::SinceStart();
  }
}

void ListController::ShowEmptiness() {
  if (List().Source() != this) List().SetSource(this);
  if (noContentObj) noContentObj->SetActive(ItemCount() == 0);
}

void ListController::OnFilled(Reload how) {
  lengths_.clear();
  ShowEmptiness();
  how == Reload::InPlace ? List().ReloadInPlace(RowsMoved()) : ReloadList(how);
  TellOfShift();
}

int ListController::RowsMoved() const {
  const std::vector<Seen>& before = sights_.back().items;
  std::vector<int> ways;
  for (int item = 0; item < ItemCount() && List().Position() > 0; ++item) {
    const std::size_t mark = MarkOf(item);
    const auto seen = std::ranges::find(before, mark, &Seen::mark);
    if (mark != 0 && seen != before.end()) ways.push_back(item / numberOfCellsPerRow - seen->row);
  }
  if (ways.empty()) return 0;
  // After a change of the data, most items have moved by the same number of rows, but single ones may have changed
  // their places. The median of all movements is the common one.
  const auto middle = ways.begin() + static_cast<std::ptrdiff_t>(ways.size() / 2);
  std::ranges::nth_element(ways, middle);
  return *middle;
}

int ListController::RowsBefore(int at, int count) const {
  const std::vector<ListCell*> cells = List().Cells();
  const bool isBefore = !cells.empty() && at <= cells.front()->dataIndex * numberOfCellsPerRow;
  return isBefore ? count / numberOfCellsPerRow : 0;
}

void ListController::OnAdded(int at, int count) {
  ListView& list = List();
  if (!lengths_.empty()) lengths_.insert(lengths_.begin() + at, static_cast<std::size_t>(count), -1.0f);
  const bool follows = list.followsEnd && at + count == ItemCount() && list.IsAtEnd() && !list.IsDragged();
  const int rows = RowsBefore(at, count);
  ShowEmptiness();
  list.ReloadInPlace(rows);
  TellOfShift();
  if (follows) list.FollowEnd();
}

void ListController::OnRemoved(int at, int count) {
  if (!lengths_.empty()) lengths_.erase(lengths_.begin() + at, lengths_.begin() + at + count);
  const int rows = RowsBefore(at + 1, count);
  ShowEmptiness();
  List().ReloadInPlace(-rows);
  TellOfShift();
}

void ListController::OnChanged(int item) {
  if (!lengths_.empty()) lengths_[static_cast<std::size_t>(item)] = -1;
  List().ReloadInPlace();
}

bool ListController::WaitsAtEnd() const {
  // The seconds that a player has to read the last items before the list may scroll on to new ones.
  constexpr double patience = 1;
  const ListView& list = List();
  const auto along = [&](Vec2 size) { return list.horizontal ? size.x : size.y; };
  const float beyond = along(list.Range()) * (1 - list.Position());
  const bool tellsOfMore = list.rowAfter && list.rowAfter->IsActive();
  const bool isAtEnd = beyond <= (tellsOfMore ? along(list.rowAfter->Size()) + list.gap : 0) + 1;
  return isAtEnd && list.Position() > 0 && !list.IsDragged() && Time::SinceStart() - endedAt_ > patience;
}

void ListController::OnPage(int countBefore) {
  const bool isLedOn = WaitsAtEnd();
  ShowEmptiness();
  List().ReloadInPlace();
  if (isLedOn) List().JumpTo((countBefore - 1) / numberOfCellsPerRow);
  TellOfShift();
}

void ListController::JumpToItem(int item, float seconds) {
  if (item >= 0) List().JumpTo(item / numberOfCellsPerRow, {.viewPart = 0.3f, .seconds = seconds});
}

}  // namespace veloria
