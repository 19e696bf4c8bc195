#pragma once

#include "games/shedding/table/SheddingTableView.h"

namespace veloria {

// The table of Zeviz Izevad, which is played with 52 cards of four suits; whoever plays a 2 gives another player a
// card.
class SevenDevilsTableView : public SheddingTableView {
 public:
  void Clear() override;

 private:
  int SuitOf(int card) const override;
  Sign SignOf(int card) const override;
  Picture SuitPicture(int suit) const override;
  Words HowToMatch() const override { return {.fa = "خال یا عدد باید یکی باشد", .en = "Match the suit or the number"}; }
  const char* SuitSign() const override { return "suit"; }
};

}  // namespace veloria
