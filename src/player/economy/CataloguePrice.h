#pragma once

#include <string>

#include "services/backend/SocialTypes.h"

namespace veloria {

// A price in coins, tickets or donation tickets. For a souvenir or a song the catalogue says which; if the catalogue
// names another currency, the player pays nothing.
struct CataloguePrice {
  using Type = SouvenirPriceType;

  Type type = Type::None;
  int amount = 0;

  bool IsCharged() const;
  // Whether the player can pay this price. If not, a message tells them.
  bool CheckCanPay() const;
  void Pay(const std::string& sink) const;
  void GiveBack() const;
  // Reports the payment to analytics. Payments in donation tickets aren't reported.
  void Report(const std::string& item) const;
};

}  // namespace veloria
