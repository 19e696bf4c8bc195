#include "rooms/WayBack.h"

#include "base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/SecurePage.h"
#include "engine/scene/SceneFiles.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/RejoinRecord.h"
#include "games/online/entry/EntryFee.h"
#include "games/online/entry/PaidRequest.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/RejoinQuestion.h"
#include "rooms/voice/GameVoice.h"
#include "services/arrival/Arrival.h"
#include "services/backend/Social.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

// The server's answer to the question in which room it keeps a seat for the player.
struct SeatAnswer {
  OnlineData data;
  bool hasCome = false;

  bool IsDone() const { return hasCome; }
};

std::shared_ptr<SeatAnswer> AskForSeat() {
  const auto answer = std::make_shared<SeatAnswer>();
  const auto giveUp = [answer] { answer->hasCome = true; };
  const auto ask = [answer, giveUp] {
    Social::GetOnlineDataAction(
        [answer](const Post::Respond& reply) {
          answer->hasCome = true;
          log::Guard("Where a seat is kept", [&] { answer->data = OnlineData::FromJson(reply.data); });
        },
        [giveUp](const Post::Respond&) { giveUp(); });
  };
  // Before the server is asked, repeats the steps of the game's start-up that have failed, because the device may have
  // been offline until now.
  Arrival::Complete(ask, giveUp);
  return answer;
}

// The map of the interrupted game in which the player has a seat. If the map was closed meanwhile, only its id is
// known: nobody can go back to that game, but the player may get their entry fee back.
OnlineGameModeInfo MapOfSeat() {
  const std::string name = RejoinRecord::mapName.Get();
  if (const OnlineMapRecord map = MapCatalogue::FindOnlineMap(name)) return *map;
  OnlineGameModeInfo closed;
  closed.id = name;
  closed.isEnable = false;
  // If an earlier version of the game hasn't stored in which currency the player paid, assumes coins, because tickets
  // are worth more.
  closed.coinFee = true;
  return closed;
}

// If the player can't go back to a talk, gives back what they have just paid for more time there, because nobody can
// tell any more whether the talk got that time.
void ReturnLostExtraTime() {
  if (RejoinRecord::gameMode.Get() != RejoinGameModeEnum::ZoruZadaRoom || RejoinRecord::roomId.Get().empty()) {
    PaidRequest::extraTime.Return();
  }
}

}  // namespace

void WayBack::CheckRejoin() {
  // The player isn't asked about an interrupted game until the list of online tables was read.
  if (MapCatalogue::onlineGameModeInfo.empty()) return;
  isOpen_ = false;
  asking_.Stop();
  PaidRequest::prediction.Return();
  ReturnLostExtraTime();
  if (RejoinRecord::roomId.Get().empty()) {
    if (EntryFee::HasTalk()) asking_ = ui_.StartRoutine(AskForTalk());
    return;
  }
  isDue_ = true;
  asking_ = ui_.StartRoutine(AskWhileKept(MapOfSeat()));
}

bool WayBack::IsDue() const {
  const bool isAsked = isOpen_ || (isDue_ && asking_.IsRunning());
  return isAsked && !RejoinRecord::roomId.Get().empty();
}

void WayBack::OfferSeat(std::function<void()> go) {
  asking_.Stop();
  asking_ = ui_.StartRoutine(AskBefore(MapOfSeat(), std::move(go)));
}

void WayBack::LeaveSeatForFriends(std::function<void()> go) {
  const OnlineGameModeInfo map = MapOfSeat();
  if (RejoinRecord::fee.Get() == 0 && map.reward == 0 && map.cupReward == 0) {
    RejoinRecord::ResetRejoinProperties();
    return go();
  }
  for (const auto& [words, question] : questions_) {
    if (question->IsShown()) question->OnBack();
  }
  asking_.Stop();
  asking_ = ui_.StartRoutine(AskBefore(map, std::move(go), true));
}

Routine WayBack::AskBefore(OnlineGameModeInfo map, std::function<void()> go, bool areFriendsWaiting) {
  UIManager::instance->ShowLoading(true);
  const auto seat = AskForSeat();
  co_await seat;
  UIManager::instance->ShowLoading(false);
  if (map.isEnable && (!seat->data.roomId || *seat->data.roomId == RejoinRecord::roomId.Get())) {
    // The result of a game that is over comes first, since it may hold a prize.
    const bool isOver = seat->data.isGameOver;
    const Ref<RejoinQuestion> question =
        areFriendsWaiting && !isOver ? Question("rooms/comeback-or-friends") : QuestionOf(map, isOver);
    // If the player closes the question without an answer, the menu asks again later whether they want to go back to
    // their game.
    isOpen_ = !UIManager::instance->IsMenuOpen();
    question->Ask(map, std::move(go), areFriendsWaiting);
    if (!isOpen_) asking_ = ui_.StartRoutine(AskWhileKept(map, question));
    co_return;
  }
  if (seat->data.roomId) OnSeatLost(map, RejoinRecord::roomId.Get(), seat->data.runningSince);
  go();
}

