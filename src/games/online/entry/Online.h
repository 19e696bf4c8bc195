#pragma once

#include "engine/World.h"
#include "games/online/core/RejoinRecord.h"
#include "games/online/entry/EntryFee.h"
#include "games/online/entry/OnlineGameManager.h"
#include "games/online/entry/OnlineSession.h"
#include "games/online/entry/PaidRequest.h"
#include "games/online/entry/SeatActions.h"
#include "games/online/room/OnlineEventManager.h"
#include "games/online/zoruzada/OnlineZoruZadaRoomManager.h"

namespace veloria {

// Creates and connects all objects that online play needs. Online play is available as long as this object exists.
class Online {
 public:
  explicit Online(OnlineScreens& screens, RevavIzodaroRealTime& service = RevavIzodaroRealTime::Get())
      : core(service, screens), calls(service), seats(screens) {
    Object& object = Object::Create("online");
    World::Get().Keep(object);
    events_ = object.Add<OnlineEventManager>();
    events_->Begin(core, engines, room, actions);
    engines.AddEngine(zoruZada);
    // When a talk room opens, takes the fee from the player who has created it; guests pay nothing. If the creator
    // isn't in the list of members yet, they are coming back to the room, and have already paid.
    zoruZada.onStarted = [this](const ZoruZadaView& view) {
      const std::string& player = view.now.localPlayerId;
      if (view.state.creatorId != player || !games.Info()) return;
      if (view.FindPlayer(player)) {
        EntryFee::Pay(*games.Info(), view.now.roomId, core.service.LastServerTime(), view.state.endAtInUnix);
      } else if (!RejoinRecord::IsPaid(view.now.roomId)) {
        // Remembers that the fee for this talk room is paid, so that its creator never pays twice.
        RejoinRecord::NotePaid(view.now.roomId);
      }
    };
    zoruZada.onFollowed = [](const ZoruZadaView& view, bool isAnswered) {
      PaidRequest::extraTime.CheckProlonged(view.now.roomId, view.state.endAtInUnix, isAnswered);
    };
  }
  ~Online() {
    if (!events_) return;  // nothing to do if all objects of the game were already destroyed
    events_->GetObject().SetActive(false);
    events_->GetObject().Destroy();
  }
  Online(const Online&) = delete;

  OnlineCoreManager core;
  RoomCalls calls;
  OnlineRoomManager room{core, calls};
  OnlineZoruZadaRoomManager zoruZada{core, calls};
  RoomEngines engines{room};
  OnlineActionsManager actions{core, engines};
  OnlineSession session{core, actions};
  OnlineGameManager games{core, room, actions};
  SeatActions seats;

 private:
  Ref<OnlineEventManager> events_;
};

}  // namespace veloria
