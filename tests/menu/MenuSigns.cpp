/*
 * Shows and hides menu signs by name and checks which are seen and how high they stand. Seen runs
 * the scene for a moment before it reads the signs, so a change made by Show has taken effect by
 * then.
 */
#include "menu/MenuSigns.h"

#include "tests/MainScene.h"

namespace veloria {
namespace {

class SignsTest : public MainScene {
 protected:
  // The signs that are seen, with the height of their upper edge on the screen.
  std::vector<std::pair<std::string, int>> Seen() {
    Run(0.1);
    std::vector<std::pair<std::string, int>> seen;
    for (Object* sign : signs.GetObject().Children()) {
      if (!sign->IsActive()) continue;
      // Adding a half before the cast rounds to the nearest whole number. A sign at y = 48 gives
      // 640 - 48 - 36 = 556.
      const int top = static_cast<int>(640 - sign->Position().y - 36 + 0.5f);
      // The offers share a parent, so its children are listed by their own names but with the
      // parent's height.
      const auto inner = sign->name == "offers" ? sign->Children() : std::vector<Object*>{sign};
      for (const Object* one : inner) {
        if (one->IsActive()) seen.emplace_back(one->name, top);
      }
    }
    return seen;
  }

  MenuSigns& signs = *MenuSigns::instance;
};

using testing::ElementsAre;
using testing::Pair;

TEST_F(SignsTest, StandFromTheFootUpwardsWithoutGaps) {
  EXPECT_THAT(Seen(), testing::IsEmpty());
  signs.Show("tournament", true);
  signs.Show("booster", true);
  // The booster was shown last and still comes first: the order follows the children, not the
  // calls.
  EXPECT_THAT(Seen(), ElementsAre(Pair("booster", 556), Pair("tournament", 636)));
  signs.Show("tournament", false);
  EXPECT_THAT(Seen(), ElementsAre(Pair("booster", 636)));
}

TEST_F(SignsTest, OffersShareOnePlace) {
  signs.Show("advert", true);
  signs.Show("specialOffer", true);
  EXPECT_THAT(Seen(), ElementsAre(Pair("specialOffer", 636)));
  signs.Show("welcomeOffer", true);
  EXPECT_THAT(Seen(), ElementsAre(Pair("welcomeOffer", 636)));
  signs.Show("welcomeOffer", false);
  signs.Show("specialOffer", false);
  // An offer that was covered is not forgotten, and comes back once the others are withdrawn.
  EXPECT_THAT(Seen(), ElementsAre(Pair("advert", 636)));
  signs.Show("advert", false);
  EXPECT_THAT(Seen(), testing::IsEmpty());
}

}  // namespace
}  // namespace veloria
