#include "economy/Trades.h"
#include "engine/draw/Text.h"
#include "shop/giftcards/GiftCard.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class GiftCodeTest : public MainScene {
 protected:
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
  Ui().OpenPanel(Ui().table);  // which comes by itself
  Run(11);
  EXPECT_EQ(Shown(), "") << "it would lie over his hand";
  Ui().OpenPanel(Ui().setting);
  Run(11);
  EXPECT_EQ(Shown(), "") << "he has gone on to something else";
  Ui().GoToMainMenu();
  Run(0.1);
  EXPECT_EQ(Shown(), "first");
  Panels::Page<GiftCodePanel>("shop/gift-code", "gifts").Copy();
  Ui().GoBack();
  Run(11);
  EXPECT_EQ(Shown(), "second");
  Ui().OpenPanel(Ui().table);
  Run(0.1);
  GiftCodePanel::Open("second");  // as his last card
  Ui().GoBack();
  Ui().GoToMainMenu();
  Run(11);
  EXPECT_EQ(Shown(), "third");
  Ui().GoBack();
  Run(0.1);
  EXPECT_EQ(Trades::CountOpen("gift card code"), 0);
}

}  // namespace
}  // namespace veloria
