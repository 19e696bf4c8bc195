#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

// The welcome offer: in their first days, new players can buy one of a few packs at a lower price.
class NewbieOfferManager : public Component {
 public:
  struct NewbiePackage {
    std::string id;
    Words name;
    // The reduced price of the pack, and not a percentage as the name says; 0 if there is no discount.
    int discountPercent = 0;
    int price = 0;  // the normal price of a welcome pack for new players, without a discount
    bool isTicketPrice = true;
    std::vector<GiftPanelReward> rewards;

    int Charged() const { return discountPercent > 0 && discountPercent < price ? discountPercent : price; }
    // By how many percent the price of the pack is reduced.
    int PercentOff() const;
  };

  static inline Ref<NewbieOfferManager> instance;
  std::vector<NewbiePackage> packages;

  static bool BoughtNewbieOfferPack();
  static int NewbieOfferDuration();  // for how many days after their registration players can buy the welcome packs

  void Init();
  void LoadPacks();
  // Shows the button for the welcome offer in the menu if the player may buy a pack. Must be called again after
  // anything has changed that matters for this.
  void Setup();
  void DisableNewbie();
  void OnClickWelcomeOfferBtn();
  const NewbiePackage* GetPackageBySku(const std::string& sku) const;
  // Gives the player the contents of the pack that they have bought. Each player can buy only one pack of the welcome
  // offer.
  void GiveItems(const NewbiePackage& package);
  // How many seconds remain until the welcome offer ends.
  int SecondsLeft() const;

  static void Describe(Type& type);

 private:
  void Begin();

  bool isSetupBefore_ = false;
};

}  // namespace veloria
