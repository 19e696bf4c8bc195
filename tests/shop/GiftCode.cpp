#include "economy/Trades.h"
#include "engine/draw/Text.h"
#include "shop/giftcards/GiftCard.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class GiftCodeTest : public MainScene {};

TEST_F(GiftCodeTest, ANewCodeComesAgainUntilThePlayerHasReadIt) {
  for (const char* code : {"first", "second"}) Trades::Make("gift card code", code);
  const auto shown = [] { return GiftCodePanel::IsOpen() ? GiftCodePanel::instance->code->text : ""; };
  EXPECT_EQ(shown(), "first");
  Run(11);
  EXPECT_EQ(shown(), "first") << "the next one waits";
  Ui().table = Ui().gameMode;
  Ui().OpenPanel(Ui().table);  // which comes by itself
  Run(11);
  EXPECT_EQ(shown(), "") << "it would lie over his hand";
  Ui().GoToMainMenu();
  Run(11);
  EXPECT_EQ(shown(), "first");
  GiftCodePanel::instance->Copy();
  Ui().GoBack();
  Run(11);
  EXPECT_EQ(shown(), "second");
  Ui().GoBack();
  EXPECT_EQ(Trades::CountOpen("gift card code"), 0);
}

}  // namespace
}  // namespace veloria
