#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "models/backend/Replies.h"
#include "models/room/Notices.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

struct RoomView;
struct ZoruZadaView;

inline const Words somethingWentWrong{.fa = "مشکلی در ارتباط پیش آمده :(", .en = "Something went wrong"};
inline const Words unreachable{.fa = "ارتباط با سرور ممکن نشد.\nلطفاً دوباره تلاش کنید.",
                               .en = "Cannot connect to server.\nPlease try later."};
inline const Words linkLost{.fa = "ارتباط شما با سرور قطع شد.",
                            .en = "Your connection to the server has been disconnected."};
inline const Words wrongPassword{.fa = "رمز عبور اشتباه است!", .en = "Wrong password!"};
inline const Words gameWasOver{.fa = "بازی تمام شده است!", .en = "The game is over!"};
inline const Words voiceNeedsVip{.fa = "برای استفاده از این قابلیت نیاز به اشتراک VIP دارید",
                                 .en = "You don't have a VIP membership"};
// While he waits.
inline const Words findingGame{.fa = "در جستجوی بازی", .en = "Finding game"};
inline const Words creatingGame{.fa = "ایجاد بازی", .en = "Creating game"};
inline const Words joiningGame{.fa = "در حال پیوستن به بازی", .en = "Joining game"};
inline const Words returningToGame{.fa = "در حال بازگشت به بازی ...", .en = "Returning to the game ..."};
// For a player who lets his turns pass.
inline const Words lastIdleTurn{
    .fa = "اگر نوبت بعدی را هم بازی نکنید، از بازی بیرون می‌روید",
    .en = "Play your next turn, or you are out of the game"};

// How a ping is shown: in green, yellow or red, or as no connection.
enum class PingQuality { None, Good, Fair, Bad };
constexpr PingQuality QualityOf(int milliseconds) {
  if (milliseconds < 0 || milliseconds > 10'000) return PingQuality::None;
  return milliseconds <= 400 ? PingQuality::Good : milliseconds <= 800 ? PingQuality::Fair : PingQuality::Bad;
}

// How the player goes from a table.
struct Leaving {
  bool becomesInactive = false;  // not by his own wish: the seat is kept and he may come back
  bool needsCoolDown = false;    // the map's card has to wait
  bool goesToMainMenu = false;   // else to the online lobby
  bool wasPlaying = false;       // he gave up a game that had begun
  std::string roomId = {};       // also of a room that didn't let him in
  bool operator==(const Leaving&) const = default;
};

// What online play has to show, but for the table itself. It knows no screen: whoever has one overrides what belongs to
// it. Everything is told on the main thread.
class OnlineScreens {
 public:
  virtual ~OnlineScreens() = default;

  // --- Messages ---
  // A banner that leaves by itself; a new one replaces it.
  virtual void ShowPopup(const Words& words) {}
  // The same for a player who may be looking elsewhere: it is heard, too.
  virtual void Warn(const Words& words) { ShowPopup(words); }
  // The page that covers everything while something is awaited, until other words come or the time is over.
  virtual void ShowWaitPage(const Words& words) {}
  virtual void CloseWaitPage(const Words& words, float seconds) {}
  // The door for VIP players, which opens with a sound: `go` is called after that, if he still wants to go there.
  virtual void OpenVipDoor(std::function<void()> go) { go(); }
  // It stays shut.
  virtual void RefuseVip(const Words& why) { ShowPopup(why); }
  // A seat that he has paid waits for him: `go` leads somewhere else, and is called once he gives it up.
  virtual void OfferSeat(std::function<void()> go) { go(); }
  // To be read in peace: why he may not play online, or what he has lost while he was away.
  virtual void ShowNotice(const Words& words) {}
  // A table didn't let the player in.
  virtual void ShowRefusal(const Words& why) { CloseWaitPage(why, 2); }
  // The server's word to this player; that he has to leave follows by itself.
  virtual void ShowPlayerMessage(const models::PlayerMessageData& message) {}

  // --- The connection ---
  // The link is lost and tried again, or there again.
  virtual void ShowConnecting() {}
  virtual void ShowConnected() {}
  // There is no way to the server: words, then the main menu.
  virtual void ShowTimeOut() {}
  // The server let nobody in: the maps are covered.
  virtual void ShowInternalError() {}
  // In milliseconds, -1 without a connection.
  virtual void ShowPing(int milliseconds) {}

  // --- The lobby ---
  virtual void OpenOnlinePanel() {}
  virtual void OpenVipPanel() {}
  // VIP and custom rooms to choose from.
  virtual void ShowRooms(const std::vector<RealTimeRoomInfo>& rooms) {}
  virtual void ShowCounters(const models::CounterResponse& counters) {}

  // --- The room ---
  // Everything about the room that stands around the table has changed: seats, marks, spectators, waiting room.
  virtual void ShowRoom(const RoomView& room) {}
  // The same of a Daro Rize room, from its beginning to its end.
  virtual void ShowZoruZada(const ZoruZadaView& room) {}
  // The seats are taken, the game begins in a moment.
  virtual void ShowReadyGame() {}
  // The table catches up with a game that has been going on.
  virtual void ShowSyncing(bool isSyncing) {}
  virtual void ShowLowConnection(const std::string& playerId, bool isLow) {}
  // The hakem's picker takes no tap any more.
  virtual void DisableHokmChoice() {}
  // Out of the room, for whatever reason: the table is taken down.
  virtual void OnLeft(const Leaving& leaving) {}
};

}  // namespace veloria
