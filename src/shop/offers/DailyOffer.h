#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "shop/packs/ShopPacks.h"

namespace veloria {

class Text;

// The box of the day: one of three boxes, for a few hours. When its time is up, or it was bought, the next one comes on
// another day.
class DailyOffer : public Component {
 public:
  static inline Ref<DailyOffer> instance;
  static inline Event<> changed;

  // Continues the offer of the present box, or draws a new box.
  void LoadOfferPack();
  void OfferSold_Timeout();

  // The box that is for sale; null while there is none.
  const OfferPackInfo* Present() const;
  // The avatar in the box; -1 when the player has all of them.
  int Avatar() const { return avatarOfferPackSelectIndex_; }
  // Shows in this text how much time is left, for as long as the text exists.
  void ShowTime(Ref<Text> text);
  void Give();

  void Awake() override;
  static void Describe(Type& type) {}

 private:
  void ChooseAvatar(const OfferPackInfo& pack);
  void StartTimer(int seconds);
  Routine OpenByItself();

  bool isPresent_ = false;
  int avatarOfferPackSelectIndex_ = -1;
  std::vector<Ref<Text>> texts_;
};

}  // namespace veloria
