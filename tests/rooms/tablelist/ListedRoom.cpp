/*
 * Checks which online tables are offered to a player who wants to join or to watch, and in which
 * order. The tables are made with SomeRoom, turned into the server's form, and read back by Read()
 * for the player "me", so the packing of the data is tested along with the choice.
 */
#include "rooms/tablelist/ListedRoom.h"

#include "tests/rooms/tablelist/Rooms.h"

namespace veloria {
namespace {

using models::RoomState;

// Reads the server's list of online tables, and leaves out tables whose data can't be read.
std::vector<ListedRoom> Read(const std::vector<RealTimeRoomInfo>& rooms) {
  std::vector<ListedRoom> read;
  for (const RealTimeRoomInfo& info : rooms) {
    // Reading gives nothing for a table with broken data, and the loop goes on with the next one.
    if (auto room = ListedRoom::Read(info, "me")) read.push_back(*std::move(room));
  }
  return read;
}

std::vector<std::string> Names(const std::vector<ListedRoom>& rooms) {
  std::vector<std::string> names;
  for (const ListedRoom& room : rooms) names.push_back(room.id);
  return names;
}

TEST(ListedRoom, ThePlayerSeesWhereTheyCanJoinTheFullestFirst) {
  SomeRoom removed("removed", RoomState::Waiting, {"a"});
  removed.meta.kickedPlayerInWaiting = {models::Text("me")};
  SomeRoom withoutPlace("without place", RoomState::Waiting, {"a", "b", "c"});
  // Has the same three people as the table for beginners. Only the number of places, 4 instead of
  // 15, keeps it off the list.
  withoutPlace.places = 4;
  SomeRoom forBeginners("for beginners", RoomState::Waiting, {"a", "b", "c"});
  forBeginners.meta.haveFirstPlayAi = true;
  RealTimeRoomInfo unreadable = SomeRoom("unreadable", RoomState::Waiting, {"a"});
  // Breaks the data after the conversion, because SomeRoom itself writes readable JSON.
  unreadable.properties["room_meta_data"] = "{nonsense";

  const std::vector<ListedRoom> rooms =
      Read({SomeRoom("one waits", RoomState::Waiting, {"a"}), unreadable,
            SomeRoom("two wait", RoomState::Waiting, {"a", "b"}), removed, withoutPlace,
            SomeRoom("strangers play", RoomState::Started, {"a", "b", "c", "d"}),
            SomeRoom("own", RoomState::Started, {"a", "b", "c", "me"}).Without("me"),
            SomeRoom("over", RoomState::Ended, {"a", "b", "c", "me"}).Without("me"), forBeginners});
  // The held table comes first although its game has started. The others follow by their number of
  // people: three, two, one. "over" has the same people as "own", but its game has ended.
  EXPECT_THAT(Names(RoomsToJoin(rooms, {.id = "me", .heldRoom = "own"})),
              testing::ElementsAre("own", "for beginners", "two wait", "one waits"));
  // A beginner gets only tables with `haveFirstPlayAi`, even where others have room.
  EXPECT_THAT(Names(RoomsToJoin(rooms, {.id = "me", .isBeginner = true})), testing::ElementsAre("for beginners"));
}

TEST(ListedRoom, ASpectatorSeesOthersGamesTheMostWatchedFirst) {
  const std::vector<ListedRoom> rooms = Read(
      {SomeRoom("quiet", RoomState::Started, {"a", "b", "c", "d"}, 1), SomeRoom("waiting", RoomState::Waiting, {"a"}),
       SomeRoom("own", RoomState::Started, {"a", "b", "c", "me"}, 9).Without("me"),
       SomeRoom("popular", RoomState::Started, {"a", "b", "c", "d"}, 3)});
  // "own" has nine visitors and would come first if it weren't left out. "waiting" has no game to
  // watch yet.
  const std::vector<ListedRoom> shown = RoomsToWatch(rooms);
  EXPECT_THAT(Names(shown), testing::ElementsAre("popular", "quiet"));
  EXPECT_EQ(shown.front().visitors, 3);
}

}  // namespace
}  // namespace veloria
