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

// Shows one banner after the other, endlessly: a bar fills while one is shown, then the row moves on by its width. A
// single banner stays.
class SlideShow : public Component {
 public:
  Ref<Object> rectTransform;  // the window, as wide as one banner
  Ref<Object> grid;           // the row of banners, from left to right in both languages
  std::vector<Ref<LoadBanner>> images;
  Ref<Image> progressBar;
  int speed = 5;     // of the move, per second
  int waitTime = 5;  // seconds for each banner

  // From now on these, which stand in the row in this order.
  void Show(std::vector<Ref<LoadBanner>> banners);

  void Awake() override { Show(images); }
  void Update() override;
  static void Describe(Type& type);

 private:
  void Move();

  std::size_t currentIndex_ = 0;
  float shownFor_ = 0;  // seconds
  bool isMoving_ = false;
};

}  // namespace veloria
