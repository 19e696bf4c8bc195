#include "engine/World.h"
#include "engine/ui/ListView.h"

// This file holds the movements that a list makes by itself: jumps, glides, and coming to rest on a cell.

namespace veloria {

namespace {

constexpr int theEnd = 1 << 30;  // an index beyond the last cell of any list, for jumps to the end of a list
// How many seconds after the player's last touch a list begins to scroll by itself again.
constexpr float restAfterTouch = 1;

float EaseCircular(float t) {
  t = Clamp01(t) * 2;
  return t < 1 ? (1 - std::sqrt(1 - t * t)) / 2 : (std::sqrt(1 - (t - 2) * (t - 2)) + 1) / 2;
}

}  // namespace

float ListView::PlaceOf(int cell, const Jump& jump) const {
  const auto i = static_cast<std::size_t>(cell);
  const float length = starts_[i + 1] - starts_[i] - (jump.countsGap ? 0 : gap);
  const float place = starts_[i] + length * jump.cellPart - ViewLength() * jump.viewPart;
  return std::clamp(place, 0.0f, Along(Range()));
}

void ListView::JumpTo(int dataIndex, Jump jump) {
  if (!CanChange()) {
    postponed_.jump = {dataIndex, std::move(jump)};
    return;
  }
  DoPostponed();
  if (dataIndex >= theEnd / 2) {
    MoveTo(Along(Range()), jump);
  } else if (dataIndex >= 0 && dataIndex < static_cast<int>(starts_.size()) - 1) {
    MoveTo(PlaceOf(dataIndex, jump), jump);
  }
}

void ListView::JumpToEnd(float seconds) { JumpTo(theEnd, {.seconds = seconds}); }

void ListView::FollowEnd() {
  const double rest = std::max(0.0, touchedAt_ + restAfterTouch - Time::SinceStart());
  JumpTo(theEnd, {.seconds = 0.25f, .follows = true, .wait = static_cast<float>(rest)});
}

void ListView::MoveTo(float place, const Jump& jump) {
  StopMovement();
  if (jump.seconds > 0) {
    glide_ = Glide{Offset(), place, jump.seconds, -jump.wait, jump.onDone, jump.follows};
    return;
  }
  glide_.reset();
  SetOffset(place);
  ShowCells();
  if (jump.onDone) jump.onDone();
}

void ListView::OnPotentialDrag(const PointerEvent& event) {
  touchedAt_ = Time::SinceStart();
  if (glide_ && glide_->follows) FollowEnd();
  ScrollRect::OnPotentialDrag(event);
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

void ListView::Turn(float notches) {
  if (!snaps) {
    glide_.reset();
    return ScrollRect::Turn(notches);
  }
  const int cells = EntriesTurned(notches);
  const int last = static_cast<int>(starts_.size()) - 2;
  // If the player turns the mouse wheel while the list is still gliding to a cell, the list goes on from that cell and
  // not from where it is now.
  if (cells != 0 && last >= 0) SnapTo(std::clamp(Nearest(glide_ ? glide_->to : Offset()) + cells, 0, last));
}

int ListView::Nearest(float offset) const {
  const float mark = offset + ViewLength() * snapPlace;
  int best = 0;
  float least = 1e9f;
  for (std::size_t i = 0; i + 1 < starts_.size(); ++i) {
    const float distance = std::abs(Lerp(starts_[i], starts_[i + 1] - gap, snapPlace) - mark);
    if (distance < least) {
      least = distance;
      best = static_cast<int>(i);
    }
  }
  return best;
}

void ListView::Snap() {
  waitsToSnap_ = false;
  if (starts_.size() > 1) SnapTo(Nearest(Offset()));
}

void ListView::SnapTo(int best) {
  // Nothing has to be done if the list already rests on the wanted cell, for example after a tap.
  if (!glide_ && std::abs(PlaceOf(best, {snapPlace, snapPlace, false}) - Offset()) < 0.5f) return;
  JumpTo(best, {snapPlace, snapPlace, false, 0.3f, [this, best] {
                  const auto cell = visible_.find(best);
                  snapped.Invoke(*this, best, best, cell == visible_.end() ? nullptr : cell->second.cell.Get());
                }});
}

void ListView::StepGlide() {
  const bool waited = glide_->past <= 0;
  glide_->past += Time::UnscaledDeltaTime();
  if (glide_->follows && waited && glide_->past > 0) source_->OnFollowing();
  SetOffset(Lerp(glide_->from, glide_->to, EaseCircular(glide_->past / glide_->seconds)));
  if (glide_->past < glide_->seconds) return;
  const Callback<> onDone = std::move(glide_->onDone);
  glide_.reset();
  ShowCells();
  onDone.Call();
}

}  // namespace veloria
