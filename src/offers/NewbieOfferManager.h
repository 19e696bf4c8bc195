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
    int discountPercent = 0;  // the reduced price, despite the name; 0 if there is no discount
    int price = 0;            // the normal price
    bool isTicketPrice = true;
    std::vector<GiftPanelReward> rewards;  // everything that the pack contains

    int Charged() const { return discountPercent > 0 && discountPercent < price ? discountPercent : price; }
    // The discount in percent; 0 if there is none.
    int PercentOff() const;
  };

  static inline Ref<NewbieOfferManager> Instance;
  std::vector<NewbiePackage> packages;

  static bool BoughtNewbieOfferPack();
  static int NewbieOfferDuration();  // for how many days after the registration the offer lasts

  void Init();
  void LoadPacks();
  // Shows the offer if the player may have it. Must be called again when that could have changed.
  void Setup();
  void DisableNewbie();
  void OnClickWelcomeOfferBtn();
  const NewbiePackage* GetPackageBySku(const std::string& sku) const;
  // Gives the player a pack that they have bought. After that they aren't offered another one.
  void GiveItems(const NewbiePackage& package);
  // The seconds until the offer ends.
  int SecondsLeft() const;

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  void Begin();

  bool isSetupBefore_ = false;
};

}  // namespace veloria
