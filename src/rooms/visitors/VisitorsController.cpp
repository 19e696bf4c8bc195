#include "rooms/visitors/VisitorsController.h"

#include "engine/draw/Image.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(VisitorCell)
VELORIA_COMPONENT(VisitorsController)

void VisitorCell::SetData(const models::RoomOnlinePlayer& person) {
  BasePlayer& face = GetObject().Get<BasePlayer>();
  // If this cell of the list has shown another spectator before, hides the smiley that they had sent.
  if (face.playerId != person.playerId) face.reactionImage->GetObject().SetActive(false);
  face.PlayerSetup(person, {});
}

void VisitorsController::ShowReaction(const std::string& playerId, const Picture& reaction) {
  for (VisitorCell* const shown : GetObject().AllBelow<VisitorCell>()) {
    BasePlayer& face = shown->GetObject().Get<BasePlayer>();
    if (face.playerId == playerId && face.IsShown()) face.ShowReaction(reaction);
  }
}

}  // namespace veloria
