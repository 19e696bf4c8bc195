#pragma once

#include "engine/Component.h"
#include "engine/animation/Clip.h"
#include "engine/ui/Event.h"

namespace veloria {

// Plays clips on its object. Playing what already plays does not begin it again.
class Animation : public Component {
 public:
  std::vector<std::shared_ptr<const Clip>> clips;  // the first one is the usual one
  bool playsOnEnable = false;

  // Without a name the usual clip. Throws Error for a clip that it doesn't have. Tells whether the clip begins.
  bool Play(const std::string& name = "");
  // Exchanges the clip first, then plays it from its beginning.
  void Play(std::shared_ptr<const Clip> clip);
  // From a part of its length (0 to 1) on, forward to its end or backward to its beginning. Backward nothing is called.
  void PlayFrom(const std::string& name, float part, bool isBackward = false);
  // Plays a clip after the present one.
  void Queue(const std::string& name);
  void Stop();
  // The present clip stands still in its middle for so many seconds.
  void Linger(float seconds) { lingers_ = seconds; }
  // Back to the beginning, playing on when it plays.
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
  std::vector<Ref<Object>> targets_;  // one for each track
  float time_ = 0;
  float lingers_ = 0;
  bool isBackward_ = false;
};

}  // namespace veloria
