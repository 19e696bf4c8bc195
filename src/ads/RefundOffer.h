#pragma once

#include <memory>

namespace veloria {

// Offers to return the fee of a lost game to players who watch some video adverts. The fee is paid after the last one,
// so a player who is interrupted earlier gets nothing.
class RefundOffer {
 public:
  static void Open(int pay, int films, bool isOnline, bool isCoinFee);

 private:
  struct Fee;
  static void Show(const Fee& fee);
  static void WatchFilm(std::shared_ptr<Fee> fee);
  static void Pay(const Fee& fee);
};

}  // namespace veloria
