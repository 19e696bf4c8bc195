#pragma once

#include "cinema/CinemaFeed.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Image;
class Translation;

// The card of a map on which somebody is playing now. A tap opens the list of these tables.
class CinemaMapCellView : public Component {
 public:
  Ref<Image> picture;
  Ref<Translation> name;

  void SetData(const CinemaFeed::Map& map);
  void OpenLiveRooms();
  static void Describe(Type& type);

 private:
  std::string gameMode_;
};

class CinemaMapList : public PooledList<CinemaFeed::Map, CinemaMapCellView, &CinemaFeed::Map::name> {};

}  // namespace veloria
