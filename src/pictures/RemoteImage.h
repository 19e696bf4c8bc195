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
  Ref<Object> loading;  // visible until the picture is there
  Picture placeholder;  // shown if there is no picture; without `loading` also while it is being downloaded

  void Show(std::string address);
  // Downloads the picture of `url`.
  void GetImage();
  void GotoLink();
  static void Describe(Type& type);

 protected:
  // Changes what is visible until the picture has loaded.
  virtual void ShowNothingYet();
  virtual void OnFailed();

 private:
  void Put(const Picture& picture);
};

// A picture whose object is hidden if the picture can't be loaded.
class AnnouncedImage : public RemoteImage {
 protected:
  void OnFailed() override { GetObject().SetActive(false); }
};

// A picture that is black until it has loaded.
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
