#include "engine/draw/Flipbook.h"

#include <gtest/gtest.h>

#include "base/Error.h"

namespace veloria {
namespace {

using namespace std::string_literals;

// A small animated GIF file: one pixel, which is red for 0.1 seconds and then green for 0.2 seconds.
const std::string blinking =
    "GIF89a\x01\0\x01\0\x80\0\0\xFF\0\0\0\xFF\0"s
    "!\xF9\x04\0\x0A\0\0\0,\0\0\0\0\x01\0\x01\0\0\x02\x02\x44\x01\0"s
    "!\xF9\x04\0\x14\0\0\0,\0\0\0\0\x01\0\x01\0\0\x02\x02\x4C\x01\0;"s;

TEST(Flipbook, MovesWhereverItIsShown) {
  Flipbook book(blinking);
  const Picture shown = book.Shown();
  const auto isGreen = [&] { return shown.Pixels()[1] == 255 && shown.Pixels()[0] == 0; };
  EXPECT_FALSE(isGreen());
  book.Step(0.09f);
  EXPECT_FALSE(isGreen());
  book.Step(0.02f);
  EXPECT_TRUE(isGreen());
  book.Step(0.2f);
  EXPECT_FALSE(isGreen()) << "it begins again";
  book.Step(30);
  EXPECT_THROW(Flipbook("GIF89a"), Error);
  EXPECT_THROW(Flipbook(""), Error);
}

}  // namespace
}  // namespace veloria
