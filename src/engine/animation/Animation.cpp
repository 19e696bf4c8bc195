#include "engine/animation/Animation.h"

#include <cmath>
#include <limits>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/DecorationPace.h"
#include "engine/draw/Group.h"
#include "engine/platform/Motion.h"

namespace veloria {

VELORIA_COMPONENT(Animation)

namespace {

Opacity& OpacityOf(Object& object) {
  Opacity* opacity = object.Find<Opacity>();
  return opacity ? *opacity : object.Add<Opacity>();
}

void Write(Object& object, Clip::Property property, float value) {
  using Property = Clip::Property;
  const Vec2 place = object.AnchoredPosition();
  const Vec3 scale = object.LocalScale();
  switch (property) {
    case Property::X:
      return object.SetAnchoredPosition({value, place.y});
    case Property::Y:
      return object.SetAnchoredPosition({place.x, value});
    case Property::Z:
      return object.SetLocalPosition({object.LocalPosition().Xy(), value});
    case Property::Scale:
      return object.SetLocalScale(value);
    case Property::ScaleX:
      return object.SetLocalScale({value, scale.y, scale.z});
    case Property::ScaleY:
      return object.SetLocalScale({scale.x, value, scale.z});
    case Property::Turn:
      return object.SetLocalEuler({0, 0, value});
    case Property::Flip:
      return object.SetLocalEuler({0, value, 0});
    case Property::Tilt:
      return object.SetLocalEuler({value, 0, 0});
    case Property::Width:
      return object.SetSize({value, object.Size().y});
    case Property::Height:
      return object.SetSize({object.Size().x, value});
    case Property::Opacity:
      return OpacityOf(object).value = value, void();
    case Property::Active:
      return object.SetActive(value > 0.5f);
  }
}

// Where something rests that a curve moves for so many seconds: at the value that it keeps longest after it has left
// the first one, or else at the last one.
float Rest(const Curve& curve, float seconds) {
  constexpr int moments = 20;
  const auto isSame = [](float one, float other) { return std::abs(one - other) < 0.0001f * (1 + std::abs(one)); };
  const float begin = curve.Evaluate(0);
  float rest = curve.Evaluate(seconds), before = begin;
  for (int i = 1, kept = 0, longest = 0; i <= moments; ++i) {
    const float value = curve.Evaluate(seconds * static_cast<float>(i) / moments);
    kept = isSame(value, before) && !isSame(value, begin) ? kept + 1 : 0;
    before = value;
    if (kept <= longest) continue;
    longest = kept;
    rest = value;
  }
  return rest;
}

}  // namespace

void Animation::Describe(Type& type) {
  VELORIA_FIELDS(Animation, clips, playsOnEnable, lives, isCalm);
  type.Operation("Play", &Animation::PlayUsual);
  VELORIA_OPERATIONS(Animation, Stop);
}

const std::shared_ptr<const Clip>& Animation::Find(const std::string& name) const {
  for (const auto& clip : clips) {
    if (name.empty() || clip->name == name) return clip;
  }
  throw Error(GetObject().Path() + " has no animation \"" + name + "\"");
}

void Animation::SetLives(bool isAlive) {
  if (!std::exchange(lives, isAlive) && isAlive) DecorationPace::Wake();
}

bool Animation::Play(const std::string& name) {
  const auto& clip = Find(name);
  queue_.clear();
  if (playing_ == clip) return false;
  Begin(clip);
  return true;
}

void Animation::PlayFrom(const std::string& name, float part, bool isBackward) {
  queue_.clear();
  Bind(Find(name));
  time_ = Clamp01(part) * playing_->length;
  isBackward_ = isBackward;
  Apply();
}

void Animation::Play(std::shared_ptr<const Clip> clip) {
  clips = {clip};
  queue_.clear();
  Begin(std::move(clip));
}

void Animation::Queue(const std::string& name) {
  if (playing_) {
    queue_.push_back(Find(name));
  } else {
    Begin(Find(name));
  }
}

void Animation::Stop() {
  playing_ = nullptr;
  queue_.clear();
}

void Animation::Rewind() {
  time_ = 0;
  if (playing_) Apply();
}

void Animation::OnEnable() {
  if (lives) DecorationPace::Wake();
  if ((playsOnEnable || lives) && !clips.empty()) Play();
}

void Animation::OnDisable() {
  // An animation clip that waits until somebody lets it go on still waits when its object is shown again.
  if (!playing_ || lingers_ == std::numeric_limits<float>::infinity()) return;
  // Leaves nothing in the middle of its movement. Clips that begin anew with their object needn't jump to their end,
  // and a page that closes while it opens would flash.
  if (!playsOnEnable) {
    time_ = isBackward_ ? 0 : playing_->length;
    Apply();
  }
  Stop();
}

void Animation::Bind(std::shared_ptr<const Clip> clip) {
  playing_ = std::move(clip);
  time_ = 0;
  lingers_ = 0;
  isBackward_ = false;
  targets_.clear();
  for (const Clip::Track& track : playing_->tracks) {
    targets_.push_back(track.object.empty() ? GetObject() : GetObject().Get(track.object));
  }
}

void Animation::Begin(std::shared_ptr<const Clip> clip) {
  Bind(std::move(clip));
  // Applies the animation clip's first values immediately, so that no frame shows the object as it was before.
  Apply();
  if (playing_) RunEvents(playing_, -1, 0);
}

void Animation::Apply() {
  // Keeps the animation clip in memory during this function, because the clip may hide its own object, which stops and
  // frees the clip.
  const auto clip = playing_;
  // Whoever wants less motion sees things at rest while a clip lets them come, and go again. Clips of ornaments don't
  // play then, and show their first moment.
  const bool isOnWay = isBackward_ ? time_ > 0 : time_ < clip->length;
  const bool isStill = Motion::isReduced && !lives && isOnWay;
  for (std::size_t i = 0; i < targets_.size() && playing_ == clip; ++i) {
    const Clip::Track& track = clip->tracks[i];
    const bool moves = track.property != Clip::Property::Opacity && track.property != Clip::Property::Active;
    const float value = isStill && moves ? Rest(track.curve, clip->length) : track.curve.Evaluate(time_);
    if (targets_[i]) Write(*targets_[i], track.property, value);
  }
}

void Animation::RunEvents(std::shared_ptr<const Clip> clip, float from, float to) {
  for (const Clip::CallAt& event : clip->events) {
    if (event.time <= from || event.time > to) continue;
    log::Guard("Animation", [&] {
      FieldContext context{&GetObject(), clip->name, event.place};
      for (const BoundCall& call : ReadBoundCalls(context, event.call)) call.Run({});
    });
  }
}

void Animation::Animate() {
  const bool begins = playing_ && time_ == (isBackward_ ? playing_->length : 0);
  const float usual = begins ? Time::FirstStep() : Time::DeltaTime();
  const float seconds = lives ? DecorationPace::Step(isCalm) : usual;
  if (lives && seconds == 0) return;
  if (!playing_ && lives && !DecorationPace::IsAtRest()) Play();
  if (!playing_) return;
  const auto clip = playing_;
  if (lingers_ > 0 && time_ >= clip->length / 2) {
    lingers_ -= seconds;
    return;
  }
  const float before = time_;
  time_ = std::clamp(time_ + (isBackward_ ? -1 : 1) * seconds, 0.0f, clip->length);
  Apply();
  if (!isBackward_) RunEvents(clip, before, time_);
  // Only if the clip has reached its end, the next one in the queue begins. This clip may also have been stopped or
  // replaced just now, because it has hidden its object or called a function.
  if (playing_ != clip || (isBackward_ ? time_ > 0 : time_ < clip->length)) return;
  playing_ = nullptr;
  if (queue_.empty() && lives && !DecorationPace::IsAtRest()) Play();
  if (queue_.empty()) return;
  const auto next = queue_.front();
  queue_.erase(queue_.begin());
  Begin(next);
}

}  // namespace veloria
