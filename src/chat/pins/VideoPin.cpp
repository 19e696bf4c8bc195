/*
 * Downloads a pinned film and plays it inside the notice's row. The downloaded bytes are shared
 * with the full-screen page, so opening it needs no second download. The row hides itself if the
 * download or the player fails. The page is built at the first tap that needs it, and lives until
 * the notice is closed.
 */
#include "chat/pins/VideoPin.h"

#include "base/Log.h"
#include "base/WebAddress.h"
#include "base/Words.h"
#include "chat/ChatManager.h"
#include "chat/voice/VoicePlayer.h"
#include "engine/Describe.h"
#include "engine/platform/Application.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "services/http/HttpUtil.h"
#include "ui/UIManager.h"
#include "ui/pictures/FilmPlayer.h"

namespace veloria {

VELORIA_COMPONENT(VideoPin)

void VideoPin::Describe(Type& type) {
  PinRow::Describe(type);
  VELORIA_FIELDS(VideoPin, player_);
}

bool VideoPin::SetData(const PinData& pin) {
  const std::string url = pin.content.GetOr("url", std::string());
  // Refuses the notice before anything in the row has changed.
  if (!IsWebAddress(url)) return false;
  ShowHead(pin);
  const std::string words = TextOf(pin.content, "message");
  words_->Set(Words::Same(words));
  link_ = pin.content.GetOr("action", std::string());
  const auto hide = [this] { GetObject().SetActive(false); };
  // A film can arrive whole and still fail to play, so the player's failure hides the row just as
  // a failed download does.
  player_->failed.Add(*this, hide);
  const auto play = [this, url](const std::string& bytes) {
    player_->Open(std::make_shared<const std::string>(bytes), url);
  };
  const auto fail = [hide](const std::string& problem) {
    log::Warning("VideoOnError: " + problem);
    hide();
  };
  constexpr http::Duration connectTimeout{10'000}, stallTimeout{30'000};
  download_ = HttpUtil::DownloadFile(url, connectTimeout, stallTimeout, {}, play, fail);
  return true;
}

void VideoPin::Act() {
  if (!link_.empty()) Application::OpenAddress(link_);
  // A link takes precedence over the film. Without one, a tap does nothing until the bytes have
  // arrived.
  if (!link_.empty() || !player_->Source().bytes) return;
  VoicePlayer::instance->Pause();
  // Built under the chat's object instead of this row, and reused by later taps.
  if (!panel_) panel_ = BuildPart("chat/film", ChatManager::instance->GetObject());
  UIManager::instance->OpenPopup(*panel_);
  panel_->FindBelow<FilmPlayer>()->Open(player_->Source().bytes, player_->Source().address);
}

void VideoPin::Close() {
  // The page isn't part of this row, so it must be removed here. It is closed as a popup first,
  // while the object still exists.
  if (panel_ && panel_->IsActive()) UIManager::instance->ClosePanel(*panel_);
  if (panel_) panel_->Destroy();
}

}  // namespace veloria
