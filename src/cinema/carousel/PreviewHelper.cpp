/*
 * Loads the picture or film of a carousel card and shows it, or a substitute picture if that
 * fails. Init and OnEnable both lead to GetData, which picks the address and lets Fetch choose the
 * kind of download by the file extension. Pictures and substitutes end in Show, while a film is
 * handed to the player, whose events finish the work. Two flags decide about another attempt:
 * isPrepared_ is read by OnEnable, neverCame_ by Init.
 */
#include "cinema/carousel/PreviewHelper.h"

#include "base/Log.h"
#include "cinema/CinemaManager.h"
#include "cinema/CinemaReactionUtil.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/ScrollRect.h"
#include "net/http/Outages.h"
#include "services/http/HttpUtil.h"
#include "ui/pictures/FilmPlayer.h"
#include "ui/pictures/TextureUtil.h"

namespace veloria {

VELORIA_COMPONENT(PreviewHelper)

using models::VelorCinemaContentType;

namespace {

// The comparisons are strict, so rectangles that merely touch don't overlap: one from 0 to 10 and
// one from 10 to 20 give false.
bool Overlap(const Rect& one, const Rect& other) {
  return one.x < other.x + other.width && other.x < one.x + one.width && one.y < other.y + other.height &&
         other.y < one.y + one.height;
}

}  // namespace

void PreviewHelper::Describe(Type& type) {
  VELORIA_FIELDS(PreviewHelper, picture, film, spinner, noPicture, noFilm);
  VELORIA_OPERATIONS(PreviewHelper, OnClick);
}

void PreviewHelper::Awake() {
  film->prepared.Add(*this, [this] { spinner->SetActive(false); });
  // The bytes of the film had arrived, but it can't be played. Clearing the flag makes OnEnable
  // download it again.
  film->failed.Add(*this, [this] {
    isPrepared_ = false;
    Show(noFilm);
  });
}

void PreviewHelper::Init(const CinemaFeed::Item& item) {
  // Stores the new item before the comparison, as GetData reads its addresses from item_.
  const CinemaFeed::Item shown = std::exchange(item_, item);
  const bool isSame = shown.id == item.id && shown.contentURL == item.contentURL && shown.previewURL == item.previewURL;
  // The same item is loaded again only if its last download failed, so renewing the feed doesn't
  // restart what is loaded or still running.
  if (isSame && !neverCame_) return;
  isPrepared_ = false;
  GetData();
}

void PreviewHelper::OnEnable() {
  // OnDisable has stopped an unfinished download, so it starts anew here. An id of 0 counts as no
  // item.
  if (item_.id != 0 && !isPrepared_) GetData();
}

void PreviewHelper::OnDisable() {
  wanted_.request_stop();
  download_.reset();
}

void PreviewHelper::GetData() {
  neverCame_ = false;
  // Stops the previous picture before the source is replaced. Otherwise it could arrive late and
  // cover the new one.
  wanted_.request_stop();
  wanted_ = {};
  const bool isLink = item_.contentType == VelorCinemaContentType::ExternalLink;
  const std::string address = isLink ? item_.previewURL : item_.contentURL;
  // The extension keeps its dot, so "a/b.mp4" gives ".mp4". An address without a dot gives an
  // empty kind, for which Fetch shows noPicture.
  const std::size_t dot = address.rfind('.');
  Fetch(address, dot == address.npos ? "" : address.substr(dot));
}

void PreviewHelper::Fetch(const std::string& address, const std::string& kind) {
  if (kind == ".jpg" || kind == ".png") {
    return TextureUtil::DownloadTextureAsync(
        address, TextureUtil::usualTimeout, wanted_.get_token(),
        [self = Ref(this)](const Picture& shown) {
          if (!self) return;
          self->isPrepared_ = true;
          self->Show(shown);
        },
        [self = Ref(this)](const std::string& problem) {
          log::Write(http::FailureLevel(), "VelorCinema PreviewHelper Err: " + problem);
          if (self) self->ShowMissing(self->noPicture);
        });
  }
  if (kind != ".mp4" && kind != ".3gp" && kind != ".m4v") return Show(noPicture);
  constexpr http::Duration connectTimeout{10'000}, stallTimeout{30'000};
  // The callbacks use a plain pointer to the card because the download stops when the card
  // releases download_.
  download_ = HttpUtil::DownloadFile(
      address, connectTimeout, stallTimeout, {},
      [this, address](const std::string& bytes) {
        isPrepared_ = true;
        film->Open(std::make_shared<const std::string>(bytes), address);
      },
      [this](const std::string& problem) {
        log::Write(http::FailureLevel(), "VelorCinema PreviewHelper Err: " + problem);
        ShowMissing(noFilm);
      });
}

void PreviewHelper::ShowMissing(const Picture& mark) {
  neverCame_ = true;
  Show(mark);
}

void PreviewHelper::Show(Picture shown) {
  spinner->SetActive(false);
  picture->texture = std::move(shown);
  // If the picture's proportions differ from those of the card, only the middle part of the picture is shown.
  const Vec2 size = picture->texture.Size(), room = picture->GetObject().Size();
  // How many times wider the picture is than the card, in proportion. A picture of 200 x 100 in a
  // card of 100 x 100 gives 2, so part is {0.5, 1} and the rectangle starts at 0.25: a quarter is
  // cut off on each side.
  const float wider = size.x * room.y / (size.y * room.x);
  const Vec2 part{std::min(1.0f, 1 / wider), std::min(1.0f, wider)};
  picture->textureRect = {(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y};
}

bool PreviewHelper::IsInView() const {
  const Rect own = GetObject().WorldRect();
  // Scroll areas can be nested, so the card has to overlap each one above it. Without any, it
  // counts as in view.
  for (const Object* above = GetObject().Parent(); above; above = above->Parent()) {
    const auto* const view = above->Find<ScrollRect>();
    if (view && !Overlap(own, above->WorldRect())) return false;
  }
  return true;
}

// A film only plays while its card is at least partly inside the carousel. In a wide window the cards beside the
// carousel are visible, too, so their films are loaded until the first picture appears.
void PreviewHelper::Update() { film->SetEnabled(IsInView() || !film->IsPrepared()); }

void PreviewHelper::OnClick() {
  if (item_.contentType != VelorCinemaContentType::ExternalLink) return;
  CinemaReactionUtil::Act("seen", item_.id);
  CinemaManager::instance->Show(item_);
}

}  // namespace veloria
