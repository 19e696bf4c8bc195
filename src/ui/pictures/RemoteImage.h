#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Button.h"

namespace veloria {

// Shows a picture from a web address, for example in the rows of a list. If a row is used again, it never shows the
// picture of the row before. A picture that is in memory appears at once.
class RemoteImage : public Component {
 public:
  Ref<Image> img;
  std::string url;
  std::string link;     // the web address that `GotoLink` opens when the player taps the picture
  Ref<Object> loading;  // an object that is visible until the picture has loaded
  // Shown if the wanted picture can't be loaded; without a `loading` object also during the download.
  Picture placeholder;

  void Show(std::string address);
  // Downloads and shows the picture whose web address is in `url`.
  void GetImage();
  void GotoLink();
  static void Describe(Type& type);

 protected:
  // Shows the `loading` object or the placeholder until the picture has loaded.
  virtual void ShowNothingYet();
  virtual void OnFailed();

 private:
  void Put(const Picture& picture);
};

// Shows a picture from a web address. If the picture can't be loaded, the object that would show it is hidden.
class AnnouncedImage : public RemoteImage {
 protected:
  void OnFailed() override { GetObject().SetActive(false); }
};

// Shows a picture from a web address, and a black area until the picture has loaded.
class LoadImageUrl : public RemoteImage {
 protected:
  void ShowNothingYet() override;
};

// A banner with a picture, and optionally with texts and a countdown, which its owner fills. It keeps its old picture
// until the new one has loaded.
class LoadBanner : public RemoteImage {
 public:
  Ref<Object> timer;
  Ref<Object> texts;
  Ref<Button> button;
  Ref<Text> enText;
  Ref<Text> faText;
  static void Describe(Type& type);

 protected:
  void ShowNothingYet() override {}
};

}  // namespace veloria
