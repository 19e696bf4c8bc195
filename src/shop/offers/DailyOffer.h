#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "shop/packs/ShopPacks.h"

namespace veloria {

class Text;

// The daily offer of the shop: a box with coins, tickets and other things, which is for sale for a few hours. There are
// three such boxes. When one was sold or its time is up, the next one comes on another day.
class DailyOffer : public Component {
 public:
  static inline Ref<DailyOffer> instance;
  static inline Event<> changed;

  // Continues the daily offer with the present box, or chooses a new box at random.
  void LoadOfferPack();
  void OfferSold_Timeout();

  // The box that is for sale now, or null.
  const OfferPackInfo* Present() const;
  // The id of the avatar in the box; -1 if the player already owns all avatars.
  int Avatar() const { return avatarOfferPackSelectIndex_; }
  // Makes this text show the remaining time of the daily offer, and updates it every second.
  void ShowTime(Ref<Text> text);
  void Give();

  void Awake() override;

 private:
  void ChooseAvatar(const OfferPackInfo& pack);
  void StartTimer(int seconds);
  Routine OpenByItself();

  bool isPresent_ = false;
  int avatarOfferPackSelectIndex_ = -1;
  std::vector<Ref<Text>> texts_;
};

}  // namespace veloria
