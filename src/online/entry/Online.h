#pragma once

#include "engine/World.h"
#include "online/core/RejoinRecord.h"
#include "online/entry/EntryFee.h"
#include "online/entry/OnlineGameManager.h"
#include "online/entry/OnlineSession.h"
#include "online/entry/PaidWish.h"
#include "online/entry/SeatActions.h"
#include "online/room/OnlineEventManager.h"
#include "online/zoruzada/OnlineZoruZadaRoomManager.h"

namespace veloria {

// All of online play for one player, put together. Online play lasts as long as this object.
class Online {
 public:
  explicit Online(OnlineScreens& screens, RevavIzodaroRealTime& service = RevavIzodaroRealTime::Get())
      : core(service, screens), calls(service), seats(screens) {
    Object& object = Object::Create("online");
    World::Get().Keep(object);
    events_ = object.Add<OnlineEventManager>();
    events_->Begin(core, engines, room, actions);
    engines.AddEngine(zoruZada);
    // Takes the fee for a talk room from its maker; the others are guests. A maker who has left the room and comes back
    // isn't yet among its members here.
    zoruZada.onStarted = [this](const ZoruZadaView& view) {
      const std::string& player = view.now.localPlayerId;
      if (view.state.creatorId != player || !games.Info()) return;
      if (view.FindPlayer(player)) {
        EntryFee::Pay(*games.Info(), view.now.roomId, core.service.LastServerTime(), view.state.endAtInUnix);
      } else if (!RejoinRecord::IsPaid(view.now.roomId)) {
        RejoinRecord::NotePaid(view.now.roomId);  // this was paid long ago; the player may have to come back once more
      }
    };
    zoruZada.onFollowed = [](const ZoruZadaView& view, bool isAnswered) {
      PaidWish::extraTime.Follow(view.now.roomId, view.state.endAtInUnix, isAnswered);
    };
  }
  ~Online() {
    if (!events_) return;  // the world, and everything in it, has ended before this object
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
