#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Button.h"

namespace veloria {

// Fills an image from an address: rows of lists, banners, badges. A row that is used again never shows the picture of
// the one before; a picture that is in memory is there at once.
class RemoteImage : public Component {
 public:
  Ref<Image> img;
  std::string url;
  std::string link;     // opened by a tap that calls GotoLink
  Picture placeholder;  // until the picture is there, and when there is none

  void Show(std::string address);
  // Fetches the picture of `url`.
  void GetImage();
  void GotoLink();
  static void Describe(Type& type);

 protected:
  // What is seen until the picture comes.
  virtual void ShowNothingYet();
  virtual void Put(const Picture& picture);
  virtual void OnFailed() {}
};

// A picture that has a place of its own: a mark turns there until it comes, and when it doesn't, the place closes.
class AnnouncedImage : public RemoteImage {
 public:
  Ref<Object> loading;
  static void Describe(Type& type);

 protected:
  void ShowNothingYet() override;
  void Put(const Picture& picture) override;
  void OnFailed() override { GetObject().SetActive(false); }
};

// A plain picture, black until it is there.
class LoadImageUrl : public RemoteImage {
 protected:
  void ShowNothingYet() override;
};

// A banner with optional captions and a countdown, which its owner fills and switches. It keeps its old picture until
// the new one is there.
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
