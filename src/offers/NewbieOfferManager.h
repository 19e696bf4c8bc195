#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "settings/ShoppingCenter.h"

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
    std::vector<ShoppingCenter::Reward> rewards;

    int Charged() const { return discountPercent > 0 && discountPercent < price ? discountPercent : price; }
    // How much less that is; 0 without a discount.
    int PercentOff() const;
  };

  // What a pack holds, ready to be given.
  struct NewbieOfferPayloadData {
    int AvatarIndex = -1;
    int CoinAmount = 0;
    int LuckyAmount = 0;
    int BackCardIndex = -1;
    int FrontCardIndex = -1;
    int UnoFrontCardIndex = -1;
    int FourStonesFrontCardIndex = -1;
    int TicketAmount = 0;
    int Price = 0;
    int StickerPackIndex = -1;
    int VipDuration = 0;
    int VipMDuration = 0;
    std::string DoubleAvatarIndex;  // two ids, as "12-15"

    NewbieOfferPayloadData() = default;
    explicit NewbieOfferPayloadData(const NewbiePackage& package);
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
  void GiveItems(const NewbieOfferPayloadData& payloadData);
  // Of the offer's time.
  int SecondsLeft() const;

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  void Begin();

  bool isSetupBefore_ = false;
};

}  // namespace veloria