Routine WayBack::AskWhileKept(OnlineGameModeInfo map, Ref<RejoinQuestion> question) {
  // How many seconds pass until the server is asked again whether it still keeps the player's seat.
  constexpr float pause = 10;
  const std::string room = RejoinRecord::roomId.Get();
  std::int64_t servicesBegan = 0;
  while (true) {
    co_await Until(
        [&] { return Application::IsReachable() && (turn_.HasCome() || (question && question->IsShown())); });
    const auto seat = AskForSeat();
    co_await seat;
    // The player has meanwhile given up their seat in the interrupted game, or plays somewhere else.
    if (RejoinRecord::roomId.Get() != room) co_return;
    servicesBegan = seat->data.runningSince;
    if (seat->data.roomId && (seat->data.roomId != room || !map.isEnable)) break;
    const bool areFriendsWaiting = question && question->areFriendsWaiting && question->IsShown();
    const bool staysOpen = areFriendsWaiting && !seat->data.isGameOver;
    if (const Ref<RejoinQuestion> due =
            seat->data.roomId && !staysOpen ? QuestionOf(map, seat->data.isGameOver) : question;
        question != due) {
      const std::function<void()> toFriends = areFriendsWaiting ? question->WayOn() : nullptr;
      if (question && question->IsShown()) question->OnBack();
      if (!turn_.HasCome()) continue;
      // Whoever has come to the secure page to talk wants to be back at their table.
      if (SecurePage::HasComeToTalk()) {
        GameVoice::roomToTalk = room;
        co_return LongRejoin(map);
      }
      question = due;
      question->Ask(map, toFriends, areFriendsWaiting);
    }
    isDue_ = false;
    co_await Seconds(pause);
  }
  if (question) question->OnBack();
  OnSeatLost(map, room, servicesBegan);
  // This call also gives back what the player has paid for in vain, such as the price of a spectator's guess about the
  // winner.
  CheckRejoin();
}

Routine WayBack::AskInLobby(OnlineGameModeInfo map) {
  const std::string room = RejoinRecord::roomId.Get();
  const auto seat = AskForSeat();
  co_await seat;
  const bool isGone = seat->data.roomId && *seat->data.roomId != room;
  if (isGone && RejoinRecord::roomId.Get() == room) OnSeatLost(map, room, seat->data.runningSince);
}

Routine WayBack::AskForTalk() {
  co_await Until([] { return Application::IsReachable(); });
  const auto seat = AskForSeat();
  co_await seat;
  if (seat->data.roomId) EntryFee::RefundLostTalks(seat->data.runningSince, ui_);
}

void WayBack::OnSeatLost(const OnlineGameModeInfo& map, const std::string& roomId, std::int64_t servicesBegan) {
  // Saves all changes in one step. Otherwise the next start could report an entry fee as lost that was already given
  // back.
  const Preferences::Hold hold;
  const bool isUndone = EntryFee::RefundLostRoom(map, roomId, servicesBegan, ui_);
  if (!isUndone && map.isEnable && map.mapType != MapType::ZoruZada) {
    ui_.ShowNotice(EntryFee::LossOf(RejoinRecord::IsPaid(roomId) ? RejoinRecord::fee.Get() : 0));
  }
  RejoinRecord::ResetRejoinProperties();
}

void WayBack::OnLobby() {
  if (!RejoinRecord::roomId.Get().empty()) asking_ = ui_.StartRoutine(AskInLobby(MapOfSeat()));
}

Ref<RejoinQuestion> WayBack::QuestionOf(const OnlineGameModeInfo& map, bool isGameOver) {
  if (map.mapType == MapType::ZoruZada) return Question("rooms/comeback-to-talk");
  return Question(isGameOver ? "rooms/comeback-to-result" : "rooms/comeback-to-game");
}

Ref<RejoinQuestion> WayBack::Question(const char* words) {
  Ref<RejoinQuestion>& question = questions_[words];
  if (!question) question = BuildPart(words, *ui_.onlineRooms).Get<RejoinQuestion>();
  return question;
}

void WayBack::LongRejoin(const OnlineGameModeInfo& map) {
  isOpen_ = true;  // the player is offered the interrupted game again if this attempt to return fails
  asking_.Stop();
  const auto rejoin = [&ui = ui_, map] {
    ui.ConnectToCategory(RejoinRecord::serverId.Get(), [&ui, map] { ui.GetOnline().games.RejoinRoom(map); });
  };
  ui_.ConnectToTable(rejoin, OnlineSession::Way::Back);
}

std::function<void()> WayBack::OnLeft(const std::string& roomId, bool isSeatKept) {
  ReturnLostExtraTime();
  // Notes whether there may be a game to which the player can go back: the one that they have just left, or an earlier
  // one in which the server still keeps a seat for them.
  isOpen_ = isSeatKept || (isOpen_ && !RejoinRecord::roomId.Get().empty());
  const Watched watched = std::exchange(watched_, {});
  return watched.roomId == roomId && !isSeatKept ? watched.back : nullptr;
}

}  // namespace veloria
