#pragma once

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"

namespace veloria {

class CinemaContentController;
class CinemaMapCellView;
class CinemaMapController;
class Translation;

// A row of the cinema with a title. It shows items, or the maps on which a game is being played.
class ContentModeHelper : public Component {
 public:
  Ref<Translation> title;
  Ref<CinemaContentController> contentController;  // for a row of items
  Ref<CinemaMapController> maps;                   // for a row of maps
  Ref<CinemaMapCellView> onlyMap;                  // used if there is only one map

  // Whether this object shows the given row, even if the row's content has changed.
  bool Shows(const CinemaFeed::Row& row) const;
  void SetData(const CinemaFeed::Row& row);
  void GoToStart();

  bool Has(int contentId) const;
  void GlideTo(int contentId, float seconds);
  void Open(int contentId);

  static void Describe(Type& type);

 private:
  // Identifies a row of items by its English title, and by the number of earlier rows with the same title.
  std::pair<std::string, int> id_;
  models::MapType game_ = models::MapType::None;
};

}  // namespace veloria
