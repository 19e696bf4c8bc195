#pragma once

#include "city/CityModels.h"
#include "lists/PooledList.h"
#include "seats/BasePlayer.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;

// A souvenir in the list, with its number of copies. When the owner taps it, one copy goes into the city.
class CityItemHelper : public Component {
 public:
  Ref<Image> image;
  Ref<Text> countText;

  void SetData(const CitySouvenirData& souvenir);
  void Place();
  static void Describe(Type& type);

 private:
  int souvenirId_ = 0;
};

class CitySouvenirsController : public PooledList<CitySouvenirData, CityItemHelper, &CitySouvenirData::id> {
 public:
  // Lists the souvenirs, those with the most copies first.
  void LoadSouvenirs(std::vector<CitySouvenirData> souvenirs, Reload how);
  // A player who goes on tapping where the last copy of a souvenir was means the souvenir that has moved there.
  std::optional<Vec2> Follow(Vec2 place) const override { return PooledList::Follow(place).value_or(place); }
};

class CityVisitorCellView : public Component {
 public:
  Ref<BasePlayer> basePlayer;

  void SetData(const ClientData& visitor);
  static void Describe(Type& type) { type.Field("basePlayer", &CityVisitorCellView::basePlayer); }
};

class CityVisitorController : public PooledList<ClientData, CityVisitorCellView, &ClientData::id> {};

// How a player from a city's reply looks in a seat.
models::RoomOnlinePlayer SeatOf(const ClientData& player);

}  // namespace veloria
