#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/MovingKeys.h"

namespace veloria {

class ScrollRect;
class Translation;

// The shop's screen. It has five tabs, each with a page of its own, which is built when the player first opens it.
class ShopScreen : public Component, public MovingKeys {
 public:
  static inline Ref<ShopScreen> instance;

  // The buttons of the shop's tabs, named after their pages. The child "on" of a button marks the page that is open.
  std::vector<Ref<Object>> tabs;
  std::vector<Ref<ScrollRect>> shopPanels;
  // The sign that shows how many of the player's tickets are blocked by their bid in an auction.
  Ref<Object> ticketBlocked;
  Ref<Object> ticketDonate;
  Ref<Object> coinPacks;
  Ref<Object> luckyPacks;
  Ref<Object> ticketPacks;
  Ref<Object> donatePacks;
  Ref<Object> offerPacks;
  Ref<Translation> vipBonus;
  Ref<Object> giftCard;
  Ref<Object> noContent;  // the text that the shop shows if there are no special offers
  Ref<Object> avatars;
  std::vector<Ref<Object>> hints;  // the hints that the tour of the shop shows to new players

  static ShopScreen& Open();
  // Opens a page of the shop, scrolled to its top.
  void OpenShopTap(std::string page);
  // Opens the shop when the player taps a link in the chat. The link contains the number of a tab, and the position to
  // which the page scrolls.
  static void OpenFromChat(int tabIndex, int position);
  // Opens the shop at the section for one kind of cosmetics, such as avatars.
  static void OpenShelf(const std::string& section);
  void OpenShopTapFromChat(int tabIndex, int position);
  // These functions open a page of the shop and scroll it to one of its sections. They are called by buttons elsewhere
  // in the game.
  void TicketTarget() { GlideTo("Tickets", *ticketPacks); }
  void DonateTicketTarget() { GlideTo("Tickets", *donatePacks->Parent()); }
  void AvatarTarget() { GlideTo("Cards", *avatars); }
  void CoinTarget() { GlideTo("Coin", *luckyPacks); }

  // Must be called just before the packs on the shop's page move, for example because an offer ends. If the player is
  // tapping a pack at that moment, the tap still counts for this pack, and not for the one that takes its place and may
  // cost far more.
  void OnPacksMoving();

  // Shows one hint of the tour for new players, and hides the others. An empty name hides all hints.
  void ShowHint(std::string_view name);

  void Awake() override;
  void OnEnable() override { ShowMarks(); }
  static void Describe(Type& type);

 private:
  bool Show(const std::string& page);
  void CheckNoContentObjForSpecialSection();
  void ShopGridsLerp(const std::string& page, std::function<float()> position);
  void GlideTo(const std::string& page, Object& target);
  Routine Glide(Ref<ScrollRect> page, std::function<float()> position);
  // Shows how many tickets the player's bid in an auction holds, and how many they have to give away.
  void ShowMarks();
  void FillPacks();
};

}  // namespace veloria
