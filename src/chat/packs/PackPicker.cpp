/*
 * Builds the picker's list out of headings, packs and notes, and fills the cells that show them.
 * RefreshData asks the manager of stickers or phrases for its packs and sorts them into sections;
 * TemplateFor chooses the look of each row, and PackRowCell passes taps on to the same manager. A
 * tap on an item goes up through PackItems to the chat that contains the picker. While the picker
 * is enabled, the manager's `changed` event rebuilds the list.
 */
#include "chat/packs/PackPicker.h"

#include "base/Numbers.h"
#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/Parts.h"
#include "chat/packs/PreDefineChatManager.h"
#include "chat/packs/StickerHelper.h"
#include "engine/Describe.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(PackItemCell)
VELORIA_COMPONENT(PackItems)
VELORIA_COMPONENT(PackRowCell)
VELORIA_COMPONENT(PackPicker)

using chat::Show;
using chat::Write;

// --- A phrase or sticker ---

void PackItemCell::Describe(Type& type) {
  VELORIA_FIELDS(PackItemCell, sprite, phrase, offeredLook, words);
  VELORIA_OPERATIONS(PackItemCell, Choose);
}

void PackItemCell::SetData(const ChatPackItem& item, bool isBought) {
  item_ = item;
  isBought_ = isBought;
  const bool isSticker = static_cast<bool>(item.sprite);
  sprite->picture = item.sprite;
  Show(sprite, isSticker);
  Show(phrase, !isSticker);
  Show(offeredLook, !isBought);
  words->Set(item.words);
}

void PackItemCell::Choose() {
  // Items of packs that aren't bought can be seen but not sent.
  if (isBought_) GetObject().FindAbove<PackItems>()->Send(item_);
}

void PackItems::SetData(const ChatPack& pack) {
  // Has to be set before the items are loaded, since Show passes it on to each cell.
  isBought_ = pack.isBought;
  LoadData(pack.items);
}

void PackItems::Send(const ChatPackItem& item) {
  const Chat* chat = GetObject().FindAbove<Chat>();
  // Outside a chat there is nowhere to send the item, so its use isn't counted either.
  if (!chat) return;
  if (item.sprite) {
    chat->input->SendSticker(item.packId, item.id);
    StickerHelper::instance->AddToFavorite(item);
  } else {
    chat->input->SendPreDefineChat(Present(item.words));
    PreDefineChatManager::instance->AddToFavorite(item);
  }
}

// --- A row ---

void PackRowCell::Describe(Type& type) {
  // The fields are optional because headings, notes and packs share this class, but not all their
  // parts.
  VELORIA_OPTIONAL_FIELDS(PackRowCell, title, items, count, buyButton, priceText, coinSign, ticketSign, downloadButton,
                          downloadBar, verifyImage);
  VELORIA_OPERATIONS(PackRowCell, Buy, Download);
}

void PackRowCell::SetData(const PackRow& row) {
  // Keeps a copy, since Buy, Download and Update need the pack after this call.
  pack_ = row.pack;
  if (title) title->Set(row.title);
  if (row.kind != PackRow::Pack) return;
  if (items) items->SetData(pack_);
  const bool isSticker = GetObject().FindAbove<PackPicker>()->hasStickers;
  const std::string number = std::to_string(pack_.items.size());
  if (count) {
    count->Set(
        {.fa = number + (isSticker ? " استیکر" : " پیام"), .en = number + (isSticker ? " stickers" : " phrases")});
  }
  Show(count, !pack_.isMissing);
  const std::string price = FormatInteger(pack_.price);
  const bool isFree = pack_.payment == PackPayment::Free;
  if (priceText) priceText->Set({.fa = isFree ? "رایگان" : price, .en = isFree ? "Free" : price});
  Show(coinSign, pack_.payment == PackPayment::Coin);
  Show(ticketSign, pack_.payment == PackPayment::Ticket);
  Show(buyButton, !pack_.isMissing);
  chat::ShowBadge(verifyImage, pack_.verificationType);
  // Downloads the content of a pack as soon as the player sees the pack.
  if (pack_.isMissing) GetObject().FindAbove<PackPicker>()->Packs().Fetch(pack_.id, false);
  // Sets the download button and bar at once, so that a reused cell doesn't go on showing the
  // state of its previous pack.
  Update();
}

