#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/MovingKeys.h"

namespace veloria {

class ScrollRect;
class Text;
class Translation;

// The shop's screen, built when it is first opened: five tabs, each with a page of its own that is filled when it is
// first seen.
class ShopScreen : public Component, public MovingKeys {
 public:
  static inline Ref<ShopScreen> instance;

  std::vector<Ref<Object>> tabs;  // named after their pages; each has an object "on"
  std::vector<Ref<ScrollRect>> shopPanels;
  std::vector<Ref<Text>> counters;  // for coins, tickets and lucky cards
  Ref<Object> ticketBlocked;        // the number of tickets that a bid holds back
  Ref<Object> ticketDonate;
  Ref<Object> coinPacks;
  Ref<Object> luckyPacks;
  Ref<Object> ticketPacks;
  Ref<Object> donatePacks;
  Ref<Object> offerPacks;
  Ref<Translation> vipBonus;
  Ref<Object> giftCard;
  Ref<Object> noContent;  // shown where nothing special is for sale
  Ref<Object> avatars;
  std::vector<Ref<Object>> hints;  // the hints of the first tour, one for each stop

  static ShopScreen& Open();
  // Shows a page from its top.
  void OpenShopTap(std::string page);
  // Opens the shop from a link in the chat, which counts the tabs in its own way, and scrolls to a place of the page.
  static void OpenFromChat(int tabIndex, int position);
  // Opens the shop at one of its shelves with things to wear.
  static void OpenShelf(const std::string& section);
  void OpenShopTapFromChat(int tabIndex, int position);
  // These functions scroll the shop to one of its sections, for buttons that lead there.
  void TicketTarget() { GlideTo("Tickets", *ticketPacks); }
  void DonateTicketTarget() { GlideTo("Tickets", *donatePacks->Parent()); }
  void AvatarTarget() { GlideTo("Cards", *avatars); }
  void CoinTarget() { GlideTo("Coin", *luckyPacks); }

  // Shows the hint with this name, or none.
  void ShowHint(std::string_view name);

  void Awake() override;
  void OnEnable() override { ShowCounters(); }
  static void Describe(Type& type);

 private:
  bool Show(const std::string& page);
  void CheckNoContentObjForSpecialSection();
  void ShopGridsLerp(const std::string& page, std::function<float()> position);
  void GlideTo(const std::string& page, Object& target);
  Routine Glide(Ref<ScrollRect> page, std::function<float()> position);
  void ShowCounters();
  void FillPacks();
};

}  // namespace veloria
