/*
 * Connects the parts of the cinema: it requests the feed, keeps it in feed_, passes it to the page
 * and opens the viewer that fits an item. A start request runs Init, which asks for the feed if
 * the cinema is switched on; Read then makes the menu button usable. Whatever opens the page goes
 * through OpenAnd, which refuses as long as no feed has come. ShowContent needs a page that is
 * already shown, so other code calls it from OpenAnd's callback.
 */
#include "cinema/CinemaManager.h"

#include "ads/AdsManager.h"
#include "base/Log.h"
#include "base/WebAddress.h"
#include "cinema/CinemaPage.h"
#include "cinema/CinemaReactionUtil.h"
#include "cinema/carousel/PreviewModeHelper.h"
#include "cinema/live/CinemaLiveRooms.h"
#include "cinema/news/CinemaNewsPanelUIHelper.h"
#include "cinema/viewers/ImageHelper.h"
#include "cinema/viewers/ReactionHelper.h"
#include "cinema/viewers/VideoHelper.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Button.h"
#include "games/progression/Deeds.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/pictures/VelorCacheManager.h"
#include "ui/popups/Tell.h"
#include "ui/widgets/NewsMark.h"

namespace veloria {

using models::VelorCinemaContentType;

VELORIA_COMPONENT(CinemaManager)

namespace {

const StartRequest whatIsOn("CinemaManager.Init", [] { CinemaManager::instance->Init(); });

constexpr const char* seenKey = "VelorCinemaData";

}  // namespace

void CinemaManager::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(CinemaManager, cinemaButton);
  VELORIA_OPERATIONS(CinemaManager, OpenCinemaPanel, ShowTutorial);
}

void CinemaManager::Awake() {
  OpenDoors(false);
  // Films have different versions for each language, so the cinema's content is loaded again when the player changes
  // the language.
  LanguageManager::Uploaded().Add(*this, [this] {
    if (IsOpen()) GetData(false);
  });
}

int CinemaManager::CinemaStatus() { return GameSettings::Setting("cinema_status", 0); }

void CinemaManager::Init() {
  // If the cinema's content was loaded before, the player can still open the cinema while newer content is being
  // requested.
  OpenDoors(IsOpen() && CinemaStatus() != 0);
  if (CinemaStatus() != 0) GetData(true);
}

void CinemaManager::OpenDoors(bool areOpen) {
  // The button is an optional field, so it can be null.
  if (cinemaButton) cinemaButton->interactable = areOpen;
}

// --- The feed ---

void CinemaManager::GetData(bool canCheckNewData) {
  Social::DoVelorCinemaAction(
      "get", -1, -1, "", 0,
      [self = Ref(this), canCheckNewData](const Post::Respond& reply) {
        // The manager may be gone by the time the answer arrives, so the reference is checked
        // first.
        if (self) self->Read(reply.data, canCheckNewData);
      },
      [self = Ref(this)](const Post::Respond&) {
        // If older content is there, a failed request changes nothing and the cinema stays open
        // with it. Only without content does the start request learn that no answer came.
        if (self && !self->IsOpen()) whatIsOn.GotNoAnswer();
      });
}

void CinemaManager::Read(const std::string& reply, bool canCheckNewData) {
  // If the answer can't be read, the mark, the page and the button stay as they are.
  if (!log::Guard("The cinema's feed", [&] { feed_.Read(reply); })) return;
  // Only the number of items is compared with the one that SetData stored: after 40, an answer
  // with 42 items sets the mark, and one with 40 clears it.
  if (canCheckNewData) NewsMark::Set("cinema", feed_.ItemCount() != Preferences::GetInt(seenKey));
  if (page_) page_->Show(feed_);
  OpenDoors(true);
}

void CinemaManager::Refresh(bool clearCache) {
  const double now = Time::SinceStart();
  // After a refresh at second 20, calls are ignored until second 30, and then the picture cache
  // isn't cleared either. Requests that come directly from OpenAnd or Init don't start this pause.
  if (!page_ || !page_->IsShown() || now < refreshedAt_ + delayBetweenRefresh) return;
  refreshedAt_ = now;
  if (clearCache) VelorCacheManager::instance->ClearCaches();
  GetData(false);
}

void CinemaManager::SetData() {
  NewsMark::Set("cinema", 0);
  Preferences::SetInt(seenKey, feed_.ItemCount());
}

// --- The page ---

void CinemaManager::OpenAnd(std::function<void(CinemaManager& cinema)> then) {
  if (!IsOpen()) return TellOfBadLink();
  page_ = Panels::Page<CinemaPage>("cinema/page");
  UIManager::instance->OpenPanel(page_->GetObject());
  // The page is filled with the stored feed at once. The request below brings newer content, which
  // Read shows on the open page.
  page_->ShowFromStart(feed_);
  SetData();
  if (AdsManager::instance->cinemaBanner) page_->carousel->NativeBannerAd();
  GetData(false);
  // OpenCinemaPanel passes an empty function, and calling that would throw.
  if (then) page_->WhenShown([self = Ref(this), then = std::move(then)] { then(*self); });
}

void CinemaManager::ShowContent(int contentId) {
  if (page_ && page_->IsShown()) page_->GlideTo(contentId);
}

void CinemaManager::ShowTutorial() {
  // Checked here because the callback uses the film without a check. That holds even if a new feed
  // arrives in between, since CinemaFeed never clears its featured film.
  if (!feed_.Featured()) return TellOfBadLink();
  OpenAnd([](CinemaManager& cinema) {
    CinemaReactionUtil::Act("seen", cinema.feed_.Featured()->id);
    cinema.Show(*cinema.feed_.Featured());
  });
}

void CinemaManager::ShowLiveRooms(const std::string& gameMode) {
  CinemaLiveRooms& rooms = Panels::Page<CinemaLiveRooms>("cinema/live");
  UIManager::instance->OpenPanel(rooms.GetObject());
  rooms.Show(gameMode);
}

void CinemaManager::Show(const CinemaFeed::Item& item) {
  switch (item.contentType) {
    case VelorCinemaContentType::ExternalLink:
      // The link comes from a server and could be harmful, so it is only opened if it leads to a web page, and not to a
      // file or program.
      if (IsWebAddress(item.contentURL)) Application::OpenAddress(item.contentURL);
      return;
    case VelorCinemaContentType::News:
      return CinemaNewsPanelUIHelper::Show(item.id);
    case VelorCinemaContentType::Image:
      return Panels::Page<ImageHelper>("cinema/picture").LoadImage(item.contentURL);
    case VelorCinemaContentType::Video:
      // The player is kept in video_ because OnVideoFinished closes it from there.
      video_ = Panels::Page<VideoHelper>("cinema/player");
      video_->OnVideoDone = [this](int id) { OnVideoFinished(id); };
      return video_->LoadVideo(item.contentURL, item.id, {.fa = item.descriptionFa, .en = item.descriptionEn});
    case VelorCinemaContentType::NotSet:
      return;
  }
}

void CinemaManager::OnVideoFinished(int contentId) {
  Deeds::Count("cinema_end_video");
  video_->ClosePlayer();
  // The history is written when the question is answered, with a dislike as well as with a like,
  // so the player isn't asked about the same film again.
  if (CinemaReactionUtil::IsSendReactionBefore(contentId)) return;
  Panels::Page<ReactionHelper>("cinema/like").Init(contentId, [contentId](bool isLiked) {
    CinemaReactionUtil::SaveReactionInHistory(contentId);
    if (isLiked) instance->GetData(false);  // shows the new heart on the film's card
  });
}

}  // namespace veloria
