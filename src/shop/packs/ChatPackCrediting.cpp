/*
 * Registers with `Checkout`, at program start, how to look up and hand over two kinds of chat
 * packs. Both kinds share one lookup, which works on whichever `ChatPacks` object it gets. The
 * giving functions first save the purchase in the helper that owns the packs, then report it to
 * analytics.
 */
#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Numbers.h"
#include "chat/packs/PreDefineChatManager.h"
#include "chat/packs/StickerHelper.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/packs/AssetBundleManager.h"
#include "shop/checkout/Checkout.h"

// This file tells the class `Checkout`, which handles all purchases, the prices of sticker packs and chat phrases, and
// how the player gets them. Rare packs aren't sold in the chat.

namespace veloria {

namespace {

using Currency = GameAnalyticsCurrencyType;

// Returns nothing for an unknown id or a pack that the player already owns, so neither can be
// bought. A pack with id 12 that costs 300 tickets gives 0 coins, 300 tickets and a sink such as
// "StickerPack_12".
std::optional<Sale> FindChatPack(const ChatPacks& all, const std::string& id, const char* sink) {
  const std::vector<ChatPack> packs = all.Packs();
  const ChatPack* pack = FindBy(packs, &ChatPack::id, IntegerOrNone(id));
  if (!pack || pack->isBought) return std::nullopt;
  const bool isInTickets = pack->payment == PackPayment::Ticket;
  return Sale{.title = pack->name,
              .picture = pack->items.empty() ? Picture() : pack->items.front().sprite,
              .coins = isInTickets ? 0 : pack->price,
              .tickets = isInTickets ? pack->price : 0,
              .sink = sink + id};
}

void ReportChatPack(const char* kind, const std::string& item) {
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, Currency::Cosmetic, 1, kind, item);
}

void GiveStickers(const std::string& id) {
  // The order must match the values of `stickerType`, which is used as the index below. Pack 7
  // with type 2 is reported as "epic_7".
  constexpr const char* rarities[] = {"normal", "rare", "epic", "legendary", "special"};
  const int number = ParseNumber<int>(id);
  StickerHelper::instance->SaveBoughtItem(number);
  const auto& packs = Catalogues::Get().stickerPacks;
  const auto* pack = FindBy(packs, &AssetBundlePack::StickerPack::id, number);
  if (pack) ReportChatPack("Sticker", std::string(rarities[static_cast<std::size_t>(pack->stickerType)]) + "_" + id);
}

void GiveChatPhrases(const std::string& id) {
  PreDefineChatManager::instance->SaveBoughtItem(ParseNumber<int>(id));
  ReportChatPack("ChatPack", "ChatPack_" + id);
}

// The helpers' instances are dereferenced inside the functions, so they needn't exist yet when
// this runs.
VELORIA_AT_START {
  Checkout::Register(
      ItemType::Sticker,
      {.find = [](const std::string& id) { return FindChatPack(*StickerHelper::instance, id, "StickerPack_"); },
       .give = GiveStickers,
       .name = "Sticker"});
  Checkout::Register(
      ItemType::ChatPack,
      {.find = [](const std::string& id) { return FindChatPack(*PreDefineChatManager::instance, id, "ChatPack_"); },
       .give = GiveChatPhrases,
       .name = "ChatPack"});
}

}  // namespace

}  // namespace veloria