void PackRowCell::Update() {
  if (!downloadBar) return;
  std::optional<float> progress;
  // There is progress only for the pack that is being downloaded right now. A missing pack without
  // progress shows the download button instead of the bar.
  if (pack_.isMissing) progress = GetObject().FindAbove<PackPicker>()->Packs().ProgressOf(pack_.id);
  Show(downloadButton, pack_.isMissing && !progress);
  Show(downloadBar, progress.has_value());
  if (progress) downloadBar->Set(*progress);
}

void PackRowCell::Buy() { GetObject().FindAbove<PackPicker>()->Packs().Buy(pack_); }
void PackRowCell::Download() { GetObject().FindAbove<PackPicker>()->Packs().Fetch(pack_.id, true); }

// --- The picker ---

void PackPicker::Describe(Type& type) {
  ListController::Describe(type);
  VELORIA_FIELDS(PackPicker, hasStickers, header, owned, selling, nothing);
}

ChatPacks& PackPicker::Packs() const {
  if (hasStickers) return *StickerHelper::instance;
  return *PreDefineChatManager::instance;
}

void PackPicker::AddSection(std::vector<PackRow>& rows, const Words& title, std::vector<ChatPack> packs) const {
  rows.push_back({.title = title});
  if (packs.empty()) rows.push_back({PackRow::Nothing, {.fa = "چیزی نیست", .en = "Nothing here"}, {}});
  // The name is copied before the pack is moved, because a braced list is evaluated from left to
  // right.
  for (ChatPack& pack : packs) rows.push_back({PackRow::Pack, pack.name, std::move(pack)});
}

void PackPicker::RefreshData() {
  std::vector<ChatPack> packs = Packs().Packs();
  // A rare pack that the player doesn't own isn't listed at all.
  std::erase_if(packs, [](const ChatPack& pack) { return !pack.isBought && !pack.isForSale; });
  // Puts bought packs first and keeps the manager's order within both groups. `selling` is the
  // range of the others; it is copied before the erasure, which makes its iterators invalid.
  const auto selling = std::ranges::stable_partition(packs, &ChatPack::isBought);
  const std::vector<ChatPack> offered(selling.begin(), selling.end());
  packs.erase(selling.begin(), selling.end());
  std::vector<PackRow> rows;
  // Without favourites the whole section is left out, whereas the two sections below show a note
  // when they are empty.
  if (ChatPack favorites = Packs().GetFavoritePack(); !favorites.items.empty()) {
    AddSection(rows,
               {.fa = hasStickers ? "استیکرهای پراستفاده" : "پیام‌های پراستفاده",
                .en = hasStickers ? "Favourite stickers" : "Favourite phrases"},
               {std::move(favorites)});
  }
  AddSection(
      rows,
      {.fa = hasStickers ? "استیکرهای خریداری‌شده" : "بسته‌های خریداری‌شده",
       .en = hasStickers ? "Bought stickers" : "Bought phrases"},
      packs);
  AddSection(rows,
             {.fa = hasStickers ? "استیکرهای فروشی" : "بسته‌های فروشی",
              .en = hasStickers ? "Stickers for sale" : "Phrases for sale"},
             offered);
  // Only the first filling starts at the top. Later ones keep the place, so that a finished
  // download doesn't make the list jump.
  LoadData(std::move(rows), GetData().empty() ? Reload::FromStart : Reload::InPlace);
}

void PackPicker::OnEnable() {
  listener_ = Packs().changed.Add(*this, [this](int packId) {
    RefreshData();
    // An id of -1 asks only for a new drawing, so the list stays where it is.
    if (packId >= 0) GoToPack(packId);
  });
  RefreshData();
  List().Reload();
}

// Packs() must give the same manager as in OnEnable, so `hasStickers` mustn't change while the
// picker is enabled.
void PackPicker::OnDisable() { Packs().changed.Remove(listener_); }

const Ref<PackRowCell>& PackPicker::TemplateFor(const PackRow& row) const {
  if (row.kind == PackRow::Header) return header;
  if (row.kind == PackRow::Nothing) return nothing;
  // The favourites pack is marked as bought and so gets the look of an owned pack.
  return row.pack.isBought ? owned : selling;
}

}  // namespace veloria
