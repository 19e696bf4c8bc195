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
  Ref<Object> loading;  // turns until the picture is there
  Picture placeholder;  // when there is none, and without such a mark until then

  void Show(std::string address);
  // Fetches the picture of `url`.
  void GetImage();
  void GotoLink();
  static void Describe(Type& type);

 protected:
  // What is seen until the picture comes.
  virtual void ShowNothingYet();
  virtual void OnFailed();

 private:
  void Put(const Picture& picture);
};

// A picture whose place closes when it doesn't come.
class AnnouncedImage : public RemoteImage {
 protected:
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
