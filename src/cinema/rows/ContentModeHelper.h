#pragma once

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"

namespace veloria {

class CinemaContentController;
class CinemaMapCellView;
class CinemaMapController;
class Translation;

// A row of the cinema with a title. It shows films and news items, or the maps on which a game is being played.
class ContentModeHelper : public Component {
 public:
  Ref<Translation> title;
  Ref<CinemaContentController> contentController;  // shows a row of films and news items
  Ref<CinemaMapController> maps;                   // shows a row of maps
  Ref<CinemaMapCellView> onlyMap;                  // shows the map of a row that has only one

  // Whether this object shows the given row of the cinema, even if the row's content has changed.
  bool Shows(const CinemaFeed::Row& row) const;
  void SetData(const CinemaFeed::Row& row);
  void GoToStart();

  bool Has(int contentId) const;
  void GlideTo(int contentId, float seconds);
  void Open(int contentId);

  static void Describe(Type& type);

 private:
  // Identifies a row of films and news items by its English title, and by the number of earlier rows with the same
  // title.
  std::pair<std::string, int> id_;
  models::MapType game_ = models::MapType::None;
};

}  // namespace veloria
