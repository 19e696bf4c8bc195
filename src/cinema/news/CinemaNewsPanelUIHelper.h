#pragma once

#include "engine/Component.h"
#include "models/backend/Cinema.h"

namespace veloria {

class Json;
class RemoteImage;
class ScrollRect;
class Text;
class Translation;

// The page of a news item, with its likes and comments.
class CinemaNewsPanelUIHelper : public Component {
 public:
  Ref<RemoteImage> picture;
  Ref<Translation> title;
  Ref<Translation> description;
  Ref<ScrollRect> scroll;
  Ref<Text> views;
  Ref<Text> likes;
  // The labels with the number of comments on the news item: above its text, and on the button below it.
  std::vector<Ref<Text>> commentCounts;
  std::vector<Ref<Object>> commentObjects;
  Ref<Object> liked;  // the heart that is lit if the player likes the news item

  // Asks the services for a news item, and opens the page with it.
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
