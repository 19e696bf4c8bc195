/*
 * Fits a downloaded picture into its own screen. LoadImage opens the panel with a spinner and
 * starts the download, and the answer either shows the picture or logs the problem and closes the
 * panel.
 */
#include "cinema/viewers/ImageHelper.h"

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "net/http/Outages.h"
#include "ui/UIManager.h"
#include "ui/pictures/TextureUtil.h"

namespace veloria {

VELORIA_COMPONENT(ImageHelper)

void ImageHelper::Describe(Type& type) { VELORIA_FIELDS(ImageHelper, picture, spinner); }

void ImageHelper::LoadImage(const std::string& url) {
  UIManager::instance->OpenPanel(GetObject());
  picture->GetObject().SetActive(false);
  spinner->SetActive(true);
  // Stops the previous request first, then takes a fresh stop source, because a stopped one stays
  // stopped and would cancel the new download too.
  wanted_.request_stop();
  wanted_ = {};
  TextureUtil::DownloadTextureAsync(
      url, TextureUtil::usualTimeout, wanted_.get_token(),
      [this](const Picture& shown) {
        spinner->SetActive(false);
        picture->texture = shown;
        const Vec2 size = shown.Size(), room = GetObject().Size();
        // The smaller ratio keeps the whole picture visible: 400x200 in a room of 1200x900 gives
        // min(3, 4.5) = 3, so 1200x600.
        picture->GetObject().SetSize(size * std::min(room.x / size.x, room.y / size.y));
        picture->GetObject().SetActive(true);
      },
      [this](const std::string& problem) {
        log::Write(http::FailureLevel(), "VelorCinema ImageHelper Err: " + problem);
        Close();
      });
}

void ImageHelper::Close() {
  wanted_.request_stop();
  UIManager::instance->ClosePanel(GetObject());
}

}  // namespace veloria
