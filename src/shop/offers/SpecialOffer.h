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

  std::string offerID;  // identifies this offer, even if one with the same content comes again later
  int offerCount = 0;   // how many copies of the offer are left
  SpecialPack offerPack;
  VelorOfferVersion velorOfferVersion = VelorOfferVersion::One;
  bool isTicketPrice = false;

  // Raised when the special offer begins or ends.
  static inline Event<> changed;

  // Finds the special offer in the present configuration.
  void Init();
  bool IsOnSale() const { return isOnSale_; }
  int SecondsLeft() const;
  // Keeps this text up to date with the time until the offer ends, for as long as the text exists.
  void ShowTime(Ref<Text> text);
  void OpenSpecialOffer();
  // How many of the offer's cosmetics the player already owns. Of two to choose from, only one counts, because the
  // player gets only one.
  enum class Owned { None, Part, All };
  Owned OwnedPart() const;

  // Which of the offer's two cosmetics the player has chosen: 0 or 1, and -1 before the choice.
  int Selected() const { return selected_; }
  void SelectAvatar(int selectedIndex);

  // Called when the player has bought the special offer. Stores which cosmetic they have chosen, and gives them
  // everything.
  void GiveFromShop();
  // Gives the player the contents of a special offer that they have paid. Until then the offer is stored in the
  // preferences.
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
