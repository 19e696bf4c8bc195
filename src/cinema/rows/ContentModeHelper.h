#pragma once

#include "cinema/CinemaFeed.h"
#include "engine/Component.h"

namespace veloria {

class CinemaContentController;
class CinemaMapCellView;
class CinemaMapList;
class Translation;

// A row on the cinema's page, with a title. It shows either films and news, or the maps on which a certain game is
// being played now.
class ContentModeHelper : public Component {
 public:
  Ref<Translation> title;
  Ref<CinemaContentController> contentController;  // the cards in a row of the cinema's page that shows films and news
  // In a row of the cinema's page that shows running games: the list of the maps on which they are played.
  Ref<CinemaMapList> maps;
  // In a row of the cinema's page that shows running games: the map, if they are all played on the same one.
  Ref<CinemaMapCellView> onlyMap;

  // Whether this object already shows the given row of the cinema's page, perhaps with older content.
  bool Shows(const CinemaFeed::Row& row) const;
  void SetData(const CinemaFeed::Row& row);
  void GoToStart();

  bool Has(int contentId) const;
  void GlideTo(int contentId, float seconds);
  void Open(int contentId);

  static void Describe(Type& type);

 private:
  // The row's English title, and how many rows above it have the same title. Together they identify the row.
  std::pair<std::string, int> id_;
  models::MapType game_ = models::MapType::None;
};

}  // namespace veloria
