#pragma once

#include <array>

namespace veloria {

// The currencies in which players pay souvenirs and songs for their cities. Messages contain the currency's number, and
// configuration files its name.
enum class SouvenirPriceType { None, DonateTicket, DonateCoin, Ticket, Coin };
constexpr auto EnumNames(SouvenirPriceType) {
  return std::array{"None", "DonateTicket", "DonateCoin", "Ticket", "Coin"};
}

}  // namespace veloria
