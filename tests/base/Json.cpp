/*
 * Checks that JSON is written back byte for byte in its order, that values convert between types
 * where this is possible, and that errors name the line, key or value at fault.
 */
#include "base/Json.h"

#include <gmock/gmock.h>

#include "base/Error.h"

namespace veloria {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(Json, KeepsOrderAndBytes) {
  const std::string text = R"({"z":1,"a":[true,null,"سلام\n\"x\"",-0.1,1e+300],"m":{}})";
  EXPECT_EQ(Json::Parse(text).Write(), text);
}

TEST(Json, ReadsLeniently) {
  const Json record = Json::Parse(R"({"text":"12","number":7,"half":2.9,"yes":"True","none":null})");
  EXPECT_EQ(record["text"].As<int>(), 12);
  EXPECT_EQ(record["number"].As<std::string>(), "7");
  // The fraction is cut off and not rounded, so 2.9 gives 2.
  EXPECT_EQ(record["half"].As<int>(), 2);
  EXPECT_TRUE(record["yes"].As<bool>());
  // A null counts like a missing key, so the fallback is used.
  EXPECT_EQ(record.GetChecked("none", 5), 5);
  EXPECT_EQ(record.GetChecked("missing", "x"), "x");
}

TEST(Json, NamesWhatIsWrong) {
  EXPECT_THAT([] { Json::Parse("{\"a\":\n  }"); }, ThrowsMessage<Error>(HasSubstr("line 2")));
  EXPECT_THAT([] { Json::Parse("{}")["coin"]; }, ThrowsMessage<Error>(HasSubstr("coin")));
  EXPECT_THAT([] { Json("abc").As<int>(); }, ThrowsMessage<Error>(HasSubstr("abc")));
  // The type ends at 255, and 300 must not wrap round to 44.
  EXPECT_THAT([] { Json(300).As<std::uint8_t>(); }, ThrowsMessage<Error>(HasSubstr("300")));
  // So many nested lists must raise an Error before the stack is used up.
  EXPECT_THROW(Json::Parse(std::string(10000, '[')), Error);
}

}  // namespace
}  // namespace veloria
