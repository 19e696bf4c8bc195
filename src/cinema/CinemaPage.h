#pragma once

#include <functional>

#include "engine/Component.h"
#include "engine/ui/MovingKeys.h"

namespace veloria {

class CinemaFeed;
class ContentModeHelper;
class PreviewModeHelper;
class ScrollRect;

// The cinema's page: large cards that change by themselves at the top, and rows of films, news and running games below.
class CinemaPage : public Component, public MovingKeys {
 public:
  Ref<ScrollRect> scroll;
  Ref<Object> contents;  // the column on the cinema's page that holds the carousel of large cards and the rows below it
  Ref<PreviewModeHelper> carousel;

  void Show(const CinemaFeed& feed);
  void ShowFromStart(const CinemaFeed& feed);
  void WhenShown(std::function<void()> then);
  // Scrolls the cinema's page to a film or news item and opens it.
  void GlideTo(int contentId);

  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  // Shows the cinema's content on the page. If the player has scrolled down, the rows that they see stay in place.
  void Fill(const CinemaFeed& feed);
  Routine GlideToRow(Ref<ContentModeHelper> row, int contentId);

  std::vector<Ref<ContentModeHelper>> rows_;
  std::vector<Ref<Object>> pairs_;  // lines of the cinema's page that hold two short rows side by side
  bool hasCarousel_ = false;
  int framesToRefresh_ = 0;
};

}  // namespace veloria
