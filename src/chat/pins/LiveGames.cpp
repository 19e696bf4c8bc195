/*
 * Looks for a running game to pin: asks the real-time service for rooms of one game mode, waits
 * for the list in a routine, picks the room with the most spectators and turns its data into a
 * notice. The routine runs on ChatManager, and each failure on the way ends in a message to the
 * player instead of a call of `onPin`.
 */
#include "chat/pins/LiveGames.h"

#include "chat/ChatManager.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/RoomRecords.h"
#include "games/online/entry/OnlineGameManager.h"
#include "games/online/room/RoomOptionUtil.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"
#include "services/backend/VelorServices.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

// Returns -1 if the room has no readable list of players, which callers tell apart from 0, a game
// that nobody watches.
int CountVisitors(const RealTimeRoomInfo& room) {
  const RoomRecords records(room.properties);
  const auto* const players = records.Find<models::RoomPlayersData>();
  if (!players) return -1;
  return static_cast<int>(std::ranges::count(players->onlinePlayers, models::OnlinePlayerType::Visitor,
                                             &models::RoomOnlinePlayer::playerType));
}

// Waits until the server has sent a list of game rooms, and keeps that list.
class Answer final : public IDataCallbacks {
 public:
  // The service holds a reference to this object from here until the destructor takes it back. A
  // copy would never have been registered, so copying is forbidden.
  Answer() { RevavIzodaroRealTime::Get().callbacks.AddCallbackTarget(*this); }
  Answer(const Answer&) = delete;
  ~Answer() { RevavIzodaroRealTime::Get().callbacks.RemoveCallbackTarget(*this); }
  void OnRoomListReceived(const std::vector<RealTimeRoomInfo>& roomList) override {
    // Only the first list counts. Later ones are ignored, so pointers into `rooms` stay valid
    // while the answer lives.
    if (!rooms) rooms = roomList;
  }

  std::optional<std::vector<RealTimeRoomInfo>> rooms;
};

// The routine shares ownership of the answer, which keeps it registered with the service until the
// waiting is over.
Routine Wait(std::shared_ptr<Answer> answer, LiveGames::OnPin onPin) {
  constexpr float longest = 10;  // how many seconds to wait for the server's list of game rooms
  co_await SecondsOr(longest, [answer] { return answer->rooms.has_value(); });
  if (!answer->rooms) co_return TellOfBadLink();
  const RealTimeRoomInfo* const room = LiveGames::MostWatched(*answer->rooms);
  const std::optional<PinData> pin = room ? LiveGames::MakePin(*room) : std::nullopt;
  if (pin) {
    onPin(*pin);
  } else if (room) {
    // A room was found, but it lacks some of the data that the notice needs.
    TellOfBadLink();
  } else {
    Tell({.fa = "بازی در این میز پیدا نشد", .en = "No game found at this table"});
  }
}

}  // namespace

const RealTimeRoomInfo* LiveGames::MostWatched(const std::vector<RealTimeRoomInfo>& rooms) {
  const RealTimeRoomInfo* best = nullptr;
  // Starting at -1 lets a game without spectators win, but not a room with unreadable players. Of
  // equals the first stays: with counts -1, 2, 2 the second room is chosen.
  int most = -1;
  for (const RealTimeRoomInfo& room : rooms) {
    const int visitors = CountVisitors(room);
    if (visitors > most) {
      best = &room;
      most = visitors;
    }
  }
  return best;
}

std::optional<PinData> LiveGames::MakePin(const RealTimeRoomInfo& room) {
  const RoomRecords records(room.properties);
  const auto* const meta = records.Find<models::RoomMetaData>();
  const auto* const round = records.Find<models::RoomRoundData>();
  const auto mode = room.properties.find("game_mode");
  if (!meta || !round || CountVisitors(room) < 0 || mode == room.properties.end()) return {};
  Json seated = Json::List();
  for (const models::RoomOnlinePlayer& player : meta->orderedRoomOnlinePlayers) {
    // Each player goes through text to become a Json value; LiveGamePin turns the entries back
    // into players in the same order.
    seated.Add(Json::Parse(models::ToString(player)));
  }
  return PinData::Make(PinType::LiveGame, {{"title", "نبرد تن به تن"},
                                           {"title_en", "VS"},
                                           {"info", "یک مسابقه خفن در " + mode->second + " درحال برگزاری هست"},
                                           {"info_en", "a Competition is Taking Place in " + mode->second},
                                           {"id", room.id},
                                           {"game_mode", mode->second},
                                           {"players", seated},
                                           {"team_a_score", round->teamARoundScore},
                                           {"team_b_score", round->teamBRoundScore},
                                           {"visitor_count", CountVisitors(room)}});
}

void LiveGames::Find(const std::string& gameMode, OnPin onPin) {
  RevavIzodaroRealTime& service = RevavIzodaroRealTime::Get();
  if (!service.IsConnected()) {
    return Tell({.fa = "به دلیل عدم اتصال به ولور نتورک، امکان پین کردن وجود ندارد",
                 .en = "You can't pin because RevavIzodaro isn't connected"});
  }
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(gameMode);
  // Created before the request is sent, so that the list can't arrive while nobody listens. If the
  // request fails, the answer is released on return and so unregisters itself.
  const auto answer = std::make_shared<Answer>();
  const char* const publisher = VelorServicesSetting::NameOf(VelorServices::Setting().publisher);
  if (!map || !service.FindRooms(GetRoomClass(KindOf(*map).roomType),
                                 {{"have_visitor", "True"}, {"game_mode", gameMode}, {"publisher", publisher}})) {
    return TellOfBadLink();
  }
  ChatManager::instance->StartRoutine(Wait(answer, std::move(onPin)));
}

}  // namespace veloria
