/*
 * Passes the developers' switches on to the online games: the server choice goes into OnlineDoor
 * when tapped, the others into a map when Apply is called.
 */
#include "rooms/lobby/SevenDevilsOptions.h"

#include "engine/Describe.h"
#include "engine/ui/Toggle.h"
#include "games/maps/OnlineDoor.h"

namespace veloria {

VELORIA_COMPONENT(SevenDevilsOptions)

void SevenDevilsOptions::Describe(Type& type) {
  VELORIA_FIELDS(SevenDevilsOptions, isTest, vip, isRevavIzodaroRoom, haveVisitor, startRoomManually);
  VELORIA_OPERATIONS(SevenDevilsOptions, OnclickServerCheck);
}

void SevenDevilsOptions::OnclickServerCheck() { OnlineDoor::isTest = isTest->IsOn(); }

void SevenDevilsOptions::Apply(OnlineGameModeInfo& map) const {
  // Other games keep their settings. Below, a switch that is off also clears its setting.
  if (!IsShedding(map.mapType)) return;
  map.vip = vip->IsOn();
  map.isRevavIzodaroRoom = isRevavIzodaroRoom->IsOn();
  map.haveVisitor = haveVisitor->IsOn();
  map.startRoomManually = startRoomManually->IsOn();
}

}  // namespace veloria
