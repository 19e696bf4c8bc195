#pragma once

#include <vector>

#include "engine/Component.h"
#include "progression/Challenge.h"

namespace veloria {

// The offline games and maps as the server tunes them, as part of GameManager. The game ships maps of its own, so that
// there is something to play before the first configuration has come.
class MapCatalogue {
 public:
  // Reads the catalogue and builds the offline lobby.
  void GameInit();
  // Brings the maps in line with the player's coins and level: fees that are too high are red, locks open.
  void MapActivate();

  // The way from a map's card to its game waits here, for as long as the player is asked whether to enter.
  RoutineHandle waitPopup;
  bool mapAccept = false;
  void AcceptMapEnter() { mapAccept = true; }

  static void Describe(Type& type);

 private:
  void ReadMaps(const std::vector<Challenge>& records);
};

}  // namespace veloria
