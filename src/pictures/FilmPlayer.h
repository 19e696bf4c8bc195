#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "pictures/FilmReader.h"

namespace veloria {

class AudioSource;
class RawImage;
class Worker;

// Plays a film again and again; it fills its whole screen. Hidden, it stands still.
class FilmPlayer : public Component {
 public:
  Ref<RawImage> screen;
  Ref<AudioSource> speaker;  // may be missing: then the film is silent
  Ref<Object> loading;       // shown until the first picture is there; may be missing
  Event<> failed;            // this is no film, or it is damaged

  void Open(FilmFile file);
  void Stop();
  // What is played, to play it elsewhere too; null when there is nothing.
  const FilmFile& File() const { return file_; }

  void Update() override;
  static void Describe(Type& type);

 private:
  // Does this beside the game; then `tell` hears the result, unless something else is played by then.
  template <typename Result>
  void Work(std::function<Result()> work, std::function<void(const Result&)> tell);
  void FollowSound();
  void Unpack(bool fromStart);
  void Show(const FilmReader::Picture& picture);

  std::shared_ptr<Worker> worker_;
  int turn_ = 0;
  FilmFile file_;
  std::shared_ptr<FilmReader> reader_;
  bool isUnpacking_ = false;
  bool isLast_ = false;  // the picture that is seen
  float end_ = 0;        // of the picture that is seen
  float time_ = 0;
};

}  // namespace veloria
