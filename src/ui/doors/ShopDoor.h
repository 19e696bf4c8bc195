#pragma once

#include <optional>
#include <string>

namespace veloria {

// The way to the shop for other parts of the game: the chat, profiles and notices lead there, but don't know the shop
// itself.
class ShopDoor {
 public:
  // The shop; null in a program without one.
  static inline ShopDoor* instance = nullptr;

  // Opens a page of the shop and scrolls it to a certain place.
  virtual void Open(int tabIndex, int position) {}
  // Asks before the player buys a legendary border.
  virtual void ChooseBorder(int index, bool isTicket) {}
  // Opens the gift cards that can be sent to another player.
  virtual void OpenGiftCards(const std::string& playerId, const std::string& vnnToken) {}

  // Called when somebody bids more than the player in the auction.
  virtual void HearOfHigherBid() {}
  virtual void OpenAuction() {}

  // An offer of the shop that lasts only for a short time.
  struct Offer {
    std::string titleFa;
    std::string descriptionFa;
    int coinAmount = 0;
    int ticketAmount = 0;
    int avatarIndex = 0;
  };
  // The shop's present offer for a short time; nothing while there is none.
  virtual std::optional<Offer> SpecialOffer() const { return std::nullopt; }
  virtual void OpenSpecialOffer() {}

 protected:
  ~ShopDoor() = default;
};

}  // namespace veloria
