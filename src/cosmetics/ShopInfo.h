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
  int SelectedUnoCard = -1;  // -1 until one is chosen
  int SelectedFourStonesCard = -1;
  int SelectedShelemCard = -1;
  int SelectedBorder = -1;  // -1 stands for the border of the player's level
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

  // Throws Error when the text is no such record.
  static ShopInfoData Read(std::string_view text);
};

enum class BorderBuyType { Coin, Ticket, Both };

// A legendary border around the player's picture, and how it is sold.
struct BorderInfo {
  int index = 0;  // the border's place in the list
  int price = 0;  // in tickets
  int coinPrice = 0;
  int discount = 0;  // the lower price, if there is one
  int coinDiscount = 0;
  BorderBuyType buyType = BorderBuyType::Ticket;
  int itemCount = 1;         // how many copies are left
  int minCap = 0;            // the number of copies from which on that is shown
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
  static constexpr int awakeOrder = -70;  // components that show a face need the catalogues
  static inline Ref<ShopInfo> instance;

  std::vector<BorderInfo> borderInfos;
  std::vector<int> purchaseDicesIds;
  int selectedDiceId = 0;
  std::vector<int> purchaseMusicsId;

  // The player wears something else now.
  static inline Event<> changed;

  // Sets all flags from the record. If that can't be read, a reload changes nothing.
  void LoadShopData(bool isReload);
  // Stores all flags and uploads them.
  void SaveShopData();

  // The number of the legendary border in use; -1 for the border of the player's level.
  static int BorderShopPackSelectIndex();
  void SelectBorder(int index);
  // These functions do nothing for things that no catalogue knows, and answer whether they did something.
  bool SelectAvatar(int id);
  bool SelectCard(CardSet set, int id);
  void SelectDice(int id);
  // The set of cards with which tables are drawn.
  static int DrawnCard(CardSet set);
  // These functions give the player a thing, which they wear from now on. Things whose content isn't on this device
  // belong to them all the same.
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
