#pragma once

#include <string>

#include "engine/draw/Image.h"
#include "engine/ui/Event.h"

namespace veloria {

// The picture of a song or of a category, as soon as it is there. When it can't be had, the sign of music stands there.
class MusicCover : public Component {
 public:
  Ref<Image> coverImage;
  Ref<Object> loading;  // seen until then

  Event<> came;

  void Show(const std::string& imageUrl);
  bool IsHere() const { return coverImage->GetObject().IsActive(); }

  void Awake() override;
  // Its picture may have come before it was first shown.
  void OnEnable() override;
  static void Describe(Type& type);

  // The picture of a song, which may be asked for again when a download is done; empty until then.
  static Picture Find(const std::string& imageUrl);

 private:
  std::string imageUrl_;
};

}  // namespace veloria
