#pragma once

#include "engine/draw/Image.h"
#include "pictures/RemoteImage.h"

namespace veloria {

struct Slide {
  std::string imageUrl;
  std::string link;
};
struct SlideShowModel {
  std::vector<Slide> slides;
};

// Shows one banner after the other, endlessly: a bar fills while one is shown, then the row moves on by its width.
class SlideShow : public Component {
 public:
  Ref<Object> rectTransform;  // the window, as wide as one banner
  Ref<Object> grid;           // the row of banners, from left to right in both languages
  std::vector<Ref<LoadBanner>> images;
  Ref<Image> progressBar;
  int speed = 5;     // of the move, per second
  int waitTime = 5;  // seconds for each banner
  int currentIndex = 0;
  Vec3 moveTarget;
  bool canMoveToNextSlide = false;  // the row is moving

  // The show: the owner starts it as a routine and stops it. It rests while the row is hidden.
  Routine BannerShowMove();
  Routine StartProgressBar();
  void NextMove();
  void Move();

  void Update() override;
  static void Describe(Type& type);

 private:
  int moves_ = 0;  // begun so far
};

}  // namespace veloria
