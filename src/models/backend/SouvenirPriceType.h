#pragma once

#include <array>

namespace veloria {

// What a souvenir or a city's song is paid with. It travels by number, and content packs name it.
enum class SouvenirPriceType { None, DonateTicket, DonateCoin, Ticket, Coin };
constexpr auto EnumNames(SouvenirPriceType) {
  return std::array{"None", "DonateTicket", "DonateCoin", "Ticket", "Coin"};
}

}  // namespace veloria
