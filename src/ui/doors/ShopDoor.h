#pragma once

#include <optional>
#include <string>

namespace veloria {

// What others ask of the shop: the chat, profiles and notices lead there, but don't know it.
class ShopDoor {
 public:
  // Null in a program without a shop.
  static inline ShopDoor* instance = nullptr;

  // Opens a place on one of the shop's pages.
  virtual void Open(int tabIndex, int position) {}
  // Asks before the player buys a legendary border.
  virtual void ChooseBorder(int index, bool isTicket) {}
  // Opens the gift cards that can be sent to another player.
  virtual void OpenGiftCards(const std::string& playerId, const std::string& vnnToken) {}

  // Somebody bids more than the player in the auction.
  virtual void HearOfHigherBid() {}
  virtual void OpenAuction() {}

  // What is sold for a short time.
  struct Offer {
    std::string titleFa;
    std::string descriptionFa;
    int coinAmount = 0;
    int ticketAmount = 0;
    int avatarIndex = 0;
  };
  // Nothing while there is no such offer.
  virtual std::optional<Offer> SpecialOffer() const { return std::nullopt; }
  virtual void OpenSpecialOffer() {}

 protected:
  ~ShopDoor() = default;
};

}  // namespace veloria
