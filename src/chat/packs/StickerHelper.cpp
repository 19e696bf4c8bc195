/*
 * Keeps the catalogue of sticker packs, which merges those built into the game with those already
 * listed in Catalogues, and shows it to the picker as chat packs. Packs whose content is still a
 * URL go through a queue that a single routine works off; Install then puts the loaded pack into
 * the catalogue and raises `changed`. Animated stickers share one list of flipbooks, which Animate
 * moves forward. `queue_`, `asked_` and `failed_` tell which packs are on their way, which the
 * player asked for, and which have to wait before another attempt.
 */
#include "chat/packs/StickerHelper.h"

#include <iterator>

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Log.h"
#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Assets.h"
#include "player/economy/VerificationManager.h"
#include "services/backend/Social.h"
#include "services/packs/AssetBundleManager.h"
#include "services/packs/AssetBundleStorageHelper.h"
#include "services/settings/Configuration.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(StickerHelper)

namespace {

using Content = AssetBundlePack::StickerContentType;
using Rarity = AssetBundlePack::StickerType;

VELORIA_AT_START {
  StartSteps::Register("StickerHelper.Init", [] { StickerHelper::instance->Init(); });
}

std::vector<AssetBundlePack::StickerPack> BuiltInPacks() {
  std::vector<AssetBundlePack::StickerPack> packs;
  for (const Json& entry : ReadAsset("stickers.json").Entries()) {
    AssetBundlePack::StickerPack pack{.id = entry["id"].As<int>(),
                                      .name = {.fa = entry.GetChecked("fa", ""), .en = entry.GetChecked("en", "")},
                                      .price = entry.GetChecked("price", 0),
                                      .isFree = entry.GetChecked("price", 0) == 0,
                                      .bought = entry.GetChecked("bought", false),
                                      .ticketFee = entry.GetChecked("tickets", false),
                                      .contentType = Content::Bundle};
    for (int i = 1; i <= entry["count"].As<int>(); ++i) {
      // Numbers below 10 get a leading zero: picture 3 ends in "-03", picture 12 in "-12".
      const std::string name = "stickers/" + entry["pictures"].As<std::string>() + (i < 10 ? "-0" : "-");
      pack.stickerItems.push_back({.id = i, .packId = pack.id, .sprite = Picture::Named(name + std::to_string(i))});
    }
    packs.push_back(std::move(pack));
  }
  return packs;
}

}  // namespace

StickerHelper::StickerHelper()
    : ChatPacks({"SPB",
                 "favorite_stickers",
                 "StickerPack_",
                 {.fa = "شما برای خرید این بسته استیکر", .en = "this sticker pack"}}) {}

void StickerHelper::Awake() {
  // Init therefore runs again whenever the catalogue is extended, and has to cope with packs that
  // it has already treated.
  AssetBundleManager::extended.Add(*this, [this] { Init(); });
}

void StickerHelper::Init() {
  std::vector<Pack>& all = Catalogues::Get().stickerPacks;
  // Starts from the built-in packs, so they are there even if the catalogue is empty. A catalogue
  // entry with the same id replaces the built-in one.
  std::vector<Pack> packs = BuiltInPacks();
  for (Pack pack : all) {
    // Sticker packs that were free in the version built into the game stay free, even if a newer version of the pack
    // has a price.
    if (const Pack* const known = FindBy(packs, &Pack::id, pack.id)) pack.bought |= known->bought;
    ReplaceOrAdd(packs, pack, &Pack::id);
  }
  all = std::move(packs);
  const bool needsBadges = Configuration::Setting("sticker_verification", 0) == 1;
  for (Pack& pack : all) {
    SetMoving(pack);
    // Adds the purchases noted in the player's record to those marked in the pack itself.
    pack.bought |= IsBought(pack.id);
    if (!needsBadges) pack.verificationType = VerificationType::None;
  }
  changed.Invoke(-1);
}

// The pointer leads into the catalogue, which Init replaces. It mustn't be kept across a wait in a
// routine; search again instead.
StickerHelper::Pack* StickerHelper::Find(int packId) {
  return FindBy(Catalogues::Get().stickerPacks, &Pack::id, packId);
}

