#pragma once

#include <string>

#include "engine/draw/Image.h"
#include "engine/ui/Event.h"

namespace veloria {

// Shows the picture of a song or a category as soon as it has loaded. If there is no picture, it shows the music sign.
class MusicCover : public Component {
 public:
  Ref<Image> coverImage;
  Ref<Object> loading;  // visible until the picture has loaded

  Event<> came;

  void Show(const std::string& imageUrl);
  bool IsHere() const { return coverImage->GetObject().IsActive(); }

  void Awake() override;
  // Shows the picture, which may have loaded while this object was hidden.
  void OnEnable() override;
  static void Describe(Type& type);

  // Finds the picture of a song. It is empty while the picture is being downloaded, so it can be asked for again
  // afterwards.
  static Picture Find(const std::string& imageUrl);

 private:
  std::string imageUrl_;
};

}  // namespace veloria
