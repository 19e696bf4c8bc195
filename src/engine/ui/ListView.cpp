#include "engine/ui/ListView.h"

#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(ListView)

namespace {

float EaseCircular(float t) {
  t = Clamp01(t) * 2;
  return t < 1 ? (1 - std::sqrt(1 - t * t)) / 2 : (std::sqrt(1 - (t - 2) * (t - 2)) + 1) / 2;
}

}  // namespace

void ListView::Describe(Type& type) {
  ScrollRect::Describe(type);
  // The list makes its content itself.
  std::erase_if(type.fields, [](const Type::FieldInfo& field) { return field.name == "content"; });
  type.Field("gap", &ListView::gap);
  type.Field("startMargin", &ListView::startMargin);
  type.Field("endMargin", &ListView::endMargin);
  type.Field("snaps", &ListView::snaps);
  type.Field("snapPlace", &ListView::snapPlace);
  type.Field("snapVelocity", &ListView::snapVelocity);
  type.Field("scrolled", &ListView::scrolled);
}

void ListView::OnLanguage() {
  if (!content) {
    content = Object::Create("cells", &GetObject());
    content->SetAnchors({0, 0}, {1, 1});
    content->SetSizeDelta({});
  }
  const float offset = Offset();
  ScrollRect::OnLanguage();
  SetOffset(offset);
}

void ListView::Awake() {
  if (!content) OnLanguage();
}

void ListView::SetSource(ListSource* source) {
  source_ = source;
  reloadAt_ = 0;
}

float ListView::ViewLength() const { return horizontal ? GetObject().Size().x : GetObject().Size().y; }

float ListView::Offset() const {
  const Vec2 position = content->AnchoredPosition();
  return horizontal ? position.x * (IsRightToLeft() ? 1.0f : -1.0f) : position.y;
}

void ListView::SetOffset(float offset) {
  const float x = offset * (IsRightToLeft() ? 1.0f : -1.0f);
  content->SetAnchoredPosition(horizontal ? Vec2{x, 0} : Vec2{0, offset});
}

float ListView::Position() const {
  if (!content) return 0;
  const Vec2 range = Range();
  const float length = horizontal ? range.x : range.y;
  return length > 0 ? Offset() / length : 0;
}

void ListView::Reload(float position) {
  // A cell that is being bound may bring more data; the list is then built anew when it is done.
  if (isBinding_) {
    reloadAt_ = position;
    return;
  }
  if (!content) OnLanguage();
  reloadAt_.reset();
  glide_.reset();
  StopMovement();
  for (const auto& [index, cell] : visible_) {
    if (!cell) continue;
    cell->GetObject().SetActive(false);
    spare_.push_back(cell);
  }
  visible_.clear();

  const int count = source_ ? source_->CellCount(*this) : 0;
  starts_.assign(1, startMargin);
  for (int i = 0; i < count; ++i) starts_.push_back(starts_.back() + source_->CellSize(*this, i) + gap);
  const float length = starts_.back() - (count > 0 ? gap : 0) + endMargin;
  content->SetSize(horizontal ? Vec2{length, content->Size().y} : Vec2{content->Size().x, length});
  SetOffset(std::max(0.0f, length - ViewLength()) * position);
  ShowCells();
}

ListCell& ListView::TakeCell(ListCell& pattern) {
  for (auto spare = spare_.begin(); spare != spare_.end(); ++spare) {
    if (!*spare || (*spare)->pattern_.Get() != &pattern) continue;
    ListCell& cell = **spare;
    spare_.erase(spare);
    cell.GetObject().SetActive(true);
    return cell;
  }
  auto& cell = Object::Copy(pattern.GetObject(), content.Get()).Get<ListCell>();
  cell.pattern_ = &pattern;
  // It wakes here, before it is bound, also when its pattern is hidden.
  cell.GetObject().SetActive(true);
  return cell;
}

std::vector<ListCell*> ListView::Cells() const {
  std::vector<ListCell*> cells;
  for (const auto& [index, cell] : visible_) {
    if (cell) cells.push_back(cell.Get());
  }
  return cells;
}

void ListView::RefreshCells() {
  for (ListCell* cell : Cells()) cell->Refresh();
}

