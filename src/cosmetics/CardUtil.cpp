#include "cosmetics/CardUtil.h"

#include "base/FindBy.h"
#include "cosmetics/CardSkins.h"
#include "player/PresentGame.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

using Pack = AssetBundlePack;
using models::MapType;

Catalogues& All() { return Catalogues::Get(); }
Picture MissingCard() { return AssetBundleManager::Instance->missingCard; }

CardInfo* Selected(std::vector<CardInfo>& cards) { return FindBy(cards, &CardInfo::selected, true); }

// The shop shows a set of faces by its last picture.
template <typename NewCard>
Picture Preview(const CardInfo* known, const NewCard* owned, std::vector<Picture> NewCard::* sprites) {
  const std::vector<Picture>* faces = known ? &known->frontSprites : owned ? &(owned->*sprites) : nullptr;
  return faces && !faces->empty() ? faces->back() : MissingCard();
}

Pack::FrontCard UnknownFaces(int id, bool isBought) {
  return {.frontCardId = id,
          .frontCardType = ShopItemRarity::Legendary,
          .frontCardSprites = std::vector<Picture>(4, MissingCard()),
          .frontCardBought = isBought};
}

bool IsWithoutCards(MapType mapType) {
  return mapType == MapType::None || mapType == MapType::Event ||
         (mapType >= MapType::Bdel && mapType <= MapType::BattleShip);
}

}  // namespace

CardInfo* BackCardUtil::HasThisCard(int id) { return FindBy(All().cardInfo, &CardInfo::id, id); }
CardInfo* BackCardUtil::GetSelectedCard() { return Selected(All().cardInfo); }
Pack::BackCard* BackCardUtil::HasThisNewCard(int id) {
  return FindBy(All().newBackCardList, &Pack::BackCard::backCardId, id);
}
Picture BackCardUtil::GetBackCardSpriteById(int id) {
  if (const CardInfo* card = HasThisCard(id)) return card->sprite;
  const Pack::BackCard* owned = HasThisNewCard(id);
  return owned ? owned->backCardSprite : MissingCard();
}
void BackCardUtil::InitBackCard(int id, bool isBought) {
  All().newBackCardList.push_back({.backCardId = id,
                                   .backCardType = ShopItemRarity::Legendary,
                                   .backCardSprite = MissingCard(),
                                   .backCardBought = isBought});
}

CardInfo* FrontCardUtil::HasThisCard(int id, bool mindsTableOfThree) {
  const bool isTableOfThree = mindsTableOfThree && PresentGame::map == MapType::HokmThree;
  return FindBy(All().frontCardInfo, &CardInfo::id, isTableOfThree ? skinOfThree : id);
}
CardInfo* FrontCardUtil::GetSelectedCard() { return Selected(All().frontCardInfo); }
Pack::FrontCard* FrontCardUtil::HasThisNewCard(int id) {
  return FindBy(All().newFrontCardList, &Pack::FrontCard::frontCardId, id);
}
Picture FrontCardUtil::GetFrontCardSpriteById(int id) {
  return Preview(HasThisCard(id, false), HasThisNewCard(id), &Pack::FrontCard::frontCardSprites);
}
void FrontCardUtil::InitFrontCard(int id, bool isBought) {
  All().newFrontCardList.push_back(UnknownFaces(id, isBought));
}

CardInfo* UnoCardUtil::HasThisCard(MapType mapType, int id) {
  static CardInfo none;
  switch (mapType) {
    case MapType::Hokm:
    case MapType::Duel:
    case MapType::SevenDevils:
      return FrontCardUtil::HasThisCard(id, false);
    case MapType::HokmThree:
      return FrontCardUtil::HasThisCard(skinOfThree, false);
    case MapType::Shelem:
      return FindBy(All().shelemCardInfo, &CardInfo::id, id);
    case MapType::FourBarg:
      return FindBy(All().fourStonesCardInfo, &CardInfo::id, id);
    case MapType::UNO:
      return FindBy(All().unoCardInfo, &CardInfo::id, id);
    default:
      if (!IsWithoutCards(mapType)) throw Error("mapType is no game of its own");
      return &(none = {});
  }
}

UnoCardUtil::NewCard UnoCardUtil::HasThisNewCard(MapType mapType, int id) {
  const auto faces = [&](std::vector<Pack::FrontCard>& cards) {
    return NewCard{.front = FindBy(cards, &Pack::FrontCard::frontCardId, id)};
  };
  switch (mapType) {
    case MapType::Shelem:
      return faces(All().newShelemCardList);
    case MapType::FourBarg:
      return faces(All().newFourStonesCardList);
    case MapType::UNO:
      return {.uno = FindBy(All().newUnoCardList, &Pack::UnoCard::unoCardId, id)};
    default:
      if (!IsWithoutCards(mapType) && mapType > MapType::HokmThree) throw Error("mapType is no game of its own");
      return {};
  }
}

CardInfo* UnoCardUtil::GetSelectedUnoCard() { return Selected(All().unoCardInfo); }
CardInfo* UnoCardUtil::GetSelectedFourStoneCard() { return Selected(All().fourStonesCardInfo); }

Picture UnoCardUtil::GetUnoFrontCardSpriteById(int id) {
  return Preview(HasThisCard(MapType::UNO, id), HasThisNewCard(MapType::UNO, id).uno, &Pack::UnoCard::unoCardSprites);
}
Picture UnoCardUtil::GetFourStoneFrontCardSpriteById(int id) {
  return Preview(HasThisCard(MapType::FourBarg, id), HasThisNewCard(MapType::FourBarg, id).front,
                 &Pack::FrontCard::frontCardSprites);
}
Picture UnoCardUtil::GetShelemFrontCardSpriteById(int id) {
  return Preview(HasThisCard(MapType::Shelem, id), HasThisNewCard(MapType::Shelem, id).front,
                 &Pack::FrontCard::frontCardSprites);
}

void UnoCardUtil::InitUnoFrontCard(int id, bool isBought) {
  All().newUnoCardList.push_back({.unoCardId = id,
                                  .unoCardType = ShopItemRarity::Legendary,
                                  .unoCardSprites = std::vector<Picture>(4, MissingCard()),
                                  .unoCardBought = isBought});
}
void UnoCardUtil::InitFourStoneFrontCard(int id, bool isBought) {
  All().newFourStonesCardList.push_back(UnknownFaces(id, isBought));
}
void UnoCardUtil::InitShelemFrontCard(int id, bool isBought) {
  All().newShelemCardList.push_back(UnknownFaces(id, isBought));
}

Picture CardPicture(CardSet set, int id) {
  constexpr std::array pictures = {&BackCardUtil::GetBackCardSpriteById, &FrontCardUtil::GetFrontCardSpriteById,
                                   &UnoCardUtil::GetUnoFrontCardSpriteById,
                                   &UnoCardUtil::GetFourStoneFrontCardSpriteById,
                                   &UnoCardUtil::GetShelemFrontCardSpriteById};
  return pictures[static_cast<std::size_t>(set)](id);
}

Pack::Cup HonorCupUtil::GetHonorCupById(int id) {
  if (const Pack::Cup* cup = FindBy(All().cupData, &Pack::Cup::id, id)) return *cup;
  return {.id = id, .sprite = AssetBundleManager::Instance->missingCupIcon};
}

}  // namespace veloria
