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

  std::vector<Ref<Object>> tabs;  // named as their pages, each with the object "on"
  std::vector<Ref<ScrollRect>> shopPanels;
  std::vector<Ref<Text>> counters;  // coins, tickets, lucky cards
  Ref<Object> ticketBlocked;        // how many a bid holds
  Ref<Object> ticketDonate;
  Ref<Object> coinPacks;
  Ref<Object> luckyPacks;
  Ref<Object> ticketPacks;
  Ref<Object> donatePacks;
  Ref<Object> offerPacks;
  Ref<Translation> vipBonus;
  Ref<Object> giftCard;
  Ref<Object> noContent;  // told where nothing special is to be had
  Ref<Object> avatars;
  std::vector<Ref<Object>> hints;  // of the first tour, one for each stop

  static ShopScreen& Open();
  // Shows a page from its top.
  void OpenShopTap(std::string page);
  // From a link in the chat, which counts the tabs in its own way: glides to a place of the page.
  static void OpenFromChat(int tabIndex, int position);
  // At one shelf of what there is to wear.
  static void OpenShelf(const std::string& section);
  void OpenShopTapFromChat(int tabIndex, int position);
  // Places within the pages.
  void TicketTarget() { GlideTo("Tickets", *ticketPacks); }
  void DonateTicketTarget() { GlideTo("Tickets", *donatePacks->Parent()); }
  void AvatarTarget() { GlideTo("Cards", *avatars); }
  void CoinTarget() { GlideTo("Coin", *luckyPacks); }

  // Shows one of the hints by its name, or none.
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
