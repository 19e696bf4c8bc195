#include "ui/pictures/RemoteImage.h"

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/platform/Application.h"
#include "net/http/Outages.h"
#include "ui/pictures/RemotePictures.h"
#include "ui/pictures/TextureUtil.h"

namespace veloria {

VELORIA_COMPONENT(RemoteImage)
VELORIA_COMPONENT(AnnouncedImage)
VELORIA_COMPONENT(LoadImageUrl)
VELORIA_COMPONENT(LoadBanner)

void RemoteImage::Describe(Type& type) {
  VELORIA_FIELDS(RemoteImage, img, url, link, placeholder);
  VELORIA_OPTIONAL_FIELDS(RemoteImage, loading);
  VELORIA_OPERATIONS(RemoteImage, GetImage, GotoLink);
}

void LoadBanner::Describe(Type& type) {
  RemoteImage::Describe(type);
  VELORIA_OPTIONAL_FIELDS(LoadBanner, timer, texts, button, enText, faText);
}

void RemoteImage::Show(std::string address) {
  url = std::move(address);
  GetImage();
}

void RemoteImage::GetImage() {
  RemotePictures& pictures = RemotePictures::Ensure();
  if (const Picture known = pictures.Find(url)) {
    Put(known);
    return;
  }
  ShowNothingYet();
  if (url.empty()) return OnFailed();
  // If the object is gone or `url` has changed meanwhile, the first function returns false and the
  // answer is dropped. The other two use `this` without a check, so they may only be called right
  // after it has returned true.
  pictures.Ask(url, TextureUtil::usualTimeout,
               {[self = Ref(this), asked = url] { return self && self->url == asked; },
                [this](const Picture& picture) { Put(picture); },
                [this](const std::string& message) {
                  log::Write(http::FailureLevel(), GetType().name + " Err: " + message);
                  OnFailed();
                }});
}

void RemoteImage::GotoLink() { Application::OpenAddress(link); }

void RemoteImage::Put(const Picture& picture) {
  // Undoes the transparency or the black that `ShowNothingYet` may have set.
  img->color = {};
  img->picture = picture;
  if (loading) loading->SetActive(false);
}

void RemoteImage::ShowNothingYet() {
  if (!loading) return Put(placeholder);
  img->color.a = 0;
  loading->SetActive(true);
}

// Without a `loading` object, what `ShowNothingYet` left visible simply stays.
void RemoteImage::OnFailed() {
  if (loading) Put(placeholder);
}

void LoadImageUrl::ShowNothingYet() {
  img->color = Color::Hex(0x000000);
  img->picture = {};
}

}  // namespace veloria
