/*
 * Fills a row of cards for films and news, and opens the one that is tapped. A card keeps only the
 * id of its item and passes it up to the row, which looks the item up in its own data. The row
 * picks a template by the type of content, and raises the views of a card when the server has
 * confirmed them.
 */
#include "cinema/rows/CinemaContentController.h"

#include "cinema/CinemaManager.h"
#include "cinema/CinemaReactionUtil.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/ui/Translation.h"
#include "services/settings/IOSFeatureManager.h"
#include "ui/pictures/RemoteImage.h"

namespace veloria {

VELORIA_COMPONENT(ContentHelper)
VELORIA_COMPONENT(CinemaContentController)

using models::VelorCinemaContentType;

// --- A card ---

void ContentHelper::Describe(Type& type) {
  VELORIA_FIELDS(ContentHelper, picture, title, views, likes);
  VELORIA_OPTIONAL_FIELDS(ContentHelper, comments);
  VELORIA_OPERATIONS(ContentHelper, OnClick);
}

void ContentHelper::SetData(const CinemaFeed::Item& item) {
  id_ = item.id;
  picture->Show(item.previewURL);
  title->Set({.fa = item.titleFa, .en = item.titleEn});
  views->text = StringExtensionsUtil::FormatNumber(item.seenCount);
  likes->text = StringExtensionsUtil::FormatNumber(item.likeCount);
  // A new item has no views and hearts yet, but may have comments, so a 0 would look wrong.
  views->GetObject().Parent()->SetActive(item.seenCount > 0);
  // Set in both directions, as a card that was hidden at 0 has to show its counter when it is
  // filled again with 1.
  likes->GetObject().Parent()->SetActive(item.likeCount > 0);
  // The label is optional: the template for films has none.
  if (!comments) return;
  comments->GetObject().Parent()->SetActive(!IOSFeatureManager::isCinemaCommentDisableForIOS);
  comments->text = StringExtensionsUtil::FormatNumber(item.commentCount);
}

// Finds the row by going up from the card, so a card must always lie below a
// CinemaContentController.
void ContentHelper::OnClick() { GetObject().FindAbove<CinemaContentController>()->Open(id_); }

// --- The row ---

void CinemaContentController::Describe(Type& type) {
  PooledList::Describe(type);
  VELORIA_FIELDS(CinemaContentController, news);
}

void CinemaContentController::Show(std::vector<CinemaFeed::Item> items) {
  // Other types, such as external links, have no card in this row.
  std::erase_if(items, [](const CinemaFeed::Item& item) {
    return item.contentType != VelorCinemaContentType::Video && item.contentType != VelorCinemaContentType::News;
  });
  LoadData(std::move(items), Reload::InPlace);
}

const Ref<ContentHelper>& CinemaContentController::TemplateFor(const CinemaFeed::Item& item) const {
  return item.contentType == VelorCinemaContentType::News ? news : cell;
}

void CinemaContentController::Open(int contentId) {
  const int index = IndexOf(contentId);
  if (index < 0) return;
  // The row may be loaded again before the answer comes, so the handler searches for the id once
  // more. With the old index it could raise the views of a different card.
  CinemaReactionUtil::Act("seen", contentId, [self = Ref(this), contentId](const Post::Respond&) {
    const int seen = self ? self->IndexOf(contentId) : -1;
    if (seen < 0) return;
    CinemaFeed::Item item = self->GetData()[static_cast<std::size_t>(seen)];
    ++item.seenCount;
    self->Change(seen, item);
  });
  // Opens the item without waiting for the server's answer. A lost request costs only the view on
  // the card.
  CinemaManager::instance->Show(GetData()[static_cast<std::size_t>(index)]);
}

}  // namespace veloria
