#include "engine/draw/DrawOrder.h"

#include <algorithm>

#include "engine/World.h"
#include "engine/draw/DrawList.h"

namespace veloria {

namespace {

constexpr float almost = 0.5f;

// The smallest upright rectangle that contains a turned one.
Rect Around(const Matrix& place, const Rect& rect) {
  const Vec3 center = place * Vec3(rect.Center());
  const float halfWidth = (std::abs(place.right.x) * rect.width + std::abs(place.up.x) * rect.height) / 2;
  const float halfHeight = (std::abs(place.right.y) * rect.width + std::abs(place.up.y) * rect.height) / 2;
  return {center.x - halfWidth, center.y - halfHeight, halfWidth * 2, halfHeight * 2};
}

// Tells how far a clipping rectangle is extended beyond one edge of the canvas, because a larger window shows more
// there. It is extended if it ends at this edge, or if it reaches from this edge to the opposite one. `past` and
// `pastOpposite` are the distances by which it lies beyond these two edges.
float Beyond(float past, float pastOpposite) {
  return past >= -almost && (past <= almost || pastOpposite >= -almost) ? 4000 : 0;
}

// Extends a clipping rectangle beyond the canvas. A window that is higher or wider than the canvas shows more than the
// canvas, so graphics that are cut only at the canvas's edge continue there. Pages that are higher than the canvas have
// edges of their own.
Rect ExtendBeyondCanvas(const Matrix& place, const Rect& rect, float edge) {
  if (place.right.y != 0 || place.up.x != 0 || place.right.x <= 0 || place.up.y <= 0) return rect;
  const Rect own = Around(place, rect);
  const float pastLeft = canvasBounds.left - own.x, pastRight = own.x + own.width - canvasBounds.right;
  const float pastBottom = -edge - own.y, pastTop = own.y + own.height - edge;
  const float left = Beyond(pastLeft, pastRight), right = Beyond(pastRight, pastLeft);
  const float below = Beyond(pastBottom, pastTop), above = Beyond(pastTop, pastBottom);
  return {rect.x - left, rect.y - below, rect.width + left + right, rect.height + below + above};
}

// Moves a point to the canvas's edge if the point lies beyond. Graphics that fill the whole width of the canvas are
// drawn beyond its edges, too, so a touch there counts as one at the nearest edge.
Vec2 ToEdge(const DrawOrder::Entry& entry, const Rect& rect, Vec2 point) {
  const Rect own = Around(entry.place, rect);
  const bool staysThere = entry.clip >= 0 || own.x > canvasBounds.left + almost ||
                          own.x + own.width < canvasBounds.right - almost || own.Contains(point);
  if (staysThere) return point;
  const float edge = entry.edge - almost;
  return {std::clamp(point.x, canvasBounds.left + almost, canvasBounds.right - almost),
          std::clamp(point.y, -edge, edge)};
}

Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x);
  const float y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.x + a.width, b.x + b.width) - x),
          std::max(0.0f, std::min(a.y + a.height, b.y + b.height) - y)};
}

// Converts a point on the canvas to the units of an object that may be turned or scaled.
Vec2 ToLocal(const Matrix& place, Vec2 point) {
  const float area = place.right.x * place.up.y - place.right.y * place.up.x;
  // An object that is seen from the side has no area on the canvas, so no point hits it.
  if (std::abs(area) < 1e-9f) return {1e9f, 1e9f};
  const Vec2 away = point - place.origin.Xy();
  return {(away.x * place.up.y - away.y * place.up.x) / area, (away.y * place.right.x - away.x * place.right.y) / area};
}

// Returns the component as a Visual if it is one, otherwise null. Remembers the answer for each class, because a cast
// for each component in each frame would be slow.
Visual* AsVisual(Component& component) {
  static std::unordered_map<const Type*, bool> known;
  const auto [entry, isNew] = known.try_emplace(&component.GetType(), false);
  if (isNew) entry->second = dynamic_cast<Visual*>(&component) != nullptr;
  return entry->second ? static_cast<Visual*>(&component) : nullptr;
}

bool Lingers(const Object& object) {
  return std::ranges::any_of(object.Components(), [](const auto& component) {
    const Visual* visual = AsVisual(*component);
    return visual && visual->Lingers();
  });
}

}  // namespace

void DrawOrder::Collect(const World& world) {
  entries.clear();
  clips.clear();
  isSorted_ = true;
  view_ = {-world.view.x / 2, -world.view.y / 2, world.view.x, world.view.y};
  for (const auto& scene : world.Scenes()) {
    state = {};
    Walk(*scene);
  }
  if (isSorted_) return;
  std::stable_sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
    return std::pair(a.layer, a.order) < std::pair(b.layer, b.order);
  });
}

