#pragma once

#include "engine/Component.h"
#include "engine/ui/MovingKeys.h"

namespace veloria {

class CinemaFeed;
class ContentModeHelper;
class PreviewModeHelper;
class ScrollRect;

// The page of the cinema, with the carousel and the rows of the feed below it.
class CinemaPage : public Component, public MovingKeys {
 public:
  Ref<ScrollRect> scroll;
  Ref<Object> contents;  // the column that holds the carousel and the rows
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
  // Fills the page with the cinema's feed. A player who has scrolled down goes on seeing the same row in the same
  // place.
  void Fill(const CinemaFeed& feed);
  Routine GlideToRow(Ref<ContentModeHelper> row, int contentId);

  std::vector<Ref<ContentModeHelper>> rows_;
  std::vector<Ref<Object>> pairs_;  // lines of the cinema's page that hold two rows side by side
  bool hasCarousel_ = false;
  int framesToRefresh_ = 0;
};

}  // namespace veloria
