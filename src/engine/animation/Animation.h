#pragma once

#include "engine/Component.h"
#include "engine/animation/Clip.h"
#include "engine/ui/Event.h"

namespace veloria {

// Plays animation clips on the object to which this component belongs. Playing a clip that is already playing doesn't
// restart it. If the object is hidden while a clip plays, the clip jumps to its end, without calling the functions that
// its events name.
class Animation : public Component {
 public:
  // The animation clips that can be played; the first one is the default.
  std::vector<std::shared_ptr<const Clip>> clips;
  bool playsOnEnable = false;
  // Whether the default clip adorns a place: it plays again and again, and comes to rest at its end while nobody
  // touches the game (`DecorationPace`). Such clips end as they begin.
  bool lives = false;
  bool isCalm = false;  // whether an ornament moves so slowly that a third of the frames is enough for it

  // Sets whether the default clip adorns the place from now on. If not, the clip still plays to its end.
  void SetLives(bool isAlive);

  // Plays a clip, or the default one if no name is given. Throws Error if there is no such clip. The result tells
  // whether the clip begins.
  bool Play(const std::string& name = "");
  // Adds a clip and plays it from the beginning. A clip that already has the same name is replaced.
  void Play(std::shared_ptr<const Clip> clip);
  // Plays an animation clip from a point between its beginning (0) and its end (1). If it is played backward, it
  // doesn't call the functions that the clip's events name.
  void PlayFrom(const std::string& name, float part, bool isBackward = false);
  // Plays an animation clip as soon as the present one has ended.
  void Queue(const std::string& name);
  void Stop();
  // Makes the clip that is playing pause for some seconds in its middle.
  void Linger(float seconds) { lingers_ = seconds; }
  // Moves the clip that is playing back to its beginning.
  void Rewind();
  bool IsPlaying() const { return playing_ != nullptr; }
  bool IsPlaying(const std::string& name) const { return playing_ && playing_->name == name; }
  float Length(const std::string& name = "") const { return Find(name)->length; }

  void OnEnable() override;
  void OnDisable() override;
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
  std::vector<Ref<Object>> targets_;  // the objects that the present animation clip moves, one for each of its tracks
  float time_ = 0;
  float lingers_ = 0;
  bool isBackward_ = false;
};

}  // namespace veloria
