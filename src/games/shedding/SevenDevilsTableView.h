#pragma once

#include "games/shedding/SheddingTableView.h"

namespace veloria {

// The table of Zeviz Izevad: the 52, four suits, and a card for somebody after a 2.
class SevenDevilsTableView : public SheddingTableView {
 public:
  void Clear() override;
  static void Describe(Type& type) { SheddingTableView::Describe(type); }

 private:
  int SuitOf(int card) const override;
  Sign SignOf(int card) const override;
  Picture SuitPicture(int suit) const override;
  const char* SuitSign() const override { return "suit"; }
};

}  // namespace veloria
