#pragma once

#include <array>

namespace veloria {

// The currencies in which souvenirs and the songs of cities are paid. Messages hold the number, content packs the name.
enum class SouvenirPriceType { None, DonateTicket, DonateCoin, Ticket, Coin };
constexpr auto EnumNames(SouvenirPriceType) {
  return std::array{"None", "DonateTicket", "DonateCoin", "Ticket", "Coin"};
}

}  // namespace veloria
