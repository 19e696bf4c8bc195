#pragma once

#include "city/CityModels.h"
#include "engine/Describe.h"
#include "ui/lists/PooledList.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

class BasePlayer;
class CityTileController;
class Image;
class Text;

// A souvenir in the owner's list, with its number of copies. When the owner taps it, one copy is placed in the city.
class CityItemHelper : public Component {
 public:
  Ref<Image> image;
  Ref<Text> countText;

  void SetData(const CitySouvenirData& souvenir);
  bool IsFor(int souvenirId) const { return IsShown() && souvenirId_ == souvenirId; }
  void Place();
  static void Describe(Type& type);

 private:
  int souvenirId_ = 0;
};

class CitySouvenirsController : public PooledList<CitySouvenirData, CityItemHelper, &CitySouvenirData::id> {
 public:
  // Lists the souvenirs, those with the most copies first.
  void LoadSouvenirs(std::vector<CitySouvenirData> souvenirs, Reload how);
  // Lets the picture of a souvenir that is about to leave the city fly back to its place in this list.
  void TakeBack(const CityTileController& tile);
  // Finds the souvenir that the second of two quick taps is meant for. If the first tap has removed a souvenir from the
  // list, the next souvenir has moved to its place.
  std::optional<Vec2> Follow(Vec2 place) const override { return PooledList::Follow(place).value_or(place); }
};

class CityVisitorCellView : public Component {
 public:
  Ref<BasePlayer> basePlayer;

  void SetData(const ClientData& visitor);
  static void Describe(Type& type) { VELORIA_FIELDS(CityVisitorCellView, basePlayer); }
};

class CityVisitorController : public PooledList<ClientData, CityVisitorCellView, &ClientData::id> {};

// Converts the data about a player in a city's record, so that the component for players' pictures and names can show
// them.
models::RoomOnlinePlayer ToPlayer(const ClientData& player);

}  // namespace veloria
