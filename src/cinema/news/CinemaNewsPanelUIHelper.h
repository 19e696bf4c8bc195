#pragma once

#include "engine/Component.h"
#include "models/backend/Cinema.h"

namespace veloria {

class Json;
class RemoteImage;
class ScrollRect;
class Text;
class Translation;

// One news item as a page, with what people think and say of it.
class CinemaNewsPanelUIHelper : public Component {
 public:
  Ref<RemoteImage> picture;
  Ref<Translation> title;
  Ref<Translation> description;
  Ref<ScrollRect> scroll;
  Ref<Text> views;
  Ref<Text> likes;
  std::vector<Ref<Text>> commentCounts;  // above the text, and on the key below
  std::vector<Ref<Object>> commentObjects;
  Ref<Object> liked;  // lights the heart

  // Opens the page on an item, as the services know it now.
  static void Show(int contentId);

  void OnClickLike();
  void OnClickComment();

  static void Describe(Type& type);

 private:
  void Init(const models::VelorCinemaContent& news);
  void ShowCounters();
  void Refresh();

  models::VelorCinemaContent news_;
};

}  // namespace veloria
