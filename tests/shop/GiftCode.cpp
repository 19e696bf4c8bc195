/*
 * Checks the window that shows new gift card codes and the price of gifts for a whole clan. Codes
 * wait as open trades and are shown one at a time while the player is in the menu; a code that was
 * interrupted comes back later. The clan test answers a purchase with a changed list of members.
 */
#include "engine/draw/Text.h"
#include "player/clans/Clans.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "shop/giftcards/GiftCard.h"
#include "tests/social/Backend.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class GiftCodeTest : public MainScene {
 protected:
  // Gives the code in the window, or an empty text while the window is closed.
  static std::string Shown() {
    const GiftCodePanel& panel = Panels::Page<GiftCodePanel>("shop/gift-code", "gifts");
    return panel.IsShown() ? panel.code->text : "";
  }
};

TEST_F(GiftCodeTest, ANewCodeComesAgainUntilThePlayerHasReadIt) {
  for (const char* code : {"first", "second", "third"}) Trades::Make("gift card code", code);
  EXPECT_EQ(Shown(), "first");
  Run(11);
  EXPECT_EQ(Shown(), "first") << "the next one waits";
  Ui().table = Ui().gameMode;
  Ui().OpenPanel(Ui().table);  // shows the table, as when a game begins
  Run(11);
  EXPECT_EQ(Shown(), "") << "it would lie over the player's hand";
  Ui().OpenPanel(Ui().setting);
  Run(11);
  EXPECT_EQ(Shown(), "") << "the player has gone on to something else";
  Ui().GoToMainMenu();
  Run(0.1);
  EXPECT_EQ(Shown(), "first");
  Panels::Page<GiftCodePanel>("shop/gift-code", "gifts").Copy();
  // Going back from the window settles its code, so the next one may follow. Being moved to
  // another panel, as above, doesn't.
  Ui().GoBack();
  Run(11);
  EXPECT_EQ(Shown(), "second");
  Ui().OpenPanel(Ui().table);
  Run(0.1);
  // Opens the window with the code of another gift card; the first code's window is replaced.
  GiftCodePanel::Open("second");
  Ui().GoBack();
  Ui().GoToMainMenu();
  Run(11);
  EXPECT_EQ(Shown(), "third");
  Ui().GoBack();
  Run(0.1);
  // The third code was never copied, so closing its window was enough to settle it.
  EXPECT_EQ(Trades::CountOpen("gift card code"), 0);
}

class GiftCardTest : public WithBackend {};

TEST_F(GiftCardTest, NobodyPaysForMembersWhoHaveLeft) {
  // The server knows one member besides the player, while the game below still believes in a clan
  // of five.
  answer = R"({"my_clan_data":{"clan_id":"7","members_data":[{"client_id":"me"},{"client_id":"a"}]},"clans_data":[]})";
  Economy::SetTicket(1000);
  Clans::data.myClanData.clanId = "7";
  Clans::data.myClanData.membersData.resize(5);
  GiftCard::OpenGiftCardPanel(GiftCard::Menu);
  GiftCard& card = *GiftCard::instance;
  card.GiftForClan();
  card.currencies[0]->IncreaseItem();
  // The price for four receivers, taken before Buy brings the server's list.
  const GiftCard::Price four = card.Sum();
  card.Buy();
  ASSERT_TRUE(StepUntil([] { return PopupManager::instance->purchase->GetObject().IsActive(); }));
  // Without this, a price of 0 would satisfy the next check as well.
  EXPECT_GT(four.tickets, 0);
  EXPECT_EQ(card.Sum().tickets, four.tickets / 4);
  // The clan data is static and would otherwise remain for later tests.
  Clans::data = {};
}

}  // namespace
}  // namespace veloria
