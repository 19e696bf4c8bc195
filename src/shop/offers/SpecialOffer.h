#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "shop/offers/SpecialPack.h"

namespace veloria {

class Text;

// The special offer: a pack that is for sale for a short time and can be bought once. There is at most one special
// offer at a time.
class SpecialOffer : public Component {
 public:
  static inline Ref<SpecialOffer> instance;

  // The id of the special offer; if the same things are offered again later, that offer has a new id.
  std::string offerID;
  int offerCount = 0;  // how many copies of the special offer are left
  SpecialPack offerPack;
  VelorOfferVersion velorOfferVersion = VelorOfferVersion::One;
  bool isTicketPrice = false;

  // Raised when the special offer begins or ends.
  static inline Event<> changed;

  // Reads the special offer from the app configuration.
  void Init();
  bool IsOnSale() const { return isOnSale_; }
  int SecondsLeft() const;
  // Makes this text show the remaining time of the special offer, and updates it every second.
  void ShowTime(Ref<Text> text);
  void OpenSpecialOffer();
  // Whether the player already owns none, some or all of the items in the offer, such as avatars and cards. Coins and
  // tickets don't count. If the player gets only one of two items, these count as one.
  enum class Owned { None, Part, All };
  Owned OwnedPart() const;

  // Which of the two items in the special offer the player has chosen: 0 or 1, or -1 if they haven't chosen yet.
  int Selected() const { return selected_; }
  void SelectAvatar(int selectedIndex);

  // Called when the player has paid for the special offer. Stores which of the two items they have chosen, and gives
  // them everything that the offer contains.
  void GiveFromShop();
  // Gives the player the things from the special offer that they have bought. The offer is stored on the device until
  // that is done.
  static void GetOfferPack();
  void SpecialSold();

  void Awake() override;
  static void Describe(Type& type);

 private:
  bool Load();
  bool CheckTime(int start, int end);
  void SetOnSale(bool isOnSale);
  void NoteForGrant() const;

  bool isOnSale_ = false;
  int selected_ = -1;
  int endsAt_ = 0;  // when the special offer ends, in seconds since 1970
};

}  // namespace veloria
