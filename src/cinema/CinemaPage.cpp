/*
 * Lays out the feed as a column of row views below the carousel and keeps these views across
 * updates. Show notes which row is at the top edge, lets Fill reuse, create and destroy views, and
 * then moves the column so that this row is back in its place. GlideTo scrolls first to the row,
 * then to the item within it, and finally opens the item. While the page is enabled, Update
 * regularly asks CinemaManager for a refresh, whose answer comes back through Show.
 */
#include "cinema/CinemaPage.h"

#include "cinema/CinemaManager.h"
#include "cinema/carousel/PreviewModeHelper.h"
#include "cinema/rows/ContentModeHelper.h"
#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "ui/lists/scrolling/ScrollRectUtil.h"

namespace veloria {

VELORIA_COMPONENT(CinemaPage)

namespace {

constexpr int refreshFrames = 2250;
constexpr float glideSeconds = 0.2f;

const char* TemplateOf(const CinemaFeed::Row& row) {
  if (row.IsLive()) return row.IsSingle() ? "cinema/row-single" : "cinema/row-live";
  return row.IsNews() ? "cinema/row-news" : "cinema/row";
}

}  // namespace

void CinemaPage::Describe(Type& type) { VELORIA_FIELDS(CinemaPage, scroll, contents, carousel); }

void CinemaPage::Show(const CinemaFeed& feed) {
  std::vector<Object*> rows;
  for (const Ref<ContentModeHelper>& row : rows_) rows.push_back(&row->GetObject());
  OnMoving(rows);
  const auto top = [](const Object& object) { return object.WorldRect().y + object.WorldRect().height; };
  const float edge = top(scroll->GetObject());
  // Finds the topmost row that is at least partly below the top edge. With the edge at 500 and
  // lower ends of rows at 620, 480 and 300, it is the second row.
  const auto first = std::ranges::find_if(rows, [&](const Object* row) { return row->WorldRect().y < edge; });
  // At the very top no row is held in place, so that rows added there come into view.
  const bool isAtStart = scroll->NormalizedPosition().y >= 0.999f;
  const Ref<Object> seen = first == rows.end() || isAtStart ? nullptr : *first;
  const float was = seen ? top(*seen) : 0;
  Fill(feed);
  // The new positions must be known before the shift is measured. If a row of height 120 was added
  // above, the seen row is 120 lower, and the column moves up by 120.
  LayoutNow(*contents);
  if (seen && !seen->IsDying()) contents->SetAnchoredPosition(contents->AnchoredPosition() + Vec2{0, was - top(*seen)});
}

void CinemaPage::Fill(const CinemaFeed& feed) {
  if (!std::exchange(hasCarousel_, true)) carousel->Init(feed.Carousel());
  carousel->Renew(feed.Carousel());
  std::vector<Ref<ContentModeHelper>> shown;
  std::vector<Ref<Object>> pairs;
  // Two short rows can share one line of the page. This is a line that has only one of them so far; null if there is
  // none.
  Object* pair = nullptr;
  int place = 1;  // the position of the next row on the cinema's page; the carousel at the top has position 0
  for (const CinemaFeed::Row& row : feed.Rows()) {
    const auto known = std::ranges::find_if(rows_, [&](const auto& other) { return other && other->Shows(row); });
    ContentModeHelper& view =
        known == rows_.end() ? Instantiate(TemplateOf(row), contents.Get()).Get<ContentModeHelper>() : **known;
    view.GetObject().SetActive(true);
    // Only neighbouring short rows share a line: three in a row give one full line and one with a
    // single row. A row of another kind ends a line that is half full.
    if (!row.IsSingle()) {
      view.GetObject().SetSiblingIndex(place++);
      pair = nullptr;
    } else if (pair) {
      view.GetObject().SetParent(pair);
      pair = nullptr;
    } else {
      pair = pairs.emplace_back(Instantiate("cinema/live-pair", contents.Get())).Get();
      pair->SetSiblingIndex(place++);
      view.GetObject().SetParent(pair);
    }
    view.SetData(row);
    shown.emplace_back(view);
  }
  // The new list is stored first, so an old view that isn't in rows_ now was claimed by no row.
  for (const Ref<ContentModeHelper>& old : std::exchange(rows_, shown)) {
    if (std::ranges::find(rows_, old) == rows_.end()) old->GetObject().Destroy();
  }
  // The old lines go last, when views that are paired again have already moved to new lines.
  for (const Ref<Object>& old : std::exchange(pairs_, pairs)) old->Destroy();
}

void CinemaPage::ShowFromStart(const CinemaFeed& feed) {
  Show(feed);
  // Stops a scroll that is still running, which could carry the page away from the top again.
  scroll->StopMovement();
  scroll->SetVerticalNormalizedPosition(1);
  for (const Ref<ContentModeHelper>& row : rows_) row->GoToStart();
}

void CinemaPage::WhenShown(std::function<void()> then) {
  StartRoutine([then = std::move(then)]() -> Routine {
    co_await Seconds(0.3f);
    then();
  });
}

void CinemaPage::GlideTo(int contentId) {
  const auto row = std::ranges::find_if(rows_, [&](const auto& other) { return other->Has(contentId); });
  if (row != rows_.end()) StartRoutine(GlideToRow(*row, contentId));
}

Routine CinemaPage::GlideToRow(Ref<ContentModeHelper> row, int contentId) {
  co_await ScrollRectUtil::FocusOnItemCoroutine(scroll, row->GetObject(), 1 / glideSeconds);
  row->GlideTo(contentId, glideSeconds);
  co_await Seconds(glideSeconds);
  // A new feed can destroy the row during the pause.
  if (row) row->Open(contentId);
}

void CinemaPage::OnEnable() { framesToRefresh_ = refreshFrames; }

void CinemaPage::Update() {
  if (--framesToRefresh_ > 0) return;
  framesToRefresh_ = refreshFrames;
  CinemaManager::instance->Refresh(false);
}

}  // namespace veloria
