#include "engine/ui/ListView.h"

#include "engine/Describe.h"
#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(ListView)

void ListView::Describe(Type& type) {
  ScrollRect::Describe(type);
  // Scene files can't set the field `content` of a list, because the list creates this object itself.
  std::erase_if(type.fields, [](const Type::FieldInfo& field) { return field.name == "content"; });
  VELORIA_FIELDS(ListView, gap, startMargin, endMargin, snaps, snapPlace, followsEnd, scrolled, snapped);
  VELORIA_OPTIONAL_FIELDS(ListView, rowBefore, rowAfter);
}

void ListView::OnLanguage() {
  if (!content) {
    content = Object::Create("cells", &GetObject());
    content->SetAnchors({0, 0}, {1, 1});
    content->SetSizeDelta({});
  }
  // The language may have changed. A horizontal list then runs in the other direction, but stays scrolled by the same
  // distance.
  const float offset = horizontal ? std::abs(content->AnchoredPosition().x) : Offset();
  ScrollRect::OnLanguage();
  SetOffset(offset);
  postponed_.reloadInPlace = postponed_.reloadInPlace.value_or(0);
}

void ListView::Awake() {
  if (!content) OnLanguage();
}

void ListView::SetSource(ListSource* source) {
  source_ = source;
  postponed_ = {.reload = 0.0f};
}

float ListView::Offset() const {
  const Vec2 position = content->AnchoredPosition();
  return horizontal ? position.x * (IsRightToLeft() ? 1.0f : -1.0f) : position.y;
}

void ListView::SetOffset(float offset) {
  const float x = offset * (IsRightToLeft() ? 1.0f : -1.0f);
  content->SetAnchoredPosition(horizontal ? Vec2{x, 0} : Vec2{0, offset});
}

float ListView::Position() const {
  const float length = content ? Along(Range()) : 0;
  return length > 0 ? Offset() / length : 0;
}

bool ListView::IsAtEnd() const {
  // Whether the reader is at the end of the list. This also counts while the list is still scrolling to its end, and if
  // the reader was at the end until the list has just become smaller.
  const float room = measuredIn_ == Vec2{} ? ViewLength() : Along(measuredIn_);
  return !content || (glide_ ? glide_->to : Offset()) >= Along(content->Size()) - room - 1;
}

float ListView::Top() const { return GetObject().LocalPosition().y + GetObject().LocalRect().y + GetObject().Size().y; }

void ListView::KeepPlace() {
  if (!followsEnd || measuredIn_ == Vec2{} || measuredIn_ == GetObject().Size()) return;
  const auto end = [&](float room) { return std::max(0.0f, Along(content->Size()) - room); };
  const float shift = IsAtEnd() ? end(ViewLength()) - end(Along(measuredIn_)) : measuredAt_ - Top();
  if (glide_) {
    glide_->from += shift;
    glide_->to += shift;
  }
  const float offset = Offset() + shift + (std::abs(Offset() - heldAt_) < 1 ? heldBack_ : 0);
  heldAt_ = IsDragged() ? offset : std::clamp(offset, 0.0f, end(ViewLength()));
  heldBack_ = offset - heldAt_;
  SetOffset(heldAt_);
}

void ListView::DoPostponed() {
  const Postponed asked = std::exchange(postponed_, {});
  if (asked.reload) Reload(*asked.reload);
  if (asked.reloadInPlace) ReloadInPlace(*asked.reloadInPlace);
  if (asked.jump) JumpTo(asked.jump->first, asked.jump->second);
}

void ListView::Reload(float position) {
  postponed_ = {};
  if (!CanChange()) {
    postponed_.reload = position;
    return;
  }
  glide_.reset();
  StopMovement();
  for (const auto& [index, shown] : visible_) PutAway(shown.cell);
  visible_.clear();
  Measure();
  SetOffset(Along(Range()) * position);
  ShowCells();
}

void ListView::ReloadInPlace(int added) {
  if (!CanChange()) {
    postponed_.reloadInPlace = postponed_.reloadInPlace.value_or(0) + added;
    if (postponed_.jump) postponed_.jump->first += added;
    return;
  }
  DoPostponed();
  KeepPlace();
  const int first = visible_.empty() ? -1 : visible_.begin()->first;
  const float was = first < 0 ? 0 : starts_[static_cast<std::size_t>(first)];
  for (auto& [index, shown] : std::exchange(visible_, {})) {
    if (index + added < 0) {
      PutAway(shown.cell);
    } else {
      visible_[index + added] = {shown.cell, true};
    }
  }
  Measure();
  const int now = first + added;
  const bool isThere = first >= 0 && now >= 0 && now < static_cast<int>(starts_.size());
  const float shift = isThere ? starts_[static_cast<std::size_t>(now)] - was : 0;
  const float range = Along(Range());
  if (glide_) {
    glide_->from += shift;
    glide_->to = std::clamp(glide_->to + shift, 0.0f, range);
  }
  const float offset = Offset() + shift;
  SetOffset(IsDragged() ? offset : std::clamp(offset, 0.0f, range));
  ShowCells();
}

float ListView::PlaceEndRow(const Ref<Object>& row, float from) {
  if (!row || !row->IsActive()) return 0;
  if (row->Parent() != content.Get()) row->SetParent(content.Get(), false);
  const float length = Along(row->Size());
  Place(*row, from, length);
  return length + gap;
}

