#include "ui/pictures/SlideShow.h"

#include "engine/ui/Layout.h"
#include "tests/engine/Fixture.h"

namespace veloria {
namespace {

using SlideShowTest = WorldTest;

TEST_F(SlideShowTest, BannersFollowEachOtherForEver) {
  Object& window = Object::Create("window");
  window.SetSize({300, 100});
  Object& row = Object::Create("row", &window);
  auto& show = window.Add<SlideShow>();
  show.rectTransform = window;
  show.grid = row;
  show.progressBar = window.Add<Image>();
  std::vector<Ref<LoadBanner>> banners;
  for (int i = 0; i < 3; ++i) {
    Object& banner = Object::Create(std::string(1, static_cast<char>('A' + i)), &row);
    banners.emplace_back(banner.Add<LoadBanner>());
  }
  show.waitTime = 1;
  std::string order;
  const auto watch = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      Step();
      const std::string& first = row.FirstChild()->name;
      if (order.empty() || order.back() != first[0]) order += first;
    }
  };
  show.Show(banners);
  Step(6);
  EXPECT_NEAR(show.progressBar->fillAmount, 0.5f, 0.2f);
  watch(120);
  EXPECT_EQ(order.substr(0, 5), "ABCAB");
  // Checks that the slide show goes on even if a single frame takes longer than the whole movement to the next picture.
  order.clear();
  show.speed = 50;
  watch(60);
  EXPECT_GE(order.size(), 4u);
  // While the slide show is hidden, it doesn't go on to the next picture.
  row.SetActive(false);
  watch(20);
  order.clear();
  watch(40);
  EXPECT_EQ(order.size(), 1u);
  // If the slide show is started again while it is moving to the next picture, it begins with its first one.
  row.SetActive(true);
  show.speed = 5;
  while (row.LocalPosition().x == 0) Step();
  show.Show(banners);
  order.clear();
  watch(60);
  EXPECT_EQ(order.substr(0, 2), "AB");
}

}  // namespace
}  // namespace veloria
