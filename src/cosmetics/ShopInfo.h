#pragma once

#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "services/packs/ShopItems.h"

namespace veloria {

class Json;

// What a player owns and wears, by the ids of the catalogues: the preference "shop_info", which others read as a part
// of his profile.
struct ShopInfoData {
  int SelectedAvatar = 43;
  int SelectedBackCard = 3;
  int SelectedFrontCard = 0;
  int SelectedUnoCard = -1;  // -1: none chosen yet
  int SelectedFourStonesCard = -1;
  int SelectedShelemCard = -1;
  int SelectedBorder = -1;  // -1: that of the level
  int SelectedDice = 0;
  std::vector<int> PurchasedAvatars;
  std::vector<int> PurchasedBackCards;
  std::vector<int> PurchasedFrontCards;
  std::vector<int> PurchasedUnoCards;
  std::vector<int> PurchasedFourStonesCards;
  std::vector<int> PurchasedShelemCards;
  std::vector<int> PurchasedBorders;
  std::vector<int> PurchasedDices;
  std::vector<int> PurchaseStickers;
  std::vector<int> PurchaseChatPacks;
  std::vector<int> PurchaseMusics;

  int& SelectedCard(CardSet set);
  std::vector<int>& PurchasedCards(CardSet set);

  // Throws Error when the text is no record.
  static ShopInfoData Read(std::string_view text);
};

enum class BorderBuyType { Coin, Ticket, Both };

// A legendary border around the player's picture, and how it is sold.
struct BorderInfo {
  int index = 0;  // its place in the list
  int price = 0;  // in tickets
  int coinPrice = 0;
  int discount = 0;  // the lower price, if there is one
  int coinDiscount = 0;
  BorderBuyType buyType = BorderBuyType::Ticket;
  int itemCount = 1;         // how many are left
  int minCap = 0;            // from how many on that is told
  int vipBonus = 0;          // days of VIP+ that it brings
  int verificationTime = 0;  // days of the green badge
  int tournamentPointAmount = 0;
  bool canShow = true;  // it is for sale
  bool newItem = false;
  bool bought = false;
  bool selected = false;
};

// Keeps the flags of the catalogues, which say what the player owns and wears, in line with the stored record.
class ShopInfo : public Component {
 public:
  static constexpr int awakeOrder = -70;  // whoever shows a face needs the catalogues
  static inline Ref<ShopInfo> instance;

  std::vector<BorderInfo> borderInfos;
  std::vector<int> purchaseDicesIds;
  int selectedDiceId = 0;
  std::vector<int> purchaseMusicsId;

  // Something else is worn now.
  static inline Event<> changed;

  // Sets all flags from the record. A reload leaves things as they are when it can't be read.
  void LoadShopData(bool isReload);
  // Stores all flags and uploads them.
  void SaveShopData();

  // The legendary border in use; -1 for that of the level.
  static int BorderShopPackSelectIndex();
  void SelectBorder(int index);
  // These do nothing for what no catalogue knows, and tell whether they did.
  bool SelectAvatar(int id);
  bool SelectCard(CardSet set, int id);
  void SelectDice(int id);
  // The one with which tables are laid out.
  static int DrawnCard(CardSet set);
  // Given to the player, who wears it from now on. What isn't on this device is his all the same.
  void GrantAvatar(int id);
  void GrantCard(CardSet set, int id);
  void GrantBorder(int index);
  void GrantDice(int id);
  void GrantMusic(int id);
  void GrantStickers(int packId);

  void Awake() override;
  static void Describe(Type& type) {}

 private:
  void Load(const ShopInfoData& stored);
  void Write(Json& record) const;
};

}  // namespace veloria
