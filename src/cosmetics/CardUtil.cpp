/*
 * Looks up card backs, decks and honour cups in the shared catalogues. `Find` and `Selected`
 * search the `CardInfo` list of a `CardSet`, while the `HasThisNewCard` functions search separate
 * lists of pack entries. The `Init` functions append to those lists an entry that
 * `AssetBundleManager` makes for an id. Cards are handed out as pointers into the catalogues, so a
 * change made through one is seen by others.
 */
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
AssetBundleManager& Stock() { return *AssetBundleManager::Instance; }

CardInfo* Find(CardSet set, int id) { return FindBy(All().Cards(set), &CardInfo::id, id); }
CardInfo* Selected(CardSet set) { return FindBy(All().Cards(set), &CardInfo::selected, true); }

bool IsWithoutCards(MapType mapType) {
  // Relies on the order of `MapType`: whatever lies from `Bdel` to `BattleShip` counts as without
  // cards, and so would a new value placed between them.
  return mapType == MapType::None || mapType == MapType::Event ||
         (mapType >= MapType::Bdel && mapType <= MapType::BattleShip);
}

}  // namespace

CardInfo* BackCardUtil::HasThisCard(int id) { return Find(CardSet::Back, id); }
CardInfo* BackCardUtil::GetSelectedCard() { return Selected(CardSet::Back); }
Pack::BackCard* BackCardUtil::HasThisNewCard(int id) {
  return FindBy(All().newBackCardList, &Pack::BackCard::backCardId, id);
}
void BackCardUtil::InitBackCard(int id, bool isBought) {
  // Appends even if the list already has this id, so callers should ask `HasThisNewCard` first.
  All().newBackCardList.push_back(Stock().MissingBack(id, isBought));
}

CardInfo* FrontCardUtil::HasThisCard(int id, bool mindsTableOfThree) {
  const bool isTableOfThree = mindsTableOfThree && PresentGame::map == MapType::HokmThree;
  // At a table for three the id asked for is ignored: id 5 still looks for skin 14.
  return Find(CardSet::Hokm, isTableOfThree ? skinOfThree : id);
}
CardInfo* FrontCardUtil::GetSelectedCard() { return Selected(CardSet::Hokm); }
Pack::FrontCard* FrontCardUtil::HasThisNewCard(int id) {
  return FindBy(All().newFrontCardList, &Pack::FrontCard::frontCardId, id);
}
void FrontCardUtil::InitFrontCard(int id, bool isBought) {
  All().newFrontCardList.push_back(Stock().MissingFaces(id, isBought));
}

CardInfo* UnoCardUtil::HasThisCard(MapType mapType, int id) {
  static CardInfo none;
  switch (mapType) {
    case MapType::Hokm:
    case MapType::Duel:
    case MapType::SevenDevils:
      // False, because the given `mapType` decides here, not the map being played.
      return FrontCardUtil::HasThisCard(id, false);
    case MapType::HokmThree:
      return FrontCardUtil::HasThisCard(skinOfThree, false);
    case MapType::Shelem:
      return Find(CardSet::Shelem, id);
    case MapType::FourBarg:
      return Find(CardSet::FourStones, id);
    case MapType::UNO:
      return Find(CardSet::Uno, id);
    default:
      if (!IsWithoutCards(mapType)) throw Error("mapType is no game of its own");
      // One shared blank entry, reset at each such call. The result isn't null, and what a caller
      // writes into it doesn't last.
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
      // Values up to `HokmThree` in the order of `MapType` give an empty result. Later ones throw,
      // unless they are without cards.
      if (!IsWithoutCards(mapType) && mapType > MapType::HokmThree) throw Error("mapType is no game of its own");
      return {};
  }
}

CardInfo* UnoCardUtil::GetSelectedUnoCard() { return Selected(CardSet::Uno); }
CardInfo* UnoCardUtil::GetSelectedFourStoneCard() { return Selected(CardSet::FourStones); }

void UnoCardUtil::InitUnoFrontCard(int id, bool isBought) {
  All().newUnoCardList.push_back(Stock().MissingUno(id, isBought));
}
void UnoCardUtil::InitFourStoneFrontCard(int id, bool isBought) {
  All().newFourStonesCardList.push_back(Stock().MissingFaces(id, isBought));
}
void UnoCardUtil::InitShelemFrontCard(int id, bool isBought) {
  All().newShelemCardList.push_back(Stock().MissingFaces(id, isBought));
}

Picture CardPicture(CardSet set, int id) {
  const CardInfo* card = Find(set, id);
  const Picture own = card ? card->Preview() : Picture();
  // `own` is empty both for an unknown id and for a card without a preview.
  return own ? own : Stock().missingCard;
}

Pack::Cup HonorCupUtil::GetHonorCupById(int id) {
  // The cup is returned as a copy, so changes to it don't reach the catalogue.
  if (const Pack::Cup* cup = FindBy(All().cupData, &Pack::Cup::id, id)) return *cup;
  return {.id = id, .sprite = Stock().missingCupIcon};
}

}  // namespace veloria
