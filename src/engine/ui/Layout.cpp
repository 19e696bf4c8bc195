#include "engine/ui/Layout.h"

#include <unordered_map>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Graphic.h"

namespace veloria {

VELORIA_COMPONENT(LayoutItem)
VELORIA_COMPONENT(Row)
VELORIA_COMPONENT(Column)
VELORIA_COMPONENT(Grid)

namespace {

// All visible rows, columns and grids that arrange their children. Outer ones come before those inside them.
std::vector<Layout*>& Shown() {
  static std::vector<Layout*> shown;
  return shown;
}

// While layouts are being arranged, only they change sizes. So what a layout has found out about its children holds
// until the next change, and a frame in which nothing changes asks each child only once.
class Pass {
 public:
  Pass() {
    isRunning_ = true;
    Change();
  }
  ~Pass() { isRunning_ = false; }
  static void Change() { ++changes_; }
  static bool IsSame(std::uint64_t changes) { return isRunning_ && changes == changes_; }
  static std::uint64_t Changes() { return changes_; }

 private:
  static inline bool isRunning_ = false;
  static inline std::uint64_t changes_ = 0;
};

void SettleAll(const std::vector<Layout*>& layouts) {
  const Pass pass;
  for (const Layout::Axis axis : {Layout::X, Layout::Y}) {
    for (Layout* layout : layouts) layout->Settle(axis);
  }
}

float Length(Vec2 size, Layout::Axis axis) { return axis == Layout::X ? size.x : size.y; }

void SetLength(Object& object, Layout::Axis axis, float length) {
  Pass::Change();
  const Vec2 size = object.Size();
  object.SetSize(axis == Layout::X ? Vec2{length, size.y} : Vec2{size.x, length});
}

// What a component means to the layout that arranges its object. This is found out only once for each class, because
// dynamic casts would take a third of the time of all layouts.
enum class Role { None, Layout, Graphic };
Role RoleOf(const Component& component) {
  static std::unordered_map<const Type*, Role> known;
  const auto [found, isNew] = known.try_emplace(&component.GetType(), Role::None);
  if (isNew && dynamic_cast<const Layout*>(&component)) found->second = Role::Layout;
  if (isNew && dynamic_cast<const Graphic*>(&component)) found->second = Role::Graphic;
  return found->second;
}

void Mix(std::size_t& hash, std::size_t value) { hash = (hash ^ value) * 0x9E3779B97F4A7C15u + (hash >> 29); }
void Mix(std::size_t& hash, float value) { Mix(hash, std::hash<float>()(value)); }

}  // namespace

void LayoutItem::Describe(Type& type) { VELORIA_FIELDS(LayoutItem, grow, fitsWidth, fitsHeight); }

void Layout::Describe(Type& type) { VELORIA_FIELDS(Layout, gap, padding, fits, shortest, shrinks, fromLeft); }

void LineLayout::Describe(Type& type) {
  Layout::Describe(type);
  VELORIA_FIELDS(LineLayout, align, spread);
}

void Grid::Describe(Type& type) {
  Layout::Describe(type);
  VELORIA_FIELDS(Grid, columns, cell, spread);
}

void Layout::OnEnable() { Shown().push_back(this); }
void Layout::OnDisable() { std::erase(Shown(), this); }

float PreferredLength(const Object& object, Layout::Axis axis) {
  float longest = 0;
  for (const auto& component : object.Components()) {
    const Role role = RoleOf(*component);
    if (role == Role::Layout) return static_cast<const Layout&>(*component).Wish(axis);
    if (role == Role::Graphic) {
      longest = std::max(longest, Length(static_cast<const Graphic&>(*component).PreferredSize(), axis));
    }
  }
  return longest > 0 ? longest : Length(object.Size(), axis);
}

float Layout::Padding(std::size_t side) const {
  if (padding.empty()) return 0;
  return padding.size() == 4 ? padding[side] : padding[std::min(side % 2, padding.size() - 1)];
}

const std::vector<Layout::Item>& Layout::Items(Axis axis) const {
  auto& [items, changes] = found_[axis];
  if (Pass::IsSame(changes)) return items;
  changes = Pass::Changes();
  items.clear();
  for (Object* child : GetObject().Children()) {
    if (!child->IsActive() || child->IsDying()) continue;
    const LayoutItem* wishes = child->Find<LayoutItem>();
    if (wishes && wishes->isFree) continue;
    const bool fits = wishes && (axis == X ? wishes->fitsWidth : wishes->fitsHeight);
    items.push_back(
        {child, fits ? PreferredLength(*child, axis) : Length(child->Size(), axis), wishes ? wishes->grow : 0, fits});
  }
  return items;
}

// Changes the object's width or height. The object grows away from the edge of its parent to which it is tied, or to
// both sides if it is tied to the middle.
void Layout::FitTo(Axis axis, float length) {
  Object& object = GetObject();
  const float more = length - Length(object.Size(), axis);
  if (more == 0) return;
  const float held = Length(object.AnchorMin() + object.AnchorMax(), axis) / 2;
  const float shift = more * (Length(object.Pivot(), axis) - held);
  SetLength(object, axis, length);
  object.SetAnchoredPosition(object.AnchoredPosition() + (axis == X ? Vec2{shift, 0} : Vec2{0, shift}));
}

float Layout::ScaleToFit() const {
  const auto part = [&](Axis axis) { return Length(GetObject().Size(), axis) / std::max(Wish(axis), 1.0f); };
  return std::min({1.0f, part(X), part(Y)});
}

std::size_t Layout::State(const std::vector<Item>& items, Axis axis) const {
  std::size_t state = IsReversed(axis) ? 1 : 2;
  Mix(state, Length(GetObject().Size(), axis));
  Mix(state, Length(GetObject().Pivot(), axis));
  if (shrinks) Mix(state, GetObject().LocalScale().x);
  Mix(state, gap);
  for (const float side : padding) Mix(state, side);
  for (const Item& item : items) {
    Mix(state, reinterpret_cast<std::size_t>(item.object));
    Mix(state, item.wish);
    Mix(state, item.grow);
  }
  return state;
}

void Layout::Settle(Axis axis) {
  const std::vector<Item> items = Items(axis);
  if (fits && axis == MainAxis()) FitTo(axis, std::max(Wish(axis), shortest));
  if (shrinks) GetObject().SetLocalScale(ScaleToFit());
  if (State(items, axis) == settled_[axis]) return;

  const float length = Length(GetObject().Size(), axis) / (shrinks ? GetObject().LocalScale().x : 1);
  const float pivot = length * Length(GetObject().Pivot(), axis);
  // The layout measures positions from the top, and in Persian usually from the right. They are converted here, because
  // objects are placed from the lower left.
  const bool countsFromEnd = axis == Y || IsReversed(axis);
  const std::vector<Line> lines = Arrange(items, axis, length);
  for (std::size_t i = 0; i < items.size(); ++i) {
    Object& object = *items[i].object;
    const Line& line = lines[i];
    if (items[i].grow > 0 && axis == MainAxis()) {
      std::optional<float>& before = object.Get<LayoutItem>().lengthBeforeGrowth;
      before = before.value_or(items[i].wish);
    }
    SetLength(object, axis, line.length);
    const float corner = countsFromEnd ? length - line.from - line.length : line.from;
    Vec3 position = object.LocalPosition();
    (axis == X ? position.x : position.y) = corner + line.length * Length(object.Pivot(), axis) - pivot;
    object.SetLocalPosition(position);
  }
  settled_[axis] = State(Items(axis), axis);
}

float LineLayout::Wish(Axis axis) const {
  const std::vector<Item> items = Items(axis);
  float sum = 0;
  float longest = 0;
  for (const Item& item : items) {
    // Some items of the row or column were stretched to fill free room. Here their length before the stretching counts,
    // because the free room may have changed.
    const bool grows = item.grow > 0 && !item.fits;
    sum += grows ? item.object->Get<LayoutItem>().lengthBeforeGrowth.value_or(item.wish) : item.wish;
    longest = std::max(longest, item.wish);
  }
  if (axis == MainAxis() && !items.empty()) longest = sum + gap * static_cast<float>(items.size() - 1);
  return Before(axis) + longest + After(axis);
}

std::vector<Layout::Line> LineLayout::Arrange(const std::vector<Item>& items, Axis axis, float length) const {
  const float room = length - Before(axis) - After(axis);
  std::vector<Line> lines;
  if (axis != MainAxis()) {
    for (const Item& item : items) {
      const bool isStretched = item.fits || align == LayoutAlign::Stretch;
      const float own = isStretched ? room : item.wish;
      const float part = align == LayoutAlign::Middle ? 0.5f : align == LayoutAlign::End ? 1.0f : 0.0f;
      lines.push_back({Before(axis) + (room - own) * part, own});
    }
    return lines;
  }
  float shares = 0;
  float left = room - gap * static_cast<float>(items.empty() ? 0 : items.size() - 1);
  for (const Item& item : items) {
    shares += item.grow;
    left -= item.grow > 0 ? 0 : item.wish;
  }
  // If there is too little room for all items, those whose length depends on their content are shortened.
  float flexible = 0;
  for (const Item& item : items) flexible += item.fits && item.grow == 0 ? item.wish : 0;
  const float kept = left < 0 && flexible > 0 ? std::max(0.0f, 1 + left / flexible) : 1;
  left = std::max(0.0f, left);
  float between = gap;
  float at = Before(axis);
  if (shares == 0) {
    if (spread == LayoutAlign::Middle) at += left / 2;
    if (spread == LayoutAlign::End) at += left;
    if (spread == LayoutAlign::Stretch && items.size() > 1) between += left / static_cast<float>(items.size() - 1);
  }
  for (const Item& item : items) {
    const float own = item.grow > 0 ? left * item.grow / shares : item.fits ? item.wish * kept : item.wish;
    lines.push_back({at, own});
    at += own + between;
  }
  return lines;
}

float Grid::Wish(Axis axis) const {
  if (axis == Y && cell.y <= 0) {
    float end = Before(Y);
    for (const Line& line : ArrangeOwnHeights(Items(Y))) end = std::max(end, line.from + line.length);
    return end + After(Y);
  }
  const std::size_t count = Items(axis).size();
  const auto across = static_cast<std::size_t>(std::max(columns, 1));
  const std::size_t cells = axis == X ? across : (count + across - 1) / across;
  const float inner = cells == 0 ? 0 : static_cast<float>(cells) * (Length(cell, axis) + gap) - gap;
  return Before(axis) + inner + After(axis);
}

std::vector<Layout::Line> Grid::ArrangeOwnHeights(const std::vector<Item>& items) const {
  const auto across = static_cast<std::size_t>(std::max(columns, 1));
  std::vector<Line> lines;
  float start = Before(Y);
  for (std::size_t first = 0; first < items.size(); first += across) {
    const std::size_t end = std::min(first + across, items.size());
    float height = 0;
    for (std::size_t i = first; i < end; ++i) {
      height = std::max(height, items[i].wish);
      lines.push_back({start, items[i].wish});
    }
    start += height + gap;
  }
  return lines;
}

std::vector<Layout::Line> Grid::Arrange(const std::vector<Item>& items, Axis axis, float length) const {
  if (axis == Y && cell.y <= 0) return ArrangeOwnHeights(items);
  const auto across = static_cast<std::size_t>(std::max(columns, 1));
  const float room = length - Before(axis) - After(axis);
  float own = Length(cell, axis);
  if (own <= 0) own = (room - gap * static_cast<float>(across - 1)) / static_cast<float>(across);
  const float step = own + gap;
  const std::size_t inLast = items.size() % across;
  float shift = 0;  // how far the last row of the grid is moved to the middle or the end if it isn't full
  if (axis == X && inLast > 0 && spread != LayoutAlign::Start) {
    shift = static_cast<float>(across - inLast) * step * (spread == LayoutAlign::Middle ? 0.5f : 1.0f);
  }
  std::vector<Line> lines;
  for (std::size_t i = 0; i < items.size(); ++i) {
    const std::size_t place = axis == X ? i % across : i / across;
    const bool isInLast = i >= items.size() - inLast;
    lines.push_back({Before(axis) + static_cast<float>(place) * step + (isInLast ? shift : 0), own});
  }
  return lines;
}

void LayoutNow(Object& root) { SettleAll(root.AllBelow<Layout>()); }

void UseLayouts(World& world) {
  world.On(World::Phase::Layout, [] { SettleAll(Shown()); });
}

}  // namespace veloria
