/*
 * Decides which cards the list shows, where it opens and what the start button says. ShowMaps
 * activates the cards of one game and sets the list's slot; when the list opens, ChoosePlace picks
 * a start position for a slot that has none yet. Positions are kept in
 * SnapScrollManager::lastActiveIndexes and count only active cards. A derived class has to call
 * FollowList, so that ShowStart runs whenever another card reaches the middle.
 */
#include "rooms/lobby/MapList.h"

#include "ads/SpecialOfferAds.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/ui/Translation.h"
#include "games/table/OfflineGames.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "rooms/lobby/IntentGameMode.h"
#include "rooms/lobby/MapCard.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"
#include "ui/lists/scrolling/SnapScrollManager.h"

namespace veloria {

void MapList::Describe(Type& type) {
  VELORIA_FIELDS(MapList, snapScrollHelper, missing, missingText);
  VELORIA_OPTIONAL_FIELDS(MapList, guide);
  VELORIA_OPERATIONS(MapList, StartPresentMap);
}

void MapList::Awake() {
  Economy::gamesCounted.Add(*this, [this] {
    for (MapCard* card : Cards()) card->ShowAchievement();
  });
  VipManager::changed.Add(*this, [this] { ShowState(); });
  snapScrollHelper->opening.Add(*this, [this] { ChoosePlace(); });
}

void MapList::FollowList() {
  snapScrollHelper->closestSnapPositionChanged.Add(*this, [this](int) { ShowStart(); });
  snapScrollHelper->onChildrenInitialized.Add(*this, [this](const auto&) { ShowStart(); });
  ShowStart();
}

std::vector<MapCard*> MapList::Cards() const {
  std::vector<MapCard*> cards;
  for (const auto& child : snapScrollHelper->scrollRect->content->Children()) {
    if (MapCard* const card = child->Find<MapCard>()) cards.push_back(card);
  }
  return cards;
}

std::vector<MapCard*> MapList::Listed() const {
  std::vector<MapCard*> cards = Cards();
  std::erase_if(cards, [](const MapCard* card) { return !card->GetObject().IsActive(); });
  return cards;
}

void MapList::ShowMaps(MapType mapType, int slot) {
  for (MapCard* card : Cards()) card->GetObject().SetActive(card->Map().mapType == mapType);
  SnapScrollHelper& list = *snapScrollHelper;
  // The slot must be set before the list reopens, because ChoosePlace reads it.
  list.index = slot;
  if (list.IsShown()) list.Reopen();
}

bool MapList::Suits(const MapCard& card) const { return card.CanPlay(); }

void MapList::ChoosePlace() {
  const int slot = snapScrollHelper->index;
  // The slot is marked even if no map suits, so a place is chosen at most once for each slot.
  if (!placed_.insert(slot).second) return;
  const std::vector<MapCard*> cards = Listed();
  // Which part of what the player has goes into one game. Up to a tenth is little.
  const auto part = [](const MapCard& card) {
    constexpr float little = 0.1f;
    // A balance of 0 counts as 1 to avoid a division by zero.
    return std::max(static_cast<float>(card.Price()) / static_cast<float>(std::max(card.Balance(), 1)), little);
  };
  auto best = cards.end();
  for (auto card = cards.begin(); card != cards.end(); ++card) {
    // On a tie the later card wins. With 1000 coins and fees of 50, 100 and 300, the parts are
    // 0.1, 0.1 and 0.3, so the second card is chosen. With 100 coins and fees of 20 and 50, it is
    // the first.
    if (Suits(**card) && (best == cards.end() || part(**card) <= part(**best))) best = card;
  }
  if (best != cards.end()) {
    SnapScrollManager::instance->lastActiveIndexes[slot] = static_cast<int>(best - cards.begin());
  }
}

void MapList::GotoMap(int mapIndex) {
  const std::vector<MapCard*> cards = Listed();
  const auto found = std::ranges::find_if(cards, [&](const MapCard* card) { return card->Map().index == mapIndex; });
  if (found == cards.end()) return;
  SnapScrollHelper& list = *snapScrollHelper;
  SnapScrollManager::instance->lastActiveIndexes[list.index] = static_cast<int>(found - cards.begin());
  // Without this, ChoosePlace could replace the requested position when the list opens for the
  // first time with this slot.
  placed_.insert(list.index);
  if (list.IsShown()) list.Reopen();
}

void MapList::ShowState() {
  for (MapCard* card : Cards()) card->ShowState();
  ShowStart();
}

Object* MapList::Present() const {
  const std::vector<Ref<Object>>& children = snapScrollHelper->children;
  // A negative index becomes a huge number here, so the one comparison below rejects it as well.
  const auto index = static_cast<std::size_t>(snapScrollHelper->ActiveIndex());
  return index < children.size() ? children[index].Get() : nullptr;
}

void MapList::ShowStart() {
  const Object* const present = Present();
  Words reason;
  if (const MapCard* const card = present ? present->Find<MapCard>() : nullptr) {
    reason = card->Missing();
    // A game is prepared only while the list is visible, not when a hidden list updates its cards.
    if (IsShown()) OfflineGames::Prepare(card->Map());
  } else if (present && present->Find<SpecialOfferAds>()) {
    reason = {.fa = "یک بازی انتخاب کنید", .en = "Choose a game"};
  } else if (present && !present->Find<IntentGameMode>()) {
    reason = {.fa = "به‌زودی", .en = "Coming soon"};
  }
  // The English text alone decides whether there is a reason, so each reason needs one. An empty
  // list or an advert for another game leaves it empty.
  missing->SetActive(!reason.en.empty());
  missingText->Set(reason);
  if (guide) guide->SetActive(reason.en.empty());
}

void MapList::StartPresentMap() {
  Object* const present = Present();
  if (!present) return;
  if (MapCard* const card = present->Find<MapCard>()) {
    card->CheckUserEnter();
  } else if (IntentGameMode* const game = present->Find<IntentGameMode>()) {
    game->OnClickGoToIntent();
  }
}

}  // namespace veloria
