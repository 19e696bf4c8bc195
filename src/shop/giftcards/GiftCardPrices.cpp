#include "shop/giftcards/GiftCardPrices.h"

#include <algorithm>
#include <cstdint>
#include <limits>

namespace veloria {

namespace {

int ToPrice(std::int64_t price) {
  return static_cast<int>(std::clamp<std::int64_t>(price, 0, std::numeric_limits<int>::max()));
}

}  // namespace

GiftCardPrices::Fee GiftCardPrices::Of(const std::vector<Rate>& all, int amount, int standIn) {
  std::vector<Rate> packs = all;
  std::erase_if(packs, [](const Rate& pack) { return pack.size < 1 || pack.price < 1; });
  if (packs.empty()) return {ToPrice(std::int64_t{standIn} * amount), 0};
  // A gift of this size costs as much per coin (or ticket, or day) as the largest pack in the shop that isn't larger
  // than the gift.
  Rate rate = *std::ranges::max_element(packs, {}, &Rate::size);
  for (std::size_t i = 1; i < packs.size(); ++i) {
    if (packs[i - 1].size > amount || amount >= packs[i].size) continue;
    rate = packs[i - 1];
    break;
  }
  const Rate& first = packs.front();
  if (amount < first.size) rate = first;
  // The price per coin (or ticket, or day) in this pack, in percent of that in the first pack. It is calculated in
  // whole numbers to avoid rounding errors.
  const std::int64_t share = std::int64_t{100} * rate.price * first.size / (std::int64_t{rate.size} * first.price);
  return {ToPrice(std::int64_t{rate.price} * amount / rate.size), static_cast<int>(100 - share)};
}

}  // namespace veloria
