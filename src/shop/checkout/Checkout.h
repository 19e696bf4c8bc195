#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "player/economy/Economy.h"

namespace veloria {

// The kinds of packs that players can buy. The server uses the same numbers, so they must not change.
enum class ItemType {
  Coin,
  DailyOfferPack,
  VelorOffer,
  Lucky,
  VIP,  // the larger VIP membership, called VIP+
  OfferPack,
  Ticket,
  GiftCard,
  DonateTicket,
  VIPm,  // the smaller VIP membership
  Sticker,
  GoldenSpin,
  PiggyBank,
  NewbieOffer,
  ProfileVisitor,
  ChatPack = 16,
  TournamentBooster
};

// Describes something that the player can buy: its name, its picture, its price and what it brings.
struct Sale {
  Words title;
  Picture picture;
  int coins = 0;  // what the player pays in coins for the thing on sale; if `tickets` isn't 0 either, they pay both
  int tickets = 0;
  // What the money is spent on, reported to the back end and to analytics, such as "Avatar_7". For a pack this is its
  // id.
  std::string sink;
  // The coins and tickets that the purchase brings. If the player's balance has no room for them, the purchase is
  // refused.
  int bringsCoins = 0;
  int bringsTickets = 0;
  int bringsDonateTickets = 0;
  bool isWorn = false;  // whether this is a thing such as an avatar, which the player wears as soon as they have it
  // The question that the player has to confirm before they pay.
  Words question{.fa = "آیا از این خرید مطمئن هستید؟", .en = "Are you sure you want to buy this?"};
};

// Sells everything that players can buy for coins or tickets. Checks that the thing is available and that the player
// can pay, asks them to confirm, takes the price, and gives them the thing. Payment and purchase are written to the
// disk together, so that neither can be lost alone.
//
// Each kind of pack is registered once with two functions: `find` describes a pack, and `give` hands it to the player.
// Then any button can sell such a pack by its id:
//
//   VELORIA_AT_START {
//     Checkout::Register(ItemType::PiggyBank,
//                        {.find = [](const std::string& id) -> std::optional<Sale> {
//                           const PiggyStepInfo* jar = FindBy(stepInfos, &PiggyStepInfo::id, id);
//                           if (!jar) return std::nullopt;
//                           return Sale{.title = {.fa = "قلک", .en = "Piggy bank"}, .picture = jar->picture,
//                                       .coins = jar->price, .bringsTickets = jar->targetTicket};
//                         },
//                         .give = [](const std::string& id) { Economy::IncreaseTicket(TicketsOf(id), id); }});
//   }
//
//   Checkout::Buy("piggy_small", ItemType::PiggyBank);
//
// Some packs must be delivered by the server. Then `give` starts a trade, a request that is repeated until the server
// answers. If the server refuses, the trade returns the price (`Trades::Kind::isSold`). Until the answer has come, no
// other pack of this kind can be bought.
class Checkout {
 public:
  struct Kind {
    // Describes the pack with this id, with its present price. Returns nothing if there is no such pack.
    std::function<std::optional<Sale>(const std::string& id)> find;
    // Gives the pack to the player, no matter whether they have paid for it or it is a gift. Also shows the popup that
    // belongs to it.
    std::function<void(const std::string& id)> give;
    // Whether the player is allowed to have this pack. If not, the function itself tells them why. Without this
    // function everybody may have it.
    std::function<bool(const std::string& id)> mayHave = {};
    // The name of the request by which the server delivers the pack; empty if it needs no server.
    std::string trade = {};
    // The name of this kind of pack in the error that is reported to analytics when a pack doesn't exist.
    std::string name = {};
  };
  static void Register(ItemType itemType, Kind kind);

  // Sells the pack with this id to the player, if they agree. Calls `onBought` when they have got it.
  static void Buy(const std::string& id, ItemType itemType, std::function<void()> onBought = {});
  // Gives the player a pack for free, with the same effects as if they had bought it. Returns false if that has failed.
  static bool ShopGiveItems(const std::string& id, ItemType itemType);

  // Sells something that isn't a pack, such as an avatar. `find` describes it; if it isn't available any more, `find`
  // tells the player so and returns nothing. `give` hands it to the player; if it returns false, the player gets their
  // money back.
  static void Sell(std::function<std::optional<Sale>()> find, std::function<bool()> give);

  // Whether the player has enough coins and tickets to pay this. If not, they are told, and can go to the shop.
  static bool CheckCanPay(int coins, int tickets);
  // Whether the player's balance has room for the coins and tickets that this purchase brings. If not, the player is
  // told.
  static bool CheckBalanceLimits(const Sale& sale);
  // Takes coins and tickets from the player's balance, and tells analytics what they were spent on (`sink`).
  static void Pay(int coins, int tickets, const std::string& sink);

  // Stores how many tickets the player has just got, and when. Only the last five entries are kept.
  static void SaveLastTicketGet(int value);
};

}  // namespace veloria
