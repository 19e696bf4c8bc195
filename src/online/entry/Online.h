#pragma once

#include "engine/World.h"
#include "online/entry/OnlineGameManager.h"
#include "online/entry/OnlineSession.h"
#include "online/entry/SeatActions.h"
#include "online/room/OnlineEventManager.h"

namespace veloria {

// All of online play for one player, put together. It lives from construction to destruction.
class Online {
 public:
  explicit Online(OnlineScreens& screens, RevavIzodaroRealTime& service = RevavIzodaroRealTime::Get())
      : core(service, screens), calls(service), seats(screens) {
    Object& object = Object::Create("online");
    World::Get().Keep(object);
    events_ = object.Add<OnlineEventManager>();
    events_->Begin(core, engines, room, actions);
  }
  ~Online() {
    if (!events_) return;  // the world has ended before
    events_->GetObject().SetActive(false);
    events_->GetObject().Destroy();
  }
  Online(const Online&) = delete;

  OnlineCoreManager core;
  RoomCalls calls;
  OnlineRoomManager room{core, calls};
  RoomEngines engines{room};
  OnlineActionsManager actions{core, engines};
  OnlineSession session{core, actions};
  OnlineGameManager games{core, room, actions};
  SeatActions seats;

 private:
  Ref<OnlineEventManager> events_;
};

}  // namespace veloria
