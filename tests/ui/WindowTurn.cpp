/*
 * Follows windows through the queue that decides which of them may open next. A turn holds its
 * place for as long as the object lives or, if it was given a condition, for as long as that is
 * true. An open page holds back the ranks that come by themselves, but not what the player asked
 * for.
 */
#include "ui/WindowTurn.h"

#include "tests/MainScene.h"

namespace veloria {
namespace {

using Rank = WindowTurn::Rank;

class WindowTurnTest : public MainScene {
 protected:
  // Shows a window as soon as its turn in the queue comes, and closes it after half a second.
  Routine Show(Rank rank) {
    // The turn lives in the routine itself, so it's given back only after the window has closed,
    // and two windows can't overlap.
    const WindowTurn turn(rank);
    co_await turn.Comes();
    shown.push_back(rank);
    Ui().ShowOver(Ui().exitPanel);
    co_await Seconds(0.5f);
    Ui().ClosePopup(Ui().exitPanel);
  }

  std::vector<Rank> shown;
};

TEST_F(WindowTurnTest, WhoeverRanksHigherComesFirstAndNobodyOverAnother) {
  bool isCalled = true;
  const WindowTurn call(Rank::Call, [&] { return isCalled; });
  // The ranks are queued out of order and with one rank twice, so the order of starting can't
  // explain the result.
  for (const Rank rank : {Rank::Offer, Rank::Gift, Rank::Result, Rank::Gift, Rank::Gain}) {
    Ui().StartRoutine(Show(rank));
  }
  Run(3);
  EXPECT_THAT(shown, testing::ElementsAre(Rank::Gain)) << "the others wait for the player's answer";
  isCalled = false;
  Ui().OpenPanel(Ui().setting);
  Run(1);
  EXPECT_EQ(shown.size(), 1u) << "the player has opened a page";
  Ui().GoBack();
  Run(4);
  EXPECT_THAT(shown, testing::ElementsAre(Rank::Gain, Rank::Result, Rank::Gift, Rank::Gift, Rank::Offer));
}

TEST_F(WindowTurnTest, WhatThePlayerAskedForComesOverAnyPageButNotOverATable) {
  bool isRead = true;
  const WindowTurn reading(Rank::Asked, [&] { return isRead; });
  const WindowTurn next(Rank::Asked), later(Rank::Gift);
  Ui().OpenPanel(Ui().setting);
  // Both turns have the same rank, so the earlier one goes first until its condition turns false.
  EXPECT_FALSE(next.HasCome()) << "one after the other";
  isRead = false;
  EXPECT_TRUE(next.HasCome());
  EXPECT_FALSE(later.HasCome());
  // Makes the page that is already open count as the table.
  Ui().table = Ui().setting;
  EXPECT_FALSE(next.HasCome());
}

}  // namespace
}  // namespace veloria
