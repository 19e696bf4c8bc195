#pragma once

#include "engine/draw/Image.h"
#include "ui/pictures/RemoteImage.h"

namespace veloria {

struct Slide {
  std::string imageUrl;
  std::string link;
};
struct SlideShowModel {
  std::vector<Slide> slides;
};

// Shows banners one after another, without an end. While a banner is shown, a bar fills, and then the row moves on. A
// single banner doesn't move.
class SlideShow : public Component {
 public:
  Ref<Object> rectTransform;  // the visible part of the row of banners, as wide as one banner
  Ref<Object> grid;           // the row of banners; it runs from left to right in Persian, too
  std::vector<Ref<LoadBanner>> images;
  Ref<Image> progressBar;
  int speed = 5;     // how fast the row moves on to the next banner
  int waitTime = 5;  // how many seconds each banner is shown

  // Shows these banners from now on. They must stand in the row in the same order.
  void Show(std::vector<Ref<LoadBanner>> banners);

  void Awake() override { Show(images); }
  void Update() override;
  static void Describe(Type& type);

 private:
  void Move();

  std::size_t currentIndex_ = 0;
  float shownFor_ = 0;  // for how many seconds the present banner has been visible
  bool isMoving_ = false;
};

}  // namespace veloria
