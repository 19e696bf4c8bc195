#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "shop/offers/SpecialPack.h"

namespace veloria {

class Text;

// The offer of the day: a pack that is for sale for a short time, once. At most one is live.
class SpecialOffer : public Component {
 public:
  static inline Ref<SpecialOffer> instance;

  std::string offerID;  // of this run of the offer
  int offerCount = 0;   // how many are left
  SpecialPack offerPack;
  VelorOfferVersion velorOfferVersion = VelorOfferVersion::One;
  bool isTicketPrice = false;

  // It is for sale, or no longer.
  static inline Event<> changed;

  // Finds the live offer of the present configuration.
  void Init();
  bool IsOnSale() const { return isOnSale_; }
  int SecondsLeft() const;
  // Shows what is left of its time, as long as the text lives.
  void ShowTime(Ref<Text> text);
  void OpenSpecialOffer();
  // How much of its things the player has already. Of two to choose from he gets one.
  enum class Owned { None, Part, All };
  Owned OwnedPart() const;

  // Which one of two things is wanted; -1: none was chosen yet.
  int Selected() const { return selected_; }
  void SelectAvatar(int selectedIndex);

  // Sold: notes what was chosen, and gives it.
  void GiveFromShop();
  // Gives the offer that waits in the preferences.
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
