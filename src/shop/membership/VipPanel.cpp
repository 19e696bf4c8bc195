/*
 * Fills the VIP page, where each card offers the packs of one tier, VIP or VIP+. When VipManager
 * reports a change, VipPanel updates the days left and has its cards fill themselves again from
 * the pack list. A tap on a pack leads to the checkout.
 */
#include "shop/membership/VipPanel.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "player/economy/VipManager.h"
#include "shop/checkout/Checkout.h"
#include "ui/UIManager.h"
#include "ui/widgets/KeyPrice.h"

namespace veloria {

VELORIA_COMPONENT(VipCard)
VELORIA_COMPONENT(VipPanel)

void VipCard::Describe(Type& type) {
  VELORIA_FIELDS(VipCard, isPlus, description, coin, xp, cup, clientName, clientId, packs, bargain);
}

void VipCard::VipInit() {
  const auto percent = [](int value) { return "+" + std::to_string(value) + "%"; };
  std::size_t shown = 0;
  for (const VipInfo& pack : VipManager::vipInfo()) {
    // The VIP+ card skips packs marked isVipm, and the other card skips all the rest.
    if (pack.isVipm == isPlus) continue;
    // The first matching pack supplies the benefits for the whole card, whatever the later packs
    // contain.
    if (shown == 0) {
      description->Set(pack.description);
      coin->text = percent(pack.coinPercent);
      xp->text = percent(pack.xpPercent);
      cup->text = percent(pack.cupPercent);
    }
    // Packs beyond the card's buttons are left out: with three buttons, a fourth matching pack
    // isn't shown.
    if (shown == packs.size()) break;
    Object& button = *packs[shown++];
    const std::string days = std::to_string(pack.validityDate);
    button.Get("days").Get<Translation>().Set({.fa = days + " روز", .en = days + " days"});
    button.Get("price").Get<KeyPrice>().Show(pack.price, !pack.isTicketPrice);
    Button& key = button.Get<Button>();
    // A player who holds VIP+ can't buy plain VIP, but can still buy more VIP+.
    key.interactable = isPlus || !VipManager::VIP();
    // Replaces the handler because VipInit runs again on each change, and a tap must start just
    // one purchase.
    key.tap.Replace([id = pack.ID, kind = isPlus ? ItemType::VIP : ItemType::VIPm] { Checkout::Buy(id, kind); });
  }
  bargain->SetActive(!Application::IsForeignStore());
  clientName->text = Preferences::GetString("name");
  clientId->text = OwnId();
  clientId->GetObject().Parent()->SetActive(!clientId->text.empty());
}

void VipPanel::Describe(Type& type) { VELORIA_FIELDS(VipPanel, vipDaysTitle, days, cards); }

void VipPanel::OnClickVipInfo() { UIManager::instance->ShowOver(Panels::Page("main/vip")); }

void VipPanel::Awake() {
  VipManager::changed.Add(*this, [this] { SetVipUI(); });
}

void VipPanel::SetVipUI() {
  const bool isPlus = VipManager::VIP();
  days->SetActive(isPlus || VipManager::VIPm());
  const std::string tier = isPlus ? "VIP+" : "VIP";
  const std::string number = "  <color=yellow><size=50>" + std::to_string(VipManager::creditTime) + "</size></color>  ";
  vipDaysTitle->Set(
      {.fa = "از اعتبار " + tier + " شما" + number + "روز باقی مانده",
       .en = "You have" + number + (VipManager::creditTime == 1 ? "day of " : "days of ") + tier + " left"});
  // The cards depend on the membership too, because VIP+ locks the plain VIP packs.
  for (const Ref<VipCard>& card : cards) card->VipInit();
}

}  // namespace veloria
