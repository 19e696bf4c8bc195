#include "ui/seats/BasePlayer.h"

#include "engine/draw/Image.h"
#include "tests/MainScene.h"
#include "ui/doors/TableDoor.h"

namespace veloria {
namespace {

class BasePlayerTest : public MainScene {
 protected:
  BasePlayerTest() {
    seat.border = Object::Create("border", &seat.GetObject()).Add<Image>();
    seat.kingBorder = Object::Create("king", &seat.GetObject());
    seat.vipImage = Object::Create("vip", &seat.GetObject()).Add<Image>();
    for (int i = 0; i < 4; ++i) seat.particles.emplace_back(Object::Create("sparks", &seat.GetObject()));
    for (int i = 0; i < 2; ++i) seat.legendaryBorders.emplace_back(Object::Create("legend", &seat.GetObject()));
  }
  // Lists the borders that are visible round a player's picture: L for the border of their level, K for the king's
  // border, 0 and 1 for two legendary ones.
  std::string Borders() const {
    std::string seen;
    if (seat.border->IsShown()) seen += 'L';
    if (seat.kingBorder->IsShown()) seen += 'K';
    for (int i = 0; i < 2; ++i) {
      if (seat.legendaryBorders[static_cast<std::size_t>(i)]->IsShown()) seen += static_cast<char>('0' + i);
    }
    return seen;
  }

  // The kind of sparks that fly out from behind the border, or -1.
  int Sparks() const {
    const auto shown = std::ranges::find_if(seat.particles, [](const Ref<Object>& kind) { return kind->IsShown(); });
    return shown == seat.particles.end() ? -1 : static_cast<int>(shown - seat.particles.begin());
  }

  BasePlayer& seat = Object::Create("seat").Add<BasePlayer>();
};

TEST_F(BasePlayerTest, WearsOneBorder) {
  const std::tuple<int, const char*, int> cases[] = {{0, "L", -1}, {-1, "K", 3},  {-2, "0", 3}, {-3, "1", 3},
                                                     {-9, "0", 3}, {25, "L", -1}, {300, "L", 1}};
  for (const auto& [value, seen, sparks] : cases) {
    seat.PlayerSetup({.border = value}, {.particles = true});
    EXPECT_EQ(Borders(), seen) << value;
    EXPECT_EQ(Sparks(), sparks) << value;
  }
  seat.PlayerSetup({.border = -2}, {});
  EXPECT_EQ(Sparks(), -1);
}

TEST_F(BasePlayerTest, TheHigherVipTierWins) {
  seat.SetVip(true, true);
  EXPECT_EQ(seat.vipImage->picture.Name(), "icons/vip-plus");
  seat.SetVip(false, false);
  EXPECT_FALSE(seat.vipImage->IsShown());
}

TEST_F(BasePlayerTest, AWeakConnectionIsMarkedForThreeSeconds) {
  seat.playerDC = Object::Create("weak", &seat.GetObject());
  seat.ShowLowConnectionUI(true);
  Run(2.8);
  EXPECT_TRUE(seat.playerDC->IsShown());
  Run(0.4);
  EXPECT_FALSE(seat.playerDC->IsShown());

  // The sign for a bad connection is visible for three seconds. If the player leaves the table in this time, the next
  // player in their seat must not get the sign.
  seat.ShowLowConnectionUI(true);
  seat.GetObject().SetActive(false);
  // The game may report the bad connection once more when the player's seat is already hidden.
  seat.ShowLowConnectionUI(true);
  seat.GetObject().SetActive(true);
  EXPECT_FALSE(seat.playerDC->IsShown());
}

TEST_F(BasePlayerTest, AVoteThatCouldNotBeSentCanBeGivenAgain) {
  seat.playerKickTimer = Object::Create("timer", &seat.GetObject());
  seat.ShowKick(true);
  struct Table final : TableDoor {
    int votes = 0;
    bool VoteOut(const std::string&) override { return ++votes == 2; }
  } table;
  TableDoor* const usual = std::exchange(TableDoor::instance, &table);
  for (const bool isSent : {false, true, true}) {
    seat.OnClickDontPlay();
    EXPECT_EQ(seat.playerKickTimer->IsActive(), isSent);
  }
  EXPECT_EQ(table.votes, 2);
  TableDoor::instance = usual;
}

}  // namespace
}  // namespace veloria
