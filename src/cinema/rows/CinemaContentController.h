#pragma once

#include "cinema/CinemaFeed.h"
#include "ui/lists/PooledList.h"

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
  Ref<Text> comments;  // the number of comments on the news item; cards of films don't have it

  void SetData(const CinemaFeed::Item& item);
  void OnClick();
  static void Describe(Type& type);

 private:
  int id_ = 0;
};

// A row on the cinema's page with cards for films and news items.
class CinemaContentController : public PooledList<CinemaFeed::Item, ContentHelper, &CinemaFeed::Item::id> {
 public:
  Ref<ContentHelper> news;  // the template from which the cards of news items are copied

  void Show(std::vector<CinemaFeed::Item> items);
  // Opens the film or news item with this id. Tells the server that the player has seen it, and raises the number of
  // views on its card.
  void Open(int contentId);
  static void Describe(Type& type);

 protected:
  using PooledList::Show;
  const Ref<ContentHelper>& TemplateFor(const CinemaFeed::Item& item) const override;
};

}  // namespace veloria
