/*
 * Compares two moments of a game, the older one first, and checks what is told as new: cards
 * played, and in Ludo the roll, the nut that moved and the passed turn.
 */
#include "games/online/room/Changes.h"

#include <gmock/gmock.h>

namespace veloria {
namespace {

using models::TeamType;
using testing::ElementsAre;
using testing::Pair;

models::PlayCard Played(int card, int round = 1) {
  models::PlayCard played;
  played.playedAs = "a";
  played.cardIndex = static_cast<std::uint8_t>(card);
  played.setIndex = 1;
  played.roundIndex = static_cast<std::uint8_t>(round);
  return played;
}

TEST(Changes, CardsAreNewByCardTrickAndRound) {
  EXPECT_THAT(changes::NewCards({Played(3), Played(4)}, {Played(3), Played(4), Played(5)}), ElementsAre(Played(5)));
  // The same card 3 is new again, because the round went from 1 to 2.
  EXPECT_THAT(changes::NewCards({Played(3)}, {Played(3, 2)}), ElementsAre(Played(3, 2)));
}

TEST(Changes, LudoTellsRollMoveAndTurn) {
  models::ludo::RoomDynamicData before, now;
  // Both nuts have id 0, so only the owner tells them apart.
  before.playersNuts = {{.id = 0, .ownerId = "a", .nutPlacePosition = -1}, {.id = 0, .ownerId = "b"}};
  now = before;
  now.playersNuts[0].nutPlacePosition = 0;
  now.dice->rollCounter = 5;
  now.dice->value = 6;
  ++now.turnTimeCounter;
  const changes::Ludo seen = changes::Compare(before, now);
  ASSERT_EQ(seen.moved.size(), 1u);
  EXPECT_EQ(seen.moved[0].ownerId, "a");
  EXPECT_EQ(seen.rolled->value, 6);
  EXPECT_TRUE(seen.isTurnPassed);
  // Equal states tell no roll, although the dice still shows 6.
  EXPECT_FALSE(changes::Compare(now, now).rolled);
}

}  // namespace
}  // namespace veloria
