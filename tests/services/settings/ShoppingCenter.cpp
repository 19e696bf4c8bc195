/*
 * Reads a small shop list from JSON and checks how its steps turn texts, numbers and gaps into
 * values.
 */
#include "services/settings/ShoppingCenter.h"

#include <gmock/gmock.h>

#include "base/Json.h"

namespace veloria {
namespace {

TEST(ShoppingCenterTest, ReadsTextsAndNumbersAndWhatIsMissing) {
  const ShoppingCenter center = ShoppingCenter::Read(Json::Parse(R"({"shops":[{"name":"main","steps":[
    {"id":"a","price":1200,"discount":"","rewards":[{"item":"ticket","item_count":"5"},{"item":"ticket","item_count":"9"}]},
    {"id":"b","price":"much"}]},{"name":"empty"}]})"));
  ASSERT_EQ(center.shops.size(), 2u);
  const ShoppingCenter::Step& step = center.shops[0].steps[0];
  EXPECT_EQ(step.Price(), 1200);
  // An empty text counts as 0, unlike a word such as "much".
  EXPECT_EQ(step.Discount(), 0);
  EXPECT_EQ(step.Count("ticket"), 5) << "the first line counts";
  EXPECT_EQ(step.Count("coin", -1), -1);
  // Reading the list accepted "much"; the error comes when the price is asked for.
  EXPECT_THROW(center.shops[0].steps[1].Price(), Error);
  EXPECT_TRUE(center.shops[1].steps.empty());
}

}  // namespace
}  // namespace veloria
