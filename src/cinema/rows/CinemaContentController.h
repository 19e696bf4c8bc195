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
  Ref<Text> comments;  // the number of comments; only on the cards of news items

  void SetData(const CinemaFeed::Item& item);
  void OnClick();
  static void Describe(Type& type);

 private:
  int id_ = 0;
};

// A row of cards for films and news items. Pictures and links have no card.
class CinemaContentController : public PooledList<CinemaFeed::Item, ContentHelper, &CinemaFeed::Item::id> {
 public:
  Ref<ContentHelper> news;  // the template for news items

  void Show(std::vector<CinemaFeed::Item> items);
  // Opens a film or news item of this row. Reports to the services that it was seen, and adds one to the views on its
  // card.
  void Open(int contentId);
  static void Describe(Type& type);

 protected:
  using PooledList::Show;
  const Ref<ContentHelper>& TemplateFor(const CinemaFeed::Item& item) const override;
};

}  // namespace veloria
