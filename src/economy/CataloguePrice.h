#pragma once

#include <string>

#include "services/backend/SocialTypes.h"

namespace veloria {

// The price of a souvenir or a song, in the currency that the catalogue names. Some catalogue entries name a currency
// in which nothing has to be paid.
struct CataloguePrice {
  using Type = SouvenirPriceType;

  Type type = Type::None;
  int amount = 0;

  bool IsCharged() const;
  // Whether the player can pay this price. If not, a message tells them.
  bool CanPay() const;
  void Take(const std::string& sink) const;
  void GiveBack() const;
  // Reports the payment to analytics. Payments in donation tickets aren't reported.
  void Report(const std::string& item) const;
};

}  // namespace veloria
