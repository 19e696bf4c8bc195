#include "ui/BlurredGround.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Window.h"
#include "ui/Panels.h"
#include "ui/VFXManager.h"

namespace veloria {

VELORIA_COMPONENT(BlurredGround)

namespace {

constexpr float canvasWidth = 720;
constexpr float canvasHeight = 1280;

// Makes a smaller picture of the whole frame, in which each pixel is the mean of a square whose sides have `side`
// pixels.
struct Pixels {
  int width;
  int height;
  std::vector<std::uint8_t> bytes;
};

Pixels Shrink(const Picture& frame, float side) {
  const std::vector<std::uint8_t> from = frame.Pixels();
  const int frameWidth = static_cast<int>(frame.Size().x), frameHeight = static_cast<int>(frame.Size().y);
  Pixels small{
      static_cast<int>(std::ceil(frame.Size().x / side)), static_cast<int>(std::ceil(frame.Size().y / side)), {}};
  for (int y = 0; y < small.height; ++y) {
    for (int x = 0; x < small.width; ++x) {
      const auto cut = [](float at, int end) { return std::clamp(static_cast<int>(at), 0, end - 1); };
      const int x0 = cut(side * static_cast<float>(x), frameWidth);
      const int y0 = cut(side * static_cast<float>(y), frameHeight);
      const int x1 = std::clamp(static_cast<int>(side * static_cast<float>(x + 1)), x0 + 1, frameWidth);
      const int y1 = std::clamp(static_cast<int>(side * static_cast<float>(y + 1)), y0 + 1, frameHeight);
      std::array<int, 3> sums{};
      for (int row = y0; row < y1; ++row) {
        for (int column = x0; column < x1; ++column) {
          const std::size_t at = 4 * (static_cast<std::size_t>(row) * static_cast<std::size_t>(frameWidth) +
                                      static_cast<std::size_t>(column));
          for (std::size_t i = 0; i < 3; ++i) sums[i] += from[at + i];
        }
      }
      for (const int sum : sums) small.bytes.push_back(static_cast<std::uint8_t>(sum / ((x1 - x0) * (y1 - y0))));
      small.bytes.push_back(255);
    }
  }
  return small;
}

// Blurs the picture by mixing each pixel with its neighbours on both sides, along a row or a column.
void Soften(Pixels& pixels, int stepX, int stepY) {
  const std::vector<std::uint8_t> from = pixels.bytes;
  const auto at = [&](int x, int y) {
    x = std::clamp(x, 0, pixels.width - 1);
    y = std::clamp(y, 0, pixels.height - 1);
    return 4 * static_cast<std::size_t>(y * pixels.width + x);
  };
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      const std::size_t here = at(x, y), before = at(x - stepX, y - stepY), after = at(x + stepX, y + stepY);
      for (std::size_t i = 0; i < 3; ++i) {
        pixels.bytes[here + i] =
            static_cast<std::uint8_t>((from[before + i] + 2 * from[here + i] + from[after + i]) / 4);
      }
    }
  }
}

}  // namespace

void BlurredGround::Describe(Type& type) { VELORIA_FIELDS(BlurredGround, ground); }

void BlurredGround::OnEnable() {
  age_ = 0;
  ground->color.a = 0;
}

void BlurredGround::LateUpdate() {
  // How many seconds after the panel opens the screen below it is photographed; by then closing windows and the
  // start-up picture have faded away.
  constexpr float start = 0.5f;
  constexpr float end = 0.7f;
  if (age_ >= end || VFXManager::CurrentVFXMode() == VFXMode::None || !Window::Find()) return;
  const float before = std::exchange(age_, age_ + Time::UnscaledDeltaTime());
  if (before < start && age_ >= start) TakePicture();
  ground->color.a = std::clamp((age_ - start) / (end - start), 0.0f, 1.0f);
}

void BlurredGround::TakePicture() {
  Object& panel = GetObject().FindAbove<Panel>()->GetObject();
  const Vec3 size = panel.LocalScale();
  panel.SetLocalScale(0);
  const Picture frame = Window::Find()->Screenshot();
  panel.SetLocalScale(size);
  const float scale = std::min(frame.Size().x / canvasWidth, frame.Size().y / canvasHeight);
  const float coarse = VFXManager::CurrentVFXMode() == VFXMode::High ? 16 : 8;
  Pixels pixels = Shrink(frame, scale * coarse);
  for (int i = 0; i < 2; ++i) {
    Soften(pixels, 1, 0);
    Soften(pixels, 0, 1);
  }
  ground->picture = Picture::FromPixels(pixels.width, pixels.height, pixels.bytes);
  // Makes the blurred picture as large as the game's window, which may be larger than the area in which pages are
  // drawn.
  ground->GetObject().SetSize(Vec2{static_cast<float>(pixels.width), static_cast<float>(pixels.height)} * coarse);
}

}  // namespace veloria
