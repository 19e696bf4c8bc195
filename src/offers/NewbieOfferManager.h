#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

// The welcome offer: in his first days a new player may buy one of a few packs for less.
class NewbieOfferManager : public Component {
 public:
  struct NewbiePackage {
    std::string id;
    Words name;
    int discountPercent = 0;  // what is asked for it; 0 when there is no discount
    int price = 0;            // what it would cost otherwise
    bool isTicketPrice = true;
    std::vector<GiftPanelReward> rewards;  // all that it brings, and nothing else

    int Charged() const { return discountPercent > 0 && discountPercent < price ? discountPercent : price; }
    // How much less that is; 0 without a discount.
    int PercentOff() const;
  };

  static inline Ref<NewbieOfferManager> Instance;
  std::vector<NewbiePackage> packages;

  static bool BoughtNewbieOfferPack();
  static int NewbieOfferDuration();  // days since the registration

  void Init();
  void LoadPacks();
  // Shows the offer to whoever may have it. Call it again when that may have changed.
  void Setup();
  void DisableNewbie();
  void OnClickWelcomeOfferBtn();
  const NewbiePackage* GetPackageBySku(const std::string& sku) const;
  // Call it once a pack was bought: there is no second one.
  void GiveItems(const NewbiePackage& package);
  // Of the offer's time.
  int SecondsLeft() const;

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  void Begin();

  bool isSetupBefore_ = false;
};

}  // namespace veloria
