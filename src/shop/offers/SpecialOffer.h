#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "shop/offers/SpecialPack.h"

namespace veloria {

class Text;

// The offer of the day: a pack that is for sale for a short time and can be bought once. At most one offer is live.
class SpecialOffer : public Component {
 public:
  static inline Ref<SpecialOffer> instance;

  std::string offerID;  // tells this run of the offer from others
  int offerCount = 0;   // how many are left
  SpecialPack offerPack;
  VelorOfferVersion velorOfferVersion = VelorOfferVersion::One;
  bool isTicketPrice = false;

  // Told when the offer of the day begins or ends.
  static inline Event<> changed;

  // Finds the live offer of the present configuration.
  void Init();
  bool IsOnSale() const { return isOnSale_; }
  int SecondsLeft() const;
  // Shows in this text how much time is left, for as long as the text exists.
  void ShowTime(Ref<Text> text);
  void OpenSpecialOffer();
  // How many of the offer's things the player already has. If there are two to choose from, the player gets one of
  // them.
  enum class Owned { None, Part, All };
  Owned OwnedPart() const;

  // Which of the offer's two things the player has chosen: 0 or 1, and -1 before the choice.
  int Selected() const { return selected_; }
  void SelectAvatar(int selectedIndex);

  // Called when the player has bought the offer. Stores which thing they have chosen, and gives them everything.
  void GiveFromShop();
  // Gives the player the offer that they have bought, which is stored in the preferences until then.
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
  int endsAt_ = 0;  // in seconds since 1970
};

}  // namespace veloria