void ListView::Measure() {
  if (!content) OnLanguage();
  measuredIn_ = GetObject().Size();
  measuredAt_ = Top();
  const int count = source_ ? source_->CellCount(*this) : 0;
  starts_.assign(1, startMargin + PlaceEndRow(rowBefore, startMargin));
  for (int i = 0; i < count; ++i) starts_.push_back(starts_.back() + source_->CellSize(*this, i) + gap);
  const float end = starts_.back() + PlaceEndRow(rowAfter, starts_.back());
  const float length = end - (end > startMargin ? gap : 0) + endMargin;
  content->SetSize(horizontal ? Vec2{length, content->Size().y} : Vec2{content->Size().x, length});
}

ListCell& ListView::TakeCell(ListCell& pattern) {
  const auto isCopy = [&](const Ref<ListCell>& cell) { return cell && cell->pattern_.Get() == &pattern; };
  if (isCopy(offered_)) {
    taken_ = std::exchange(offered_, {});
    return *taken_;
  }
  const auto spare = std::find_if(spare_.begin(), spare_.end(), isCopy);
  if (spare != spare_.end()) {
    taken_ = *spare;
    spare_.erase(spare);
  } else {
    taken_ = Object::Copy(pattern.GetObject(), content.Get()).Get<ListCell>();
    taken_->pattern_ = &pattern;
  }
  // The new cell must be active before it is filled with data, so that its components are ready. The template from
  // which it was copied may be hidden.
  taken_->GetObject().SetActive(true);
  return *taken_;
}

void ListView::PutAway(const Ref<ListCell>& cell) {
  if (!cell) return;
  cell->GetObject().SetActive(false);
  spare_.push_back(cell);
}

bool ListView::IsSeen() const { return seenIn_ >= Time::Frame() - 1; }

std::vector<ListCell*> ListView::Cells() const {
  std::vector<ListCell*> cells;
  for (const auto& [index, shown] : visible_) {
    if (shown.cell) cells.push_back(shown.cell.Get());
  }
  return cells;
}

void ListView::Place(Object& object, float from, float length) const {
  const float edge = horizontal && !IsRightToLeft() ? 0.0f : 1.0f;
  // Ties an object of the list, such as a cell, to the edge at which the list begins. The object becomes as wide as the
  // list or, in a horizontal list, as high.
  object.SetPivot(horizontal ? Vec2{edge, 0.5f} : Vec2{0.5f, edge});
  object.SetAnchors(horizontal ? Vec2{edge, 0} : Vec2{0, edge}, horizontal ? Vec2{edge, 1} : Vec2{1, edge});
  object.SetSizeDelta(horizontal ? Vec2{length, 0} : Vec2{0, length});
  const float away = edge > 0 ? -from : from;
  object.SetAnchoredPosition(horizontal ? Vec2{away, 0} : Vec2{0, away});
}

void ListView::Bind(int index) {
  // If the data source can't fill a cell, the cell's position in the list stays empty, and the data source isn't asked
  // for this cell again.
  Shown& shown = visible_[index];
  offered_ = std::exchange(shown, {}).cell;
  taken_ = {};
  log::Guard("List", [&] {
    if (ListCell* cell = source_->CellView(*this, index, index)) {
      const auto at = static_cast<std::size_t>(index);
      cell->dataIndex = index;
      Place(cell->GetObject(), starts_[at], starts_[at + 1] - starts_[at] - gap);
      shown.cell = cell;
    }
  });
  if (taken_.Get() != shown.cell.Get()) PutAway(taken_);
  PutAway(std::exchange(offered_, {}));
}

// Fills the cells that have come into view with data, and keeps those that have left the view to be used again.
void ListView::ShowCells() {
  if (!source_ || isBinding_) return;
  const float from = Offset();
  const float to = from + ViewLength();
  const int count = static_cast<int>(starts_.size()) - 1;
  const auto isIn = [&](int i) {
    const auto at = static_cast<std::size_t>(i);
    return i < count && starts_[at] < to && starts_[at + 1] - gap > from;
  };
  for (auto entry = visible_.begin(); entry != visible_.end();) {
    if (isIn(entry->first)) {
      ++entry;
      continue;
    }
    PutAway(entry->second.cell);
    entry = visible_.erase(entry);
  }
  isBinding_ = true;
  const auto first = std::upper_bound(starts_.begin(), starts_.end(), from) - starts_.begin() - 1;
  for (int i = std::max(0, static_cast<int>(first)); i < count && starts_[static_cast<std::size_t>(i)] < to; ++i) {
    const auto known = visible_.find(i);
    if (isIn(i) && (known == visible_.end() || known->second.isStale)) Bind(i);
  }
  isBinding_ = false;
}

void ListView::OnMoved() {
  ShowCells();
  scrolled.Invoke();
}

void ListView::LateUpdate() {
  seenIn_ = Time::Frame();
  DoPostponed();
  // The list's size may have changed because other elements on the page have grown or shrunk.
  if (source_ && measuredIn_ != GetObject().Size()) ReloadInPlace();
  if (glide_) StepGlide();
  // When a scrolling list becomes slower than this, in units per second, it moves to the nearest cell and stops there.
  constexpr float snapVelocity = 400;
  const float speed = std::abs(horizontal ? velocity.x : velocity.y);
  if (waitsToSnap_ && speed < snapVelocity) Snap();
  ScrollRect::LateUpdate();
}

}  // namespace veloria
