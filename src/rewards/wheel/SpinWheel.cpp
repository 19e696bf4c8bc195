#include "rewards/wheel/SpinWheel.h"

#include "engine/World.h"
#include "services/backend/VelorServices.h"

namespace veloria {

namespace {

// Whether tickets may be among the wheel's prizes. They may not if the game was built for an app store of the players'
// home country.
bool AreTicketsAllowed() { return !VelorServices::Setting().IsHomeMarket(); }

}  // namespace

bool SpinWheel::SpinInit(std::vector<SpinGifInfo> table, bool hasSpin) {
  gifts.clear();
  GiftIndex = -1;
  std::erase_if(table, [&](const SpinGifInfo& gift) {
    return (gift.giftType == GiftType::Spin && !hasSpin) || (gift.giftType == GiftType::Ticket && !AreTicketsAllowed());
  });
  const auto canWin = [](const SpinGifInfo& gift) { return gift.chance >= 0; };
  const auto isNew = [&](const SpinGifInfo& gift) { return canWin(gift) && !SpinUtil::IsOwned(gift); };
  if (std::ranges::any_of(table, isNew)) std::erase_if(table, SpinUtil::IsOwned);
  if (std::ranges::none_of(table, canWin)) return false;
  std::vector<SpinGifInfo> pool;
  while (gifts.size() < slots) {
    if (pool.empty()) pool = table;
    const auto picked = pool.begin() + World::Get().random.Range(0, static_cast<int>(pool.size()));
    gifts.push_back(*picked);
    pool.erase(picked);
  }
  // If there are more prizes than slots on the wheel, it may happen that only prizes with a chance of 0 were chosen.
  // Then the last slot gets a prize that can be won.
  if (std::ranges::none_of(gifts, canWin)) gifts.back() = *std::ranges::find_if(table, canWin);
  Draw();
  return true;
}

void SpinWheel::Draw() {
  constexpr int highest = 100;
  for (GiftIndex = 0;; GiftIndex = (GiftIndex + 1) % slots) {
    if (Prize().chance >= World::Get().random.Range(0, highest + 1)) return;
  }
}

void SpinWheel::BringToTop(const SpinGifInfo& gift) {
  auto place = std::ranges::find(gifts, gift);
  if (place == gifts.end()) {
    constexpr int never = -1;
    place = gifts.begin() + (GiftIndex + 1) % slots;
    *place = {gift.giftType, gift.giftAmount, never};
  }
  GiftIndex = (GiftIndex + static_cast<int>(gifts.end() - place)) % slots;
  std::ranges::rotate(gifts, place);
}

}  // namespace veloria
