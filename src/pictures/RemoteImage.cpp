/*
 * Shows the picture of `url` at once when RemotePictures has it in memory. Otherwise
 * ShowNothingYet sets what is seen meanwhile, and a callback puts the picture in when the download
 * is done. A failed download is only logged here, so what was shown while waiting stays.
 */
#include "pictures/RemoteImage.h"

#include "base/Log.h"
#include "engine/platform/Application.h"
#include "pictures/RemotePictures.h"
#include "pictures/TextureUtil.h"

namespace veloria {

VELORIA_COMPONENT(RemoteImage)
VELORIA_COMPONENT(LoadImageUrl)
VELORIA_COMPONENT(LoadBanner)

void RemoteImage::Describe(Type& type) {
  type.Field("img", &RemoteImage::img);
  type.Field("url", &RemoteImage::url);
  type.Field("link", &RemoteImage::link);
  type.Field("placeholder", &RemoteImage::placeholder);
  type.Operation("GetImage", &RemoteImage::GetImage);
  type.Operation("GotoLink", &RemoteImage::GotoLink);
}

void LoadBanner::Describe(Type& type) {
  RemoteImage::Describe(type);
  type.OptionalField("timer", &LoadBanner::timer);
  type.OptionalField("texts", &LoadBanner::texts);
  type.OptionalField("button", &LoadBanner::button);
  type.OptionalField("enText", &LoadBanner::enText);
  type.OptionalField("faText", &LoadBanner::faText);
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
  // Without an address nothing is asked for, and what ShowNothingYet has set stays.
  if (url.empty()) return;
  // The later callbacks use a bare `this`, so the first one must turn false once the component is
  // gone or, in a reused row, `url` has become another. A late answer for the old address then
  // changes nothing.
  pictures.Ask(url, TextureUtil::usualTimeout,
               {[self = Ref(this), asked = url] { return self && self->url == asked; },
                [this](const Picture& picture) { Put(picture); },
                [this](const std::string& message) { log::Warning(GetType().name + " Err: " + message); }});
}

void RemoteImage::GotoLink() { Application::OpenAddress(link); }

void RemoteImage::Put(const Picture& picture) {
  // Replaces the black that LoadImageUrl sets while waiting.
  img->color = {};
  img->picture = picture;
}

void RemoteImage::ShowNothingYet() { Put(placeholder); }

void LoadImageUrl::ShowNothingYet() {
  img->color = Color::Hex(0x000000);
  img->picture = {};
}

}  // namespace veloria
