#pragma once

#include <optional>
#include <string>

namespace veloria {

// The interface through which other parts of the game, such as the chat and profiles, open the shop without depending
// on its code.
class ShopDoor {
 public:
  // The object that opens the shop; null in a program without a shop.
  static inline ShopDoor* instance = nullptr;

  // Opens the shop at one of its tabs, and scrolls to a position there.
  virtual void Open(int tabIndex, int position) {}
  // Asks the player whether to buy a legendary border.
  virtual void ChooseBorder(int index, bool isTicket) {}
  // Opens the form for a gift card that is sent to another player.
  virtual void OpenGiftCards(const std::string& playerId, const std::string& vnnToken) {}

  // Called when another player has outbid this player in the shop's auction.
  virtual void HearOfHigherBid() {}
  virtual void OpenAuction() {}

  // A special offer of the shop, which lasts only for a short time.
  struct Offer {
    std::string titleFa;
    std::string descriptionFa;
    int coinAmount = 0;
    int ticketAmount = 0;
    int avatarIndex = 0;
  };
  // The shop's present special offer, or nothing if there is none.
  virtual std::optional<Offer> SpecialOffer() const { return std::nullopt; }
  virtual void OpenSpecialOffer() {}

 protected:
  ~ShopDoor() = default;
};

}  // namespace veloria