std::vector<ChatPack> StickerHelper::Packs() const {
  // Makes all sticker packs free for players with a badge.
  const bool isVerified = VerificationManager::GetVerificationType() != VerificationType::None;
  std::vector<Pack> all = Catalogues::Get().stickerPacks;
  std::ranges::stable_sort(all, {}, [](const Pack& pack) {
    // Orders by content type, then by badge and price, both from high to low. The minus signs turn
    // the order round.
    return std::tuple(pack.contentType, -static_cast<int>(pack.verificationType), -pack.price);
  });
  std::vector<ChatPack> packs;
  for (const Pack& pack : all) {
    // A free pack still has to be taken by the player: this changes its price and payment, but not
    // `isBought`.
    const bool isFree = isVerified || pack.isFree || pack.price <= 0;
    ChatPack shown{.id = pack.id,
                   .name = pack.name,
                   .price = isFree ? 0 : pack.price,
                   .payment = isFree           ? PackPayment::Free
                              : pack.ticketFee ? PackPayment::Ticket
                                               : PackPayment::Coin,
                   .verificationType = pack.verificationType,
                   .isBought = pack.bought,
                   .isForSale = isVerified || pack.stickerType == Rarity::normal,
                   .isMissing = pack.contentType == Content::URL};
    for (const auto& item : pack.stickerItems) {
      // Items without a picture are left out, so a pack that isn't downloaded may show fewer items
      // or none.
      if (item.sprite) shown.items.push_back({.packId = pack.id, .id = item.id, .sprite = item.sprite});
    }
    packs.push_back(std::move(shown));
  }
  return packs;
}

Picture StickerHelper::GetSticker(int packId, int itemId) {
  if (const Pack* pack = Find(packId)) {
    const auto* item = FindBy(pack->stickerItems, &AssetBundlePack::StickerItem::id, itemId);
    if (item && item->sprite) return item->sprite;
    Fetch(packId, false);
  }
  return AssetBundleManager::instance->missingStickerIcon;
}

std::string StickerHelper::EmojiOf(int packId, int itemId) {
  const Pack* pack = Find(packId);
  const auto* item = pack ? FindBy(pack->stickerItems, &AssetBundlePack::StickerItem::id, itemId) : nullptr;
  // Unlike GetSticker, this starts no download. An unknown pack or item gives an empty text.
  return item ? item->emoji : "";
}

std::optional<ChatPackItem> StickerHelper::FindItem(int packId, int itemId) {
  if (!Find(packId)) return {};
  // Doesn't check whether the item exists. A favourite from a pack that isn't downloaded yet thus
  // keeps its place, with the icon from GetSticker.
  return ChatPackItem{.packId = packId, .id = itemId, .sprite = GetSticker(packId, itemId)};
}

// Marks a sticker pack as bought. Tells the server about rare packs, since it chooses its next offers to the player by
// them.
void StickerHelper::OnBought(int packId) {
  Pack* pack = Find(packId);
  if (!pack) return;
  pack->bought = true;
  const auto ignore = [](const Post::Respond&) {};
  constexpr const char* groups[] = {"sticker_normal", "sticker_rare", "sticker_epic", "sticker_legendary",
                                    "sticker_special"};
  const int rarity =
      VerificationManager::GetVerificationType() == VerificationType::None ? static_cast<int>(pack->stickerType) : 0;
  // Moves the player up to the group of the new pack: a rarity of 2 leaves groups 0 and 1 and
  // joins "sticker_epic". Normal packs, and all packs of players with a badge, count as 0 and send
  // nothing.
  for (int i = 0; i < rarity; ++i) Social::ActionUserAudience("delete", groups[i], ignore);
  if (rarity > 0) Social::ActionUserAudience("add", groups[rarity], ignore);
}

// --- Moving ---

void StickerHelper::SetMoving(Pack& pack) {
  for (auto& item : pack.stickerItems) {
    // Skipping items that have a picture keeps repeated runs of Init from adding a second flipbook
    // for the same sticker.
    if (item.sprite || item.payload.empty()) continue;
    log::Guard("Sticker", [&] { item.sprite = moving_.emplace_back(item.payload).Shown(); });
  }
}

void StickerHelper::Animate() {
  const std::vector<Ref<Chat>>& chats = ChatManager::instance->chats;
  // The mark for a preview is used up by each call, so a preview has to set it again for as long
  // as it is seen. Nothing moves while no chat is shown either.
  const bool isSeen = std::exchange(arePreviewed, false) ||
                      std::ranges::any_of(chats, [](const Ref<Chat>& chat) { return chat && chat->IsShown(); });
  if (!isSeen) return;
  for (Flipbook& sticker : moving_) sticker.Step(Time::UnscaledDeltaTime());
}

// --- Fetching ---

