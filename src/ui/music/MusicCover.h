#pragma once

#include <string>

#include "engine/draw/Image.h"
#include "engine/ui/Event.h"

namespace veloria {

// Shows the picture of a song or of a category of songs as soon as it is downloaded. If there is none, shows the icon
// of a music note.
class MusicCover : public Component {
 public:
  Ref<Image> coverImage;
  Ref<Object> loading;  // a loading sign, visible until the picture of the song is downloaded

  Event<> came;

  void Show(const std::string& imageUrl);
  bool IsHere() const { return coverImage->GetObject().IsActive(); }

  void Awake() override;
  // Called when this object becomes visible. Shows the song's picture, which may have been downloaded while the object
  // was hidden.
  void OnEnable() override;
  static void Describe(Type& type);

  // Returns the picture of a song. If it isn't downloaded yet, returns an empty picture and starts the download, so
  // that a later call can return it.
  static Picture Find(const std::string& imageUrl);

 private:
  std::string imageUrl_;
};

}  // namespace veloria
