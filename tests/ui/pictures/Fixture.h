#pragma once

#include "tests/services/Fixture.h"
#include "ui/pictures/RemoteImage.h"
#include "ui/pictures/TextureUtil.h"

namespace veloria {

// Tests of pictures from the internet, with a server of their own. The number in an address is the picture's width:
// "/20" is a picture of 20 x 10 pixels.
class PicturesTest : public ServicesTest {
 protected:
  static std::string PngOf(int width) {
    return Picture::FromPixels(width, 10, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * 40, 200)).ToPng();
  }
  void SetUp() override {
    ServicesTest::SetUp();
    Serve([](const Received& request, Line& line) {
      const int width = std::atoi(request.path.c_str() + 1);
      if (request.path == "/huge") {
        line.Answer(200, PngOf(1) + std::string(9u << 20, 'x'));
      } else if (width > 0) {
        line.Answer(200, PngOf(width));
      } else {
        line.Answer(request.path == "/none" ? 404 : 200, "no picture");
      }
    });
  }
  template <typename T>
  T& MakeImage() {
    Object& object = Object::Create("image");
    T& image = object.Add<T>();
    image.img = object.Add<Image>();
    return image;
  }
};

}  // namespace veloria
