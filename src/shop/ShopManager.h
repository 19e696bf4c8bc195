#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "shop/cosmetics/CosmeticCounter.h"
#include "shop/cosmetics/CosmeticShelves.h"
#include "shop/packs/ShopPacks.h"

namespace veloria {

// The data of the shop, without its screen: what is for sale today, and which avatar or card a surprise box contains.
// Purchases of packs are handled by the class `Checkout`, see packs/PackCrediting.cpp.
class ShopManager : public Component, public ShopPacks {
 public:
  static inline Ref<ShopManager> instance;

  CosmeticShelves shelves;
  CosmeticCounter counter{shelves};

  // Raised when the prices or the packs in the shop have changed.
  static inline Event<> changed;

  void Init();

  // Opens the shop's screen, or one of its tabs: "Cards", "Coin", "Specials", "Tickets", "Border".
  void Open() { OpenAt("Cards"); }
  void OpenAt(std::string tab);
  void OpenLucky();
  void OpenGiftTickets();
  void OpenVip();
  void OpenGiftCard();

  // Gives the player the tournament points that belong to a pack which they have bought, if a tournament is running.
  static void GivePoints(int points, const char* resource);
  // Gives the player the avatar or the card back that was drawn for a surprise box, and returns its id.
  static int GiveChosenAvatar();
  static int GiveChosenBack();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void LoadBorderInfos();
  void ShopInit();
};

}  // namespace veloria
