#pragma once

#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "services/packs/ShopItems.h"

namespace veloria {

class Json;

// What a player owns and wears, by the ids of the catalogues. It is kept in the preference "shop_info", which others
// read as a part of the player's profile.
struct ShopInfoData {
  int SelectedAvatar = 43;
  int SelectedBackCard = 3;
  int SelectedFrontCard = 0;
  int SelectedUnoCard = -1;  // the id of the chosen Uno cards; -1 until the player has chosen some
  int SelectedFourStonesCard = -1;
  int SelectedShelemCard = -1;
  int SelectedBorder = -1;  // the number of a legendary border; -1 for the border of the player's level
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

  // Reads the player's record. Throws Error when the text is no such record.
  static ShopInfoData Read(std::string_view text);
};

enum class BorderBuyType { Coin, Ticket, Both };

// A legendary border around the player's picture, and how it is sold.
struct BorderInfo {
  int index = 0;  // the border's place in the list
  int price = 0;  // the border's price in tickets
  int coinPrice = 0;
  int discount = 0;  // the reduced price in tickets; 0 if there is no sale
  int coinDiscount = 0;
  BorderBuyType buyType = BorderBuyType::Ticket;
  int itemCount = 1;         // how many copies of the border are left to buy
  int minCap = 0;            // the shop tells how many copies are left when there are no more than this
  int vipBonus = 0;          // days of VIP+ that the border brings
  int verificationTime = 0;  // days of the green badge that it brings
  int tournamentPointAmount = 0;
  bool canShow = true;  // whether the border is for sale
  bool newItem = false;
  bool bought = false;
  bool selected = false;
};

// Keeps the flags of the catalogues, which say what the player owns and wears, the same as the stored record.
class ShopInfo : public Component {
 public:
  // Wakes before all components that show a player's face, since these need the catalogues.
  static constexpr int awakeOrder = -70;
  static inline Ref<ShopInfo> instance;

  std::vector<BorderInfo> borderInfos;
  std::vector<int> purchaseDicesIds;
  int selectedDiceId = 0;
  std::vector<int> purchaseMusicsId;

  // Raised when the player has chosen another thing to wear, such as an avatar or a border.
  static inline Event<> changed;

  // Marks in the catalogues what the player owns and wears, as their record says. If the record can't be read during a
  // reload, nothing changes.
  void LoadShopData(bool isReload);
  // Writes into the player's record which things the catalogues mark as owned and worn, and uploads the record.
  void SaveShopData();

  // The number of the legendary border in use; -1 for the border of the player's level.
  static int BorderShopPackSelectIndex();
  void SelectBorder(int index);
  // These functions let the player wear or own a thing. If the catalogue doesn't have it, they do nothing and return
  // false.
  bool SelectAvatar(int id);
  bool SelectCard(CardSet set, int id);
  void SelectDice(int id);
  // The set of cards that the player sees at tables.
  static int DrawnCard(CardSet set);
  // These functions give the player a thing, which they wear from now on. The player owns it even if its pictures
  // aren't on this device.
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
