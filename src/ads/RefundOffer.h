#pragma once

#include <memory>

namespace veloria {

// Gives back the fee of a lost game for some films. Until the last one nothing is paid, so a player who is interrupted
// has gained nothing.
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
