/*
 * Builds the packs of ready-made phrases from two records of the game's configuration: one lists
 * the packs with their prices, the other holds the phrases under each pack's id. Init runs as a
 * start step and keeps the result in `packs_`; Packs() hands out copies of it that are marked with
 * what the player owns.
 */
#include "chat/packs/PreDefineChatManager.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "base/Words.h"
#include "engine/launch/StartSteps.h"
#include "services/settings/Configuration.h"

namespace veloria {

VELORIA_COMPONENT(PreDefineChatManager)

namespace {

VELORIA_AT_START {
  StartSteps::Register("PreDefineChatManager.Init", [] { PreDefineChatManager::instance->Init(); });
}

const Challenge* Record(const char* name) {
  const Challenge* record = Challenge::Find(Configuration::GameData(), name);
  if (!record) log::Error(std::string(name) + " Key Not Found In Events");
  return record;
}

std::vector<ChatPackItem> Phrases(const Challenge* record, int packId) {
  const Challenge::Step* step = record ? record->FindStep(std::to_string(packId)) : nullptr;
  std::vector<ChatPackItem> phrases;
  if (!step || !step->win_conditions) return phrases;
  for (std::size_t i = 0; i < step->win_conditions->size(); ++i) {
    const Challenge::Item& item = (*step->win_conditions)[i];
    // Empty entries are skipped but still counted, so an item's id is its position in the
    // configuration. With entries 0, 1 and 2 of which 1 is empty, the ids are 0 and 2. Saved
    // favourites refer to these ids.
    if (item.item.empty()) continue;
    phrases.push_back(
        {.packId = packId, .id = static_cast<int>(i), .words = Words::Split(item.item_count.value_or(""))});
  }
  return phrases;
}

}  // namespace

PreDefineChatManager::PreDefineChatManager()
    : ChatPacks({"CPB", "favorite_chats", "ChatPack_", {.fa = "شما برای خرید", .en = "this"}}) {}

void PreDefineChatManager::Init() {
  packs_.clear();
  const Challenge* categories = Record("chat_message_categories");
  const Challenge* phrases = Record("chat_message_data");
  if (!categories) return;
  for (const Challenge::Step& step : categories->steps) {
    log::Guard("GetPreDefineChatPacksData Err", [&] {
      ChatPack pack{.id = 0, .price = Json(step.price).As<int>()};
      pack.name = Words::Split(step.name);
      pack.id = step.Number("item_id");
      pack.payment = static_cast<PackPayment>(step.Number("type", -1));
      pack.items = Phrases(phrases, pack.id);
      // Comes last, so that a step that throws on the way adds no half-filled pack.
      packs_.push_back(std::move(pack));
    });
  }
  // Groups the packs by payment in the order of PackPayment, with the highest price first in each
  // group.
  std::ranges::stable_sort(packs_, {}, [](const ChatPack& pack) { return std::tuple(pack.payment, -pack.price); });
}

std::vector<ChatPack> PreDefineChatManager::Packs() const {
  std::vector<ChatPack> packs = packs_;
  // Ownership is read anew on each call, so a purchase shows without another Init.
  for (ChatPack& pack : packs) pack.isBought = IsBought(pack.id);
  return packs;
}

}  // namespace veloria
