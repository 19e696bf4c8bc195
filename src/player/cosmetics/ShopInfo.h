#pragma once

#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "services/packs/ShopItems.h"

namespace veloria {

class Json;

// The avatars, cards, dice and other cosmetics that a player owns and uses, by their ids in the catalogues. This record
// is stored in the preference "shop_info", and is a part of the player's profile.
struct ShopInfoData {
  int SelectedAvatar = 43;
  int SelectedBackCard = 3;
  int SelectedFrontCard = 0;
  int SelectedUnoCard = -1;  // the id of the chosen Uno cards; -1 until the player has chosen some
  int SelectedFourStonesCard = -1;
  int SelectedShelemCard = -1;
  int SelectedBorder = -1;  // the id of the special frame around the player's profile picture; -1 if they use none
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

  // Reads the record of a player's cosmetics. Throws Error when the text is no such record.
  static ShopInfoData Read(std::string_view text);
};

enum class BorderBuyType { Coin, Ticket, Both };

// A special border around the player's picture, and how the shop sells it.
struct BorderInfo {
  int index = 0;  // the id of this frame around a profile picture
  int price = 0;  // the price in tickets of this frame around a profile picture
  int coinPrice = 0;
  int discount = 0;  // the reduced price in tickets of this frame around a profile picture; 0 if there is no sale
  int coinDiscount = 0;
  BorderBuyType buyType = BorderBuyType::Ticket;
  int itemCount = 1;  // how many copies of this frame around a profile picture are left to buy
  // The shop shows how many copies of a picture frame are left only if there are at most this many.
  int minCap = 0;
  int vipBonus = 0;          // how many days of VIP+ membership the buyer of this picture frame also gets
  int verificationTime = 0;  // for how many days the buyer of this picture frame also gets a green badge
  int tournamentPointAmount = 0;
  bool canShow = true;  // whether this frame around a profile picture is for sale
  bool newItem = false;
  bool bought = false;
  bool selected = false;
};

// Keeps the list of cosmetics that the player owns and uses. The same is marked in the catalogues, and this class keeps
// both in agreement.
class ShopInfo : public Component {
 public:
  // This component starts before all those that show a player's picture, since these need the catalogues.
  static constexpr int awakeOrder = -70;
  static inline Ref<ShopInfo> instance;

  std::vector<BorderInfo> borderInfos;
  std::vector<int> purchaseDicesIds;
  int selectedDiceId = 0;
  std::vector<int> purchaseMusicsId;

  // Raised when the player has chosen another cosmetic, such as an avatar or a border.
  static inline Event<> changed;

  // Marks in the catalogues what the player owns and wears, as their record says. If the record can't be read, nothing
  // is marked.
  void LoadShopData(bool isReload);
  // Writes into the player's record which things the catalogues mark as owned and worn, and uploads the record.
  void SaveShopData();

  // The number of the special border that the player uses; -1 for the usual border of their level.
  static int BorderShopPackSelectIndex();
  void SelectBorder(int index);
  // These functions choose the avatar, the cards or the dice that the player uses. `SelectAvatar` and `SelectCard`
  // return false if the catalogue has no avatar or set of cards with this id.
  bool SelectAvatar(int id);
  bool SelectCard(CardSet set, int id);
  void SelectDice(int id);
  // The set of cards that the player sees at tables.
  static int DrawnCard(CardSet set);
  // These functions give the player a cosmetic, such as an avatar or a song. Avatars, cards, borders and dice that the
  // catalogues list are also put to use at once.
  void GrantAvatar(int id);
  void GrantCard(CardSet set, int id);
  void GrantBorder(int index);
  void GrantDice(int id);
  void GrantMusic(int id);
  void GrantStickers(int packId);

  void Awake() override;

 private:
  void Load(const ShopInfoData& stored);
  void Write(Json& record) const;
};

}  // namespace veloria
