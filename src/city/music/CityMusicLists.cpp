/*
 * Fills the two lists of the music shop, one of song categories and one of songs, and passes taps
 * on their rows to CityMusicShop or CityMusic. The controllers filter or sort copies of the data
 * and hand them to the pooled list, whose rows take them in through SetData. A row keeps just the
 * id of what it shows; its buttons send that id on, and the song is looked up again when it is
 * needed. The play and stop buttons depend on two things that change on their own, the cover's
 * arrival and the current preview, so ShowKeys sets them apart from the rest.
 */
#include "city/music/CityMusicLists.h"

#include "base/Numbers.h"
#include "city/CityManager.h"
#include "city/music/CityMusic.h"
#include "city/music/CityMusicShop.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/CataloguePrice.h"
#include "ui/music/MusicCover.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CityMusicCategoriesCellViewRow)
VELORIA_COMPONENT(CityMusicCategoriesController)
VELORIA_COMPONENT(CityMusicsCellViewRow)
VELORIA_COMPONENT(CityMusicsController)

namespace {

// Price types without a picture of their own fall back to the coin. That includes songs that
// aren't for sale, whose buy button is hidden by SetData.
Picture SignOf(SouvenirPriceType currency) {
  switch (currency) {
    case SouvenirPriceType::DonateTicket:
      return Picture::Named("icons/ticket-donate");
    case SouvenirPriceType::Ticket:
      return Picture::Named("icons/ticket");
    default:
      return Picture::Named("icons/coin");
  }
}

}  // namespace

void CityMusicTile::Describe(Type& type) {
  VELORIA_FIELDS(CityMusicTile, titleText, viewCountsText, purchaseCountsText, cover, newBadgeObj);
}

// Serves both MusicCategory and Music, so the two need the same names for the title, the counts
// and the picture's address. The body stands in this source file, so rows defined elsewhere
// couldn't use it.
template <typename Shown>
void CityMusicTile::ShowTile(const Shown& shown, bool isNew) {
  titleText->Set(shown.name);
  viewCountsText->text = StringExtensionsUtil::FormatNumber(shown.listenCount);
  purchaseCountsText->text = StringExtensionsUtil::FormatNumber(shown.purchaseCount);
  cover->Show(shown.imageUrl);
  newBadgeObj->SetActive(isNew);
}

// --- Categories ---

void CityMusicCategoriesCellViewRow::Describe(Type& type) {
  // The fields of the shared tile are registered by this call; without it they would be missing
  // from the row's description.
  CityMusicTile::Describe(type);
  VELORIA_OPERATIONS(CityMusicCategoriesCellViewRow, OnClickSelectMusicCategory);
}

void CityMusicCategoriesCellViewRow::SetData(const MusicCategory& category) {
  id_ = category.id;
  ShowTile(category, category.hasNewMusic);
}

void CityMusicCategoriesCellViewRow::OnClickSelectMusicCategory() {
  CityMusicShop::instance->SelectMusicCategory(std::string(id_));
}

void CityMusicCategoriesController::LoadCategories(Reload how) {
  std::vector<MusicCategory> filled;
  std::ranges::copy_if(MusicManager::musicCategories, std::back_inserter(filled),
                       [](const MusicCategory& category) { return !category.musicIDs.empty(); });
  LoadData(std::move(filled), how);
}

// --- Songs ---

void CityMusicsCellViewRow::Describe(Type& type) {
  CityMusicTile::Describe(type);
  VELORIA_FIELDS(CityMusicsCellViewRow, artistNameText, selectButtonObj, buyButtonObj, selectedObj, priceText, currency,
                 playPreviewButton, stopPreviewButton, previewParticleObj);
  VELORIA_OPERATIONS(CityMusicsCellViewRow, OnClickSelectMusic, OnClickBuyMusic, OnclickPlayPreview, OnclickStopPreview,
                     OnClickDeselectMusic);
}

void CityMusicsCellViewRow::Awake() {
  // The cover may arrive after SetData has run, and the preview buttons stay hidden until then.
  cover->came.Add(*this, [this] { ShowKeys(); });
}

void CityMusicsCellViewRow::SetData(const Music& music) {
  id_ = music.id;
  ShowTile(music, std::ranges::count(MusicManager::newMusicIDs, music.id) > 0);
  artistNameText->Set(music.artistName);
  priceText->text = FormatInteger(music.price);
  currency->picture = SignOf(music.priceType);
  // At most one of the three objects below is shown. The city's song has the mark, a bought song
  // the select button, and an unbought one with a charged price the buy button. An unbought gift
  // song shows none of them.
  const bool isBought = std::ranges::count(ShopInfo::instance->purchaseMusicsId, music.id) > 0;
  const bool isSelected = CityManager::instance->selectedMusicID == music.id;
  selectedObj->SetActive(isSelected);
  selectButtonObj->SetActive(isBought && !isSelected);
  // Some songs can't be bought, and come only as gifts.
  const bool isForSale = CataloguePrice{music.priceType}.IsCharged();
  buyButtonObj->SetActive(isForSale && !isBought && !isSelected);
  // Has to come after id_ is set, since ShowKeys compares it with the preview that is playing. A
  // reused row would otherwise show the state of its former song.
  ShowKeys();
}

void CityMusicsCellViewRow::ShowKeys() {
  const bool isPlaying = CityMusic::instance->playingMusicPreviewID == id_;
  playPreviewButton->SetActive(cover->IsHere() && !isPlaying);
  stopPreviewButton->SetActive(cover->IsHere() && isPlaying);
  previewParticleObj->SetActive(cover->IsHere() && isPlaying);
}

void CityMusicsCellViewRow::OnClickSelectMusic() { CityMusicShop::instance->OnClickSelectMusic(id_); }

void CityMusicsCellViewRow::OnClickBuyMusic() {
  const Music* music = MusicUtil::GetMusicByID(id_);
  if (!music) return;
  // Puts the price under the song's own currency and zero under the others: a song for 50 tickets
  // gives 0 coins, 50 tickets and 0 donate tickets.
  const auto priceIn = [&](SouvenirPriceType currency) { return music->priceType == currency ? music->price : 0; };
  using enum SouvenirPriceType;
  const Goods goods{music->name,
                    cover->coverImage->picture,
                    {.coins = priceIn(Coin), .tickets = priceIn(Ticket), .donateTickets = priceIn(DonateTicket)}};
  // The id is copied rather than read from the row later, because the row may show another song by
  // the time the player agrees.
  PopupManager::AskToBuy(goods, areYouSure, [id = id_] { CityMusicShop::instance->OnClickBuyMusic(id); });
}

void CityMusicsCellViewRow::OnclickPlayPreview() { CityMusicShop::instance->OnclickPlayPreview(id_); }

void CityMusicsCellViewRow::OnclickStopPreview() { CityMusic::instance->StopMusicPreView(); }

void CityMusicsCellViewRow::OnClickDeselectMusic() { CityMusic::instance->DeselectMusic(); }

void CityMusicsController::LoadMusics(std::vector<Music> musics, MusicSortType type, Reload how) {
  // The three members must have the same type, or this choice between them doesn't compile.
  const auto measure = type == MusicSortType::SortByPreviewListenCount ? &Music::listenCount
                       : type == MusicSortType::SortByPurchaseCount    ? &Music::purchaseCount
                                                                       : &Music::id;
  // Sorts from high to low, so ids 3, 9 and 5 come out as 9, 5, 3. Songs with equal counts keep
  // the order in which they were passed in.
  std::ranges::stable_sort(musics, std::greater(), measure);
  LoadData(std::move(musics), how);
}

}  // namespace veloria