std::size_t DrawOrder::LastPageEnd() const {
  const auto end = std::ranges::upper_bound(entries, lastPage, {}, &Entry::layer);
  const bool isThere = end != entries.begin() && std::prev(end)->layer == lastPage;
  return isThere ? static_cast<std::size_t>(end - entries.begin()) : 0;
}

bool DrawOrder::IsFarOutside(const Object& object) const {
  constexpr float reach = 100;
  const Rect own = Around(state.place, object.LocalRect());
  const Rect& seen = state.clip < 0 ? view_ : clips[state.clip].bounds;
  return own.x > seen.x + seen.width + reach || own.x + own.width < seen.x - reach ||
         own.y > seen.y + seen.height + reach || own.y + own.height < seen.y - reach;
}

void DrawOrder::Walk(const Object& object) {
  const bool lingers = !object.IsShown() && (state.lingers ? object.IsActive() : Lingers(object));
  if (!object.IsShown() && !lingers) return;
  const State outer = state;
  state.lingers = lingers;
  state.place = outer.place * object.LocalMatrix();
  if (state.scrolled && object.Parent() == state.scrolled && IsFarOutside(object)) {
    state = outer;
    return;
  }
  visuals_.clear();
  for (const auto& component : object.Components()) {
    Visual* visual = AsVisual(*component);
    if (visual && visual->IsEnabled()) visuals_.push_back(visual);
  }
  for (Visual* visual : visuals_) visual->Enter(*this);
  for (Visual* visual : visuals_) visual->Join(*this);
  for (Visual* visual : visuals_) visual->Enclose(*this);
  if (!state.leavesOutChildren) {
    for (std::size_t i = 0; i < object.ChildCount(); ++i) Walk(object.Child(static_cast<int>(i)));
  }
  state = outer;
}

void Graphic::Join(DrawOrder& order) {
  const DrawOrder::State& state = order.state;
  order.Add({this, state.place, state.opacity, state.clip, takesTouches && state.takesTouches, state.layer, state.order,
             state.edge});
}

void DrawOrder::Add(const Entry& entry) {
  if (!entries.empty() && std::pair(entry.layer, entry.order) < std::pair(entries.back().layer, entries.back().order)) {
    isSorted_ = false;
  }
  entries.push_back(entry);
}

void DrawOrder::AddClip(const Rect& given, const Corners& radius, const EdgeFade& fade) {
  const Rect rect = ExtendBeyondCanvas(state.place, given, state.edge);
  const Clip* outer = state.clip < 0 ? nullptr : &clips[state.clip];
  const Rect own = Around(state.place, rect);
  Rect safe;
  if (state.place.right.y == 0 && state.place.up.x == 0) {
    const float largest = std::max({radius.topLeft, radius.topRight, radius.bottomRight, radius.bottomLeft});
    const float corner = std::min(largest, std::min(rect.width, rect.height) / 2) * 0.3f * state.place.up.Length() + 1;
    safe = {own.x + corner, own.y + corner, own.width - corner * 2, own.height - corner * 2};
    const float low = fade.low * state.place.up.Length();
    const float faded = low + fade.high * state.place.up.Length();
    if (fade.isUpright) safe = {safe.x, safe.y + low, safe.width, safe.height - faded};
    if (!fade.isUpright) safe = {safe.x + low, safe.y, safe.width - faded, safe.height};
  }
  clips.push_back({state.place, rect, radius, fade, state.clip, outer ? Common(outer->bounds, own) : own,
                   outer ? Common(outer->safe, safe) : safe});
  state.clip = static_cast<int>(clips.size()) - 1;
}

bool DrawOrder::Contains(const Entry& entry, Vec2 point, float smallestSize) const {
  for (int clip = entry.clip; clip >= 0; clip = clips[clip].outer) {
    if (!clips[clip].rect.Contains(ToLocal(clips[clip].place, point))) return false;
  }
  Rect rect = entry.graphic->GetObject().LocalRect();
  const Vec2 local = ToLocal(entry.place, ToEdge(entry, rect, point));
  if (smallestSize == 0) return entry.graphic->Covers(local);
  const Vec2 more{std::max(0.0f, smallestSize - rect.width), std::max(0.0f, smallestSize - rect.height)};
  rect = {rect.x - more.x / 2, rect.y - more.y / 2, rect.width + more.x, rect.height + more.y};
  return rect.Contains(local);
}

Graphic* DrawOrder::At(Vec2 point) const {
  for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
    if (entry->takesTouches && Contains(*entry, point)) return entry->graphic;
  }
  return nullptr;
}

}  // namespace veloria
