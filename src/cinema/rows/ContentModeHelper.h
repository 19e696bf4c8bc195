#pragma once

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"

namespace veloria {

class CinemaContentController;
class CinemaMapCellView;
class CinemaMapController;
class Translation;

// A row of the cinema under its title: items, or the maps of a game on which somebody plays.
class ContentModeHelper : public Component {
 public:
  Ref<Translation> title;
  Ref<CinemaContentController> contentController;  // of items
  Ref<CinemaMapController> maps;                   // of running games
  Ref<CinemaMapCellView> onlyMap;                  // instead of them, where there is one

  // Whether this is the view of that row, whatever it has come to hold.
  bool Shows(const CinemaFeed::Row& row) const;
  void SetData(const CinemaFeed::Row& row);
  void GoToStart();

  bool Has(int contentId) const;
  void GlideTo(int contentId, float seconds);
  void Open(int contentId);

  static void Describe(Type& type);

 private:
  std::pair<std::string, int> id_;  // of items: the English title, and how many others had it before
  models::MapType game_ = models::MapType::None;
};

}  // namespace veloria