void StickerHelper::Fetch(int packId, bool isAsked) {
  const Pack* pack = Find(packId);
  if (!pack || pack->contentType != Content::URL || pack->baseUrl.empty()) return;
  // A tap clears an earlier failure, so it doesn't have to wait for RetryLater. The pack is noted
  // as asked for even if it is already in the queue, so that the player still hears how the
  // download ends.
  if (isAsked) {
    asked_.insert(packId);
    failed_.erase(packId);
  }
  if (failed_.contains(packId) || IsOnItsWay(packId)) return;
  queue_.push_back(packId);
  // A running FetchAll reaches the new entry by itself. A second routine would work on the same
  // queue at the same time.
  if (!isFetching_) StartRoutine(FetchAll());
}

// Whether a sticker pack is being downloaded or waits for its download.
bool StickerHelper::IsOnItsWay(int packId) const {
  const Pack* pack = Find(packId);
  return pack && pack->contentType == Content::URL && std::ranges::find(queue_, packId) != queue_.end();
}

std::optional<float> StickerHelper::ProgressOf(int packId) const {
  // The front of the queue is the pack in work; packs behind it have no progress yet.
  if (queue_.empty() || queue_.front() != packId) return {};
  return progress_;
}

// Downloads the sticker packs in the queue, one after the other.
Routine StickerHelper::FetchAll() {
  isFetching_ = true;
  // A pack leaves the queue only after its turn, since ProgressOf and IsOnItsWay look for it there
  // during the download.
  for (; !queue_.empty(); queue_.pop_front()) {
    const int id = queue_.front();
    const Pack* pack = Find(id);
    if (!pack || pack->contentType != Content::URL) continue;
    progress_ = 0;
    const auto install = [this](const Pack& loaded) { Install(loaded); };
    const auto onProgress = [this](float progress) { progress_ = progress; };
    // A pack that is already stored on the device is only loaded, which reports no progress, so it
    // stays at 0.
    if (AssetBundleStorageHelper::IsStickerPackDownloaded(id)) {
      co_await AssetBundleStorageHelper::LoadStickerBundle(id, install, {});
    } else {
      co_await AssetBundleStorageHelper::DownloadStickerBundle(pack->baseUrl, id, onProgress, install, {});
    }
    // Searches again, because the catalogue may have been replaced during the wait. Success shows
    // in the content type, which is no longer URL once Install has put the loaded pack in.
    const Pack* const now = Find(id);
    const bool isHere = now && now->contentType != Content::URL;
    if (!isHere) {
      failed_.insert(id);
      StartRoutine(RetryLater(id));
    }
    TellEnd(id, isHere);
  }
  isFetching_ = false;
}

// Waits some seconds after the download of a sticker pack has failed, and then allows another attempt.
Routine StickerHelper::RetryLater(int packId) {
  co_await Seconds(10);
  // Does nothing if a tap or an installation has cleared the failure meanwhile. Otherwise the
  // lists are drawn again, and a row that shows the missing pack calls Fetch, which starts the
  // next attempt.
  if (failed_.erase(packId) > 0) changed.Invoke(-1);
}

StickerHelper::Pack StickerHelper::Install(Pack pack) {
  failed_.erase(pack.id);
  Pack* known = Find(pack.id);
  if (!known) return pack;
  // Applies the same rule as Init, since the loaded pack replaces the entry that Init had
  // adjusted.
  if (Configuration::Setting("sticker_verification", 0) != 1) pack.verificationType = VerificationType::None;
  for (auto& item : pack.stickerItems) item.packId = pack.id;
  // Has to come before the pack is copied into the catalogue, or the stored items would lack their
  // moving pictures.
  SetMoving(pack);
  *known = pack;
  // A pack that the player asked for is named, so that the picker scrolls to it. Others only cause
  // a new drawing. This works because TellEnd clears `asked_` later.
  changed.Invoke(asked_.contains(pack.id) ? pack.id : -1);
  return pack;
}

void StickerHelper::TellEnd(int packId, bool isHere) {
  // Downloads that started by themselves end without a message. Erasing the id also makes sure
  // that one request is answered once.
  if (asked_.erase(packId) == 0) return;
  const Pack* pack = Find(packId);
  if (isHere && pack) {
    Tell({.fa = "دانلود استیکر \"" + pack->name.fa + "\" با موفقیت انجام شد",
          .en = "Sticker \"" + pack->name.en + "\" downloaded"});
  } else {
    Tell({.fa = "دانلود استیکر با خطا مواجه شد، دوباره تلاش کنید", .en = "Sticker download failed, please try again"});
  }
}

}  // namespace veloria
