#pragma once

#include <string>

#include "services/backend/SocialTypes.h"

namespace veloria {

// What a souvenir or a song costs, in the currency that its catalogue names. Some name one in which nothing is charged.
struct CataloguePrice {
  using Type = SouvenirPriceType;

  Type type = Type::None;
  int amount = 0;

  bool IsCharged() const;
  // Tells the player when he can't.
  bool CanPay() const;
  void Take(const std::string& sink) const;
  void GiveBack() const;
  // Counts it for the statistics; donate tickets aren't counted.
  void Report(const std::string& item) const;
};

}  // namespace veloria
