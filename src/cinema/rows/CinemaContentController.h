#pragma once

#include "cinema/CinemaFeed.h"
#include "lists/PooledList.h"

namespace veloria {

class RemoteImage;
class Text;
class Translation;

// The card of a film or a news item, with its counters.
class ContentHelper : public Component {
 public:
  Ref<RemoteImage> picture;
  Ref<Translation> title;
  Ref<Text> views;
  Ref<Text> likes;
  Ref<Text> comments;  // of a news item

  void SetData(const CinemaFeed::Item& item);
  void OnClick();
  static void Describe(Type& type);

 private:
  int id_ = 0;
};

// The cards of a row. Pictures and links have none.
class CinemaContentController : public PooledList<CinemaFeed::Item, ContentHelper, &CinemaFeed::Item::id> {
 public:
  Ref<ContentHelper> news;  // the template of news items

  void Show(std::vector<CinemaFeed::Item> items);
  // Tells that the item was seen, which counts on its card, and shows it.
  void Open(int contentId);
  static void Describe(Type& type);

 protected:
  using PooledList::Show;
  const Ref<ContentHelper>& TemplateFor(const CinemaFeed::Item& item) const override;
};

}  // namespace veloria
