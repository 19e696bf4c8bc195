/*
 * Fills in what the shared view of shedding games asks of each game: a card's suit and sign, the
 * suit's picture, and the words that explain how to match.
 */
#pragma once

#include "games/shedding/table/SheddingTableView.h"

namespace veloria {

// The table of Uno, with its coloured cards.
class UnoTableView : public SheddingTableView {
 public:
  void Clear() override;

 private:
  int SuitOf(int card) const override;
  Sign SignOf(int card) const override;
  Picture SuitPicture(int suit) const override;
  Words HowToMatch() const override {
    return {.fa = "رنگ یا علامت باید یکی باشد", .en = "Match the colour or the sign"};
  }
  const char* SuitSign() const override { return "colour"; }
};

}  // namespace veloria
