#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Words.h"
#include "economy/Economy.h"
#include "engine/draw/Picture.h"

namespace veloria {

// What the game sells in packs. The numbers are known elsewhere too.
enum class ItemType {
  Coin,
  DailyOfferPack,
  VelorOffer,
  Lucky,
  VIP,  // VIP+
  OfferPack,
  Ticket,
  GiftCard,
  DonateTicket,
  VIPm,  // plain VIP
  Sticker,
  GoldenSpin,
  PiggyBank,
  NewbieOffer,
  ProfileVisitor,
  ChatPack = 16,
  TournamentBooster
};

// A thing with its price, as the player is asked about it.
struct Sale {
  Words title;  // what it is
  Picture picture;
  int coins = 0;  // the price, of both kinds when both are set
  int tickets = 0;
  std::string sink;  // what the money goes for, told to back end and analytics: "Avatar_7"; for packs their id
  // What it brings. Nothing is sold that would be lost above a balance's cap.
  int bringsCoins = 0;
  int bringsTickets = 0;
  int bringsDonateTickets = 0;
  // The question; without one it is that for packs.
  Words question{.fa = "آیا از خرید این بسته مطمئن هستید؟", .en = "Are you sure you want to buy this pack?"};
};

// The only way to buy something: it refuses what can't be had or paid, asks, takes the price and gives the goods. Both
// are stored by one write, whatever the gift sets going.
//
// Whoever sells packs says once how one of its kind is found and given, and then sells by id, from any button:
//
//   const bool isSold = Checkout::Know(
//       ItemType::PiggyBank,
//       {.find = [](const std::string& id) -> std::optional<Sale> {
//          const PiggyStepInfo* jar = FindBy(stepInfos, &PiggyStepInfo::id, id);
//          if (!jar) return std::nullopt;
//          return Sale{.title = {.fa = "قلک", .en = "Piggy bank"}, .picture = jar->picture, .coins = jar->price,
//                      .bringsTickets = jar->targetTicket};
//        },
//        .give = [](const std::string& id) { Economy::IncreaseTicket(TicketsOf(id), id); }});
//
//   Checkout::Buy("piggy_small", ItemType::PiggyBank);
//
// What only a server can make is a trade that `give` starts. Where the server may refuse it, the trade carries the
// price, and gives it back. A kind names its trade: while one is open, no other of it is sold, since it would look like
// the first one.
class Checkout {
 public:
  struct Kind {
    // The pack as it is sold now; nothing when there is none of this id.
    std::function<std::optional<Sale>(const std::string& id)> find;
    // Gives it, whoever paid. Popups and requests that belong to it too.
    std::function<void(const std::string& id)> give;
    // Whether the player may have it; if not, this has told him why. Missing: he may.
    std::function<bool(const std::string& id)> mayHave = {};
    std::string trade = {};  // which `give` starts, if it does
    // By which analytics know the kind when a pack is missing.
    std::string name = {};
  };
  static bool Know(ItemType itemType, Kind kind);

  // Sells a pack of a known kind. `onBought` follows when he has it.
  static void Buy(const std::string& id, ItemType itemType, std::function<void()> onBought = {});
  // Gives a pack without asking for money, with all that follows from having bought one. False when that failed.
  static bool ShopGiveItems(const std::string& id, ItemType itemType);

  // Sells anything else. `find` is asked before the question and again after the yes: nothing means that it can't be
  // had (any more), which `find` has told. `give` tells whether it did; if not, the price comes back.
  static void Sell(std::function<std::optional<Sale>()> find, std::function<bool()> give);

  // Whether the player has the money. If not, he is told, and shown the way to the shop.
  static bool CanPay(int coins, int tickets);
  // Whether his balances take all that a sale brings, once its price is paid: the rest would be lost. If not, he is
  // told.
  static bool Fits(const Sale& sale);
  // Takes a price, as Sell does.
  static void Pay(int coins, int tickets, const std::string& sink);
  // For what was paid and couldn't be had after all.
  static void GiveBack(int coins, int tickets);

  // Notes a grant of tickets among the latest five.
  static void SaveLastTicketGet(int value);
};

}  // namespace veloria
