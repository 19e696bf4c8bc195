#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "pictures/Film.h"

namespace veloria {

class AudioSource;
class RawImage;
class Worker;

// Plays a film again and again; it fills its whole screen.
class FilmPlayer : public Component {
 public:
  Ref<RawImage> screen;
  Ref<AudioSource> speaker;  // may be missing: then the film is silent
  Ref<Object> loading;       // shown until the first picture is there; may be missing
  Event<> failed;            // this is no film, or it is damaged

  // From the bytes of a file.
  void Open(std::string bytes);
  void Play(std::shared_ptr<const Film> film);
  void Stop();
  const std::shared_ptr<const Film>& Present() const { return film_; }

  void Update() override;
  static void Describe(Type& type);

 private:
  // Does this beside the game; then `tell` hears the result, unless something else is played by then.
  template <typename Result>
  void Work(std::function<Result()> work, std::function<void(const Result&)> tell);
  void Begin();
  void Show(const FilmDecoder::Pixels& pixels);

  std::shared_ptr<Worker> worker_;
  int turn_ = 0;
  std::shared_ptr<const Film> film_;
  std::shared_ptr<FilmDecoder> decoder_;
  bool isUnpacking_ = false;
  std::size_t next_ = 0;
  float time_ = 0;
};

}  // namespace veloria
