#pragma once

#include "engine/Component.h"
#include "engine/animation/Clip.h"
#include "engine/ui/Event.h"

namespace veloria {

// Plays clips on its object. Playing a clip that is already playing doesn't restart it.
class Animation : public Component {
 public:
  // the animation clips that can be played; the first one is the default
  std::vector<std::shared_ptr<const Clip>> clips;
  bool playsOnEnable = false;

  // Plays a clip, or the default one if no name is given. Throws Error if there is no such clip. The result tells
  // whether the clip begins.
  bool Play(const std::string& name = "");
  // Adds a clip and plays it from the beginning. A clip that already has the same name is replaced.
  void Play(std::shared_ptr<const Clip> clip);
  // Plays a clip from a part of its length (0 to 1) to its end, or backward to its beginning. Backward the clip's
  // events are not called.
  void PlayFrom(const std::string& name, float part, bool isBackward = false);
  // Plays a clip as soon as the present one has ended.
  void Queue(const std::string& name);
  void Stop();
  // Makes the present clip pause for this many seconds when it reaches the middle of its length.
  void Linger(float seconds) { lingers_ = seconds; }
  // Puts the present clip back to its beginning. A clip that is playing plays on from there.
  void Rewind();
  bool IsPlaying() const { return playing_ != nullptr; }
  bool IsPlaying(const std::string& name) const { return playing_ && playing_->name == name; }
  float Length(const std::string& name = "") const { return Find(name)->length; }

  void OnEnable() override;
  void OnDisable() override { Stop(); }
  void Animate() override;
  static void Describe(Type& type);

 private:
  const std::shared_ptr<const Clip>& Find(const std::string& name) const;
  void PlayUsual() { Play(); }
  void Bind(std::shared_ptr<const Clip> clip);
  void Begin(std::shared_ptr<const Clip> clip);
  void Apply();
  void RunEvents(std::shared_ptr<const Clip> clip, float from, float to);

  std::shared_ptr<const Clip> playing_;
  std::vector<std::shared_ptr<const Clip>> queue_;
  std::vector<Ref<Object>> targets_;  // the objects that the clip's tracks move, one for each track
  float time_ = 0;
  float lingers_ = 0;
  bool isBackward_ = false;
};

}  // namespace veloria
