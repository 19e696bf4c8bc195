/*
 * Loads a news item, shows it on its page and handles likes and comments. Show and Refresh both
 * fetch the item through Ask; Show opens the page with the answer, while Refresh only replaces the
 * counters. news_ holds the item on display, and handlers that may run late compare its id with
 * the one they were started for. Whether the heart is lit comes from the stored history of
 * reactions and not from the item.
 */
#include "cinema/news/CinemaNewsPanelUIHelper.h"

#include "base/Log.h"
#include "cinema/CinemaManager.h"
#include "cinema/CinemaReactionUtil.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "games/progression/Deeds.h"
#include "services/backend/Social.h"
#include "services/settings/IOSFeatureManager.h"
#include "social/comments/CommentPanel.h"
#include "ui/UIManager.h"
#include "ui/pictures/RemoteImage.h"

namespace veloria {

VELORIA_COMPONENT(CinemaNewsPanelUIHelper)

namespace {

// Reads the news item in a reply of the services. Throws Error if there is none.
models::VelorCinemaContent ReadItem(const Json& reply) {
  return models::FromJson<models::VelorCinemaContent>(reply["content"].Write()).value();
}

// Asks the services for a news item. The screen is covered until the answer comes.
void Ask(int contentId, std::function<void(const models::VelorCinemaContent&)> onDone) {
  const auto read = [onDone = std::move(onDone)](const Post::Respond& reply) {
    // The item is read before onDone is called, so a reply without a readable item is logged and
    // onDone doesn't run.
    log::Guard("The news", [&] { onDone(ReadItem(Json::Parse(reply.data))); });
  };
  // The failure handler does nothing itself but is wrapped as well, so that the cover also goes
  // away after a failure.
  CinemaReactionUtil::Act("get_news", contentId, WhileLoading(read), WhileLoading([] {}));
}

}  // namespace

void CinemaNewsPanelUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(CinemaNewsPanelUIHelper, picture, title, description, scroll, views, likes, commentCounts,
                 commentObjects, liked);
  VELORIA_OPERATIONS(CinemaNewsPanelUIHelper, OnClickLike, OnClickComment);
}

// The page opens only when the item has arrived. If the request fails, the player stays where they
// were.
void CinemaNewsPanelUIHelper::Show(int contentId) {
  Ask(contentId, [](const models::VelorCinemaContent& news) {
    CinemaNewsPanelUIHelper& page = Panels::Page<CinemaNewsPanelUIHelper>("cinema/news");
    UIManager::instance->OpenPanel(page.GetObject());
    page.Init(news);
    Deeds::Count("news_open");
  });
}

void CinemaNewsPanelUIHelper::Init(const models::VelorCinemaContent& news) {
  news_ = news;
  title->Set({.fa = news.titleFa, .en = news.titleEn});
  description->Set({.fa = news.descriptionFa, .en = news.descriptionEn});
  picture->Show(news.contentURL);
  // Position 1 is the top. The page is used for one item after another, and would otherwise keep
  // the place to which the last one was scrolled.
  scroll->SetVerticalNormalizedPosition(1);
  for (const Ref<Object>& part : commentObjects) part->SetActive(!IOSFeatureManager::isCinemaCommentDisableForIOS);
  ShowCounters();
}

// Reads only news_ and the history of reactions, so it can be called again after either of them
// has changed.
void CinemaNewsPanelUIHelper::ShowCounters() {
  views->text = StringExtensionsUtil::FormatNumber(news_.seenCount);
  views->GetObject().Parent()->SetActive(news_.seenCount > 0);
  likes->text = StringExtensionsUtil::FormatNumber(news_.likeCount);
  for (const Ref<Text>& count : commentCounts) count->text = StringExtensionsUtil::FormatNumber(news_.commentCount);
  liked->SetActive(CinemaReactionUtil::IsSendReactionBefore(news_.id));
}

void CinemaNewsPanelUIHelper::Refresh() {
  Ask(news_.id, [self = Ref(this)](const models::VelorCinemaContent& news) {
    // The page may be gone or show another item by now, whose counters must not be overwritten
    // with these.
    if (!self || self->news_.id != news.id) return;
    self->news_ = news;
    self->ShowCounters();
  });
}

void CinemaNewsPanelUIHelper::OnClickLike() {
  const int id = news_.id;
  // Read once at the tap, so that the handler below changes the history to match the request that
  // was sent. The history changes only after the server has accepted it, so a failure leaves the
  // heart as it was.
  const bool isLiked = CinemaReactionUtil::IsSendReactionBefore(id);
  UIManager::instance->ShowLoading(true);
  CinemaReactionUtil::Act(
      isLiked ? "dislike" : "like", id,
      [self = Ref(this), id, isLiked](const Post::Respond&) {
        if (isLiked) {
          CinemaReactionUtil::RemoveReactionFromHistory(id);
        } else {
          CinemaReactionUtil::SaveReactionInHistory(id);
          Deeds::Count("news_like");
        }
        CinemaManager::instance->GetData(false);  // shows the new number of likes on the item's card, too
        if (!self) return;
        self->ShowCounters();  // shows the news item's new number of likes at once, before the item is loaded again
        self->Refresh();
      },
      [](const Post::Respond&) { UIManager::instance->ShowLoading(false); });
}

void CinemaNewsPanelUIHelper::OnClickComment() {
  CommentPanel& comments = Panels::Page("cinema/comments").Get("comments").Get<CommentPanel>();
  UIManager::instance->OpenPanel(comments.GetObject().Parent());
  const auto show = [this, id = news_.id, isOpened = false](const Json& reply) mutable {
    // The exchange returns false only the first time, so later answers for the same opened
    // comments aren't counted as another opening.
    if (!std::exchange(isOpened, true)) Deeds::Count("news_open_comments");
    if (news_.id != id) return;  // ignores the answer if the player has opened another news item in the meantime
    // If the reply can't be read, the error comes before the assignment and news_ keeps its old
    // content, which is then shown again.
    log::Guard("The news", [&] { news_ = ReadItem(reply); });
    ShowCounters();
  };
  // The first page of comments is requested with the same action as the news item, so its reply
  // also contains the item with its current counters, which `show` reads.
  comments.Open({.id = news_.id,
                 .request = &Social::DoVelorCinemaAction,
                 .firstPage = "get_news",
                 .reactions = "comment_like_history",
                 .refreshed = show,
                 .written = [] { Deeds::Count("news_write_comment"); }});
}

}  // namespace veloria
