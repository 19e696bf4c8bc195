#pragma once

#include <functional>

#include "engine/Describe.h"
#include "rooms/tablelist/LiveRoomHelper.h"
#include "rooms/tablelist/VIP_Room.h"
#include "ui/lists/PooledList.h"

namespace veloria {

// If there are no tables in the list, a picture of a table for this game is shown. This function chooses the picture.
void LayEmptyTable(const ListController& list, models::MapType game);

// A list of tables. Tables for six players use a template of their own for their rows.
template <typename Row>
class RoomRows : public PooledList<ListedRoom, Row, &ListedRoom::id> {
  using Base = PooledList<ListedRoom, Row, &ListedRoom::id>;

 public:
  Ref<Row> six;
  std::function<void(const ListedRoom& room)> join;

  static void Describe(Type& type) {
    Base::Describe(type);
    VELORIA_FIELDS(RoomRows, six);
  }

 protected:
  const Ref<Row>& TemplateFor(const ListedRoom& room) const override {
    return room.meta.playersCount > 4 ? six : Base::cell;
  }
  void Show(Row& row, const ListedRoom& room) override {
    row.join = join;
    row.SetData(room);
  }
};

class VipRoomRows : public RoomRows<VIP_Room> {
 public:
  Ref<VIP_Room> talk;  // the template that is copied for each talk room in the list
  std::function<void(const ListedRoom& room)> joinUnseen;

  static void Describe(Type& type) {
    RoomRows::Describe(type);
    VELORIA_FIELDS(VipRoomRows, talk);
  }

 protected:
  const Ref<VIP_Room>& TemplateFor(const ListedRoom& room) const override {
    return room.talk ? talk : RoomRows::TemplateFor(room);
  }
  void Show(VIP_Room& row, const ListedRoom& room) override {
    row.joinUnseen = joinUnseen;
    RoomRows::Show(row, room);
  }
};
class LiveRoomRows : public RoomRows<LiveRoomHelper> {
 public:
  // Allows moderators to announce the listed games in the public chat.
  void LetPin(std::vector<RealTimeRoomInfo> list);

 protected:
  void Show(LiveRoomHelper& row, const ListedRoom& room) override {
    row.pin = pin_;
    RoomRows::Show(row, room);
  }

 private:
  // The function that announces a game in the public chat; empty if the player isn't a moderator.
  std::function<void(const ListedRoom& room)> pin_;
};

}  // namespace veloria
