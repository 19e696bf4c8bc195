/*
 * Connects two buttons, a page number and a row of dots to a ListView. The present page isn't
 * stored as a state of its own: Page derives it from the list's scroll position, so dragging the
 * list and tapping the buttons lead to the same display. Update compares the result with `shown_`
 * and calls Show only after a change.
 */
#include "ui/lists/scrolling/PageTurner.h"

#include "engine/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(PageTurner)

void PageTurner::Describe(Type& type) {
  VELORIA_FIELDS(PageTurner, list, turner, previous, next, dots, star, pageText, totalPage);
  VELORIA_OPERATIONS(PageTurner, Previous, Next);
}

// The index of the last page, counted from 0. It is 0 for a list without a source or cells, which
// keeps the range in Turn valid.
int PageTurner::LastPage() const { return list->Source() ? std::max(list->Source()->CellCount(*list) - 1, 0) : 0; }

int PageTurner::Page() const {
  // With five pages, LastPage is 4; a position of 0.6 gives 2.4, which is rounded to page 2, the
  // third one.
  return static_cast<int>(std::lround(Clamp01(list->Position()) * static_cast<float>(LastPage())));
}

void PageTurner::Turn(int step) {
  constexpr float seconds = 0.25f;
  list->JumpTo(std::clamp(Page() + step, 0, LastPage()), {.countsGap = false, .seconds = seconds});
}

void PageTurner::Update() {
  const int page = Page();
  previous->interactable = page > 0;
  next->interactable = page < LastPage();
  const std::pair now{page, PageCount()};
  // `shown_` starts with a count of 0, but PageCount is at least 1, so the first Update fills the
  // display.
  if (std::exchange(shown_, now) != now) Show(page);
}

void PageTurner::Show(int page) {
  const int count = PageCount();
  turner->SetActive(count > 1);
  star->SetSiblingIndex(page);
  const std::vector<Object*> places = dots->Children();
  const int room = static_cast<int>(places.size());
  for (int i = 0; i < room; ++i) places[static_cast<std::size_t>(i)]->SetActive(i < count);
  dots->SetActive(count <= room);
  const std::string number = std::to_string(page + 1);
  const std::string total = std::to_string(count);
  pageText->Set({.fa = "صفحهٔ " + number + " از " + total, .en = "Page " + number + " of " + total});
}

}  // namespace veloria