void ListView::Place(Object& cell, int index) const {
  const auto i = static_cast<std::size_t>(index);
  const float length = starts_[i + 1] - starts_[i] - gap;
  const float edge = horizontal && !IsRightToLeft() ? 0.0f : 1.0f;
  // Held at the start along the list, and over its whole breadth.
  cell.SetPivot(horizontal ? Vec2{edge, 0.5f} : Vec2{0.5f, edge});
  cell.SetAnchors(horizontal ? Vec2{edge, 0} : Vec2{0, edge}, horizontal ? Vec2{edge, 1} : Vec2{1, edge});
  cell.SetSizeDelta(horizontal ? Vec2{length, 0} : Vec2{0, length});
  const float away = edge > 0 ? -starts_[i] : starts_[i];
  cell.SetAnchoredPosition(horizontal ? Vec2{away, 0} : Vec2{0, away});
}

// Binds the cells that have come into view, and keeps those that have left it for later.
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
    if (entry->second) {
      entry->second->GetObject().SetActive(false);
      spare_.push_back(entry->second);
    }
    entry = visible_.erase(entry);
  }
  isBinding_ = true;
  const auto first = std::upper_bound(starts_.begin(), starts_.end(), from) - starts_.begin() - 1;
  for (int i = std::max(0, static_cast<int>(first)); i < count && starts_[static_cast<std::size_t>(i)] < to; ++i) {
    if (!isIn(i) || visible_.contains(i)) continue;
    log::Guard("List", [&] {
      ListCell* cell = source_->CellView(*this, i, i);
      visible_[i] = cell;
      if (!cell) return;
      cell->dataIndex = i;
      Place(cell->GetObject(), i);
    });
  }
  isBinding_ = false;
}

void ListView::OnMoved() {
  ShowCells();
  scrolled.Invoke();
}

float ListView::PlaceOf(int cell, const Jump& jump) const {
  const auto i = static_cast<std::size_t>(cell);
  const float length = starts_[i + 1] - starts_[i] - (jump.countsGap ? 0 : gap);
  const float place = starts_[i] + length * jump.cellPart - ViewLength() * jump.viewPart;
  const Vec2 range = Range();
  return std::clamp(place, 0.0f, horizontal ? range.x : range.y);
}

void ListView::JumpTo(int dataIndex, Jump jump) {
  if (reloadAt_ && !isBinding_) Reload(*reloadAt_);
  if (dataIndex < 0 || dataIndex >= static_cast<int>(starts_.size()) - 1) return;
  StopMovement();
  const float place = PlaceOf(dataIndex, jump);
  if (jump.seconds > 0) {
    glide_ = Glide{Offset(), place, jump.seconds, 0, std::move(jump.onDone)};
    return;
  }
  glide_.reset();
  SetOffset(place);
  ShowCells();
  if (jump.onDone) jump.onDone();
}

void ListView::OnBeginDrag(const PointerEvent& event) {
  glide_.reset();
  waitsToSnap_ = false;
  ScrollRect::OnBeginDrag(event);
}

void ListView::OnEndDrag(const PointerEvent& event) {
  ScrollRect::OnEndDrag(event);
  waitsToSnap_ = snaps;
}

void ListView::OnWheel(const PointerEvent& event) {
  glide_.reset();
  ScrollRect::OnWheel(event);
  waitsToSnap_ = snaps;
}

void ListView::Snap() {
  waitsToSnap_ = false;
  if (starts_.size() < 2) return;
  const float mark = Offset() + ViewLength() * snapPlace;
  int best = 0;
  float least = 1e9f;
  for (std::size_t i = 0; i + 1 < starts_.size(); ++i) {
    const float distance = std::abs(Lerp(starts_[i], starts_[i + 1] - gap, snapPlace) - mark);
    if (distance < least) {
      least = distance;
      best = static_cast<int>(i);
    }
  }
  JumpTo(best, {snapPlace, snapPlace, false, 0.3f, [this, best] {
                  const auto cell = visible_.find(best);
                  snapped.Invoke(*this, best, best, cell == visible_.end() ? nullptr : cell->second.Get());
                }});
}

void ListView::StepGlide() {
  glide_->past += Time::UnscaledDeltaTime();
  SetOffset(Lerp(glide_->from, glide_->to, EaseCircular(glide_->past / glide_->seconds)));
  if (glide_->past < glide_->seconds) return;
  const Callback<> onDone = std::move(glide_->onDone);
  glide_.reset();
  ShowCells();
  onDone.Call();
}

void ListView::LateUpdate() {
  if (reloadAt_) Reload(*reloadAt_);
  if (glide_) StepGlide();
  const float speed = std::abs(horizontal ? velocity.x : velocity.y);
  if (waitsToSnap_ && speed < snapVelocity) Snap();
  ScrollRect::LateUpdate();
}

}  // namespace veloria
