/*
 * Turns the player's wish for a room into requests to the service, and handles refusals and lost
 * connections. A new wish replaces the stored recipe in the core and raises wish_, so that a room
 * list for an older wish is ignored. A random search asks for a list, filters it, and then joins a
 * drawn room or creates one. Requests only report that they were sent; failures come later through
 * the callbacks, and most of them remove the player from the room before a message is shown. The
 * connection callbacks work together through hasHostLeft_, isOutdated_ and lostWish_, which one
 * callback sets and a later one reads and clears.
 */
#include "games/online/room/OnlineActionsManager.h"

#include "base/FindBy.h"
#include "base/Words.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "games/online/core/DebugUtil.h"
#include "games/online/core/RejoinRecord.h"
#include "games/online/room/RoomOptionUtil.h"
#include "net/realtime/chat/RevavIzodaroChat.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"

namespace veloria {

using models::MapType;
using models::RoomType;
using net::PlayerState;
using Codes = net::RevavIzodaroErrorCodes;

namespace {

constexpr const char* actionsName = "OnlineActionsManager";

// Who can be the opponent in each kind of duel: anybody, only members of other clans, or only members of the player's
// own clan.
enum class Opponents { Anybody, OtherClans, OwnClan };
// CanMeet throws for a duel whose name has no row here, so a new duel has to be added to this
// table. Names are compared exactly with the recipe's game mode.
constexpr std::pair<std::string_view, Opponents> duels[] = {{"GlobalDuel", Opponents::Anybody},
                                                            {"GlobalDuelV2", Opponents::Anybody},
                                                            {"HokmDuel", Opponents::OtherClans},
                                                            {"FourStonesDuel", Opponents::OtherClans},
                                                            {"ClassicLudoDuel", Opponents::OtherClans},
                                                            {"PrivateDuel", Opponents::OwnClan},
                                                            {"PrivateHokmDuel", Opponents::OwnClan},
                                                            {"PrivateFourStonesDuel", Opponents::OwnClan},
                                                            {"PrivateClassicLudoDuel", Opponents::OwnClan}};

// Whether members of one clan play with each other on this map.
bool IsForOwnClan(std::string_view map) {
  // A map without a row isn't a duel, so the answer for it is false.
  const auto* const duel = FindBy(duels, &std::pair<std::string_view, Opponents>::first, map);
  return duel && duel->second == Opponents::OwnClan;
}

// Decides by the categories of the recipe, not by the names in the table above. Both have to
// agree: what counts as a duel here needs a row there.
bool IsDuel(const models::OnlineGameModeData& recipe) {
  const bool isHokm = recipe.categoryType == MapType::Hokm || recipe.categoryType == MapType::HokmThree;
  return (isHokm && recipe.categorySubType == MapType::Duel) || recipe.categoryType == MapType::ClanWars;
}

}  // namespace

// --- Rooms ---

bool OnlineActionsManager::Ask(const char* operation, const std::function<bool()>& request) {
  // Stays false if the request throws, so an exception and a request that can't be sent take the
  // same way out below. Only isWell tells them apart.
  bool isSent = false;
  const bool isWell = DebugUtil::Guard(actionsName, operation, [&] { isSent = request(); });
  DebugUtil::LogNormal(actionsName, operation, isSent ? "Done!" : "Fail!");
  if (isSent) return true;
  core_.screens.ShowPopup(somethingWentWrong);
  // After an exception the player goes to the main menu. If the request merely couldn't be sent,
  // they are removed without that.
  engines_.Present().KickPlayerOut({.goesToMainMenu = !isWell});
  return false;
}

// Stores the callback only after the request was sent. Lists are matched to callbacks by order
// alone, so a callback without a request would receive the list meant for the next one.
bool OnlineActionsManager::FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) {
  if (!core_.service.FindRooms(roomClass, properties)) return false;
  questions_.push_back(std::move(onRooms));
  return true;
}

// The returned reference points into the stored recipe and is valid only until that is replaced or
// reset. The parameter is a copy, so a caller may pass the stored recipe itself to repeat a
// search.
models::OnlineGameModeData& OnlineActionsManager::ReplaceRequest(models::OnlineGameModeData recipe) {
  ++wish_;
  RejoinRecord::isRealTimeRoom.Set(true);
  return core_.currentGameModeData.emplace(std::move(recipe));
}

// The callback keeps the number of its wish. If the list for wish 4 arrives after the player has
// asked for something else, wish_ is 5 and the list is dropped.
void OnlineActionsManager::FindRandomRoom(models::OnlineGameModeData recipe) {
  const models::OnlineGameModeData& wanted = ReplaceRequest(std::move(recipe));
  RoomProperties properties = {{"game_mode", wanted.gameMode}, {"publisher", wanted.publisher}};
  if (wanted.bringsCompany) properties[models::bringsCompany] = "True";
  Ask("FindRandomRoom", [&] {
    return FindRooms(GetRoomClass(wanted.roomType), properties, [this, wish = wish_](const auto& rooms) {
      if (wish == wish_) ChooseRoom(rooms);
    });
  });
}

void OnlineActionsManager::ChooseRoom(const std::vector<RealTimeRoomInfo>& rooms) {
  if (!core_.currentGameModeData) return;  // the player has stopped searching for a game, so no room is chosen
  std::vector<const RealTimeRoomInfo*> fitting;
  // Players up to this level skip the list and get a room of their own. With a limit of 5, a
  // player of level 5 creates a room, and one of level 6 looks for others first.
  const bool meetsOthers = core_.describePlayer().level > core_.settings.onlineMaxLevelAi;
  if (meetsOthers) {
    // CanMeet throws for an unknown duel or a player without a clan. One such exception ends the
    // whole choice, even if fitting rooms were found before it.
    const bool isWell = DebugUtil::Guard(actionsName, "OnRoomListReceived", [&] {
      for (const RealTimeRoomInfo& room : rooms) {
        if (CanMeet(room)) fitting.push_back(&room);
      }
    });
    if (!isWell) {
      core_.screens.ShowPopup(somethingWentWrong);
      return engines_.Present().KickPlayerOut({.goesToMainMenu = true});
    }
  }
  // Has to return before the draw, because an empty list has no element to pick. This is also how
  // players of a low level come to their own room.
  if (fitting.empty()) return Create("OnJoinRandomFailed");
  const int drawn = World::Get().random.Range(0, static_cast<int>(fitting.size()));
  const std::string id = fitting[static_cast<std::size_t>(drawn)]->id;
  Ask("JoinNormalRandomRoom", [&] { return core_.service.JoinRoom(id); });
}

// Needs a stored recipe, which ChooseRoom checks before it calls this. Rooms without readable meta
// data and rooms that no longer wait for players are refused first, whatever the kind of game.
bool OnlineActionsManager::CanMeet(const RealTimeRoomInfo& room) const {
  const RoomRecords records(room.properties);
  const auto* const meta = records.Find<models::RoomMetaData>();
  if (!meta || meta->roomState != models::RoomState::Waiting) return false;
  const models::OnlineGameModeData& wanted = *core_.currentGameModeData;
  // Among the tables that players make, friends who go on together only want one like their own.
  if (wanted.bringsCompany && (meta->startRoomManually || meta->roomFee != wanted.fee)) return false;
  // Outside duels, strangers are only sent to rooms that are public and have no password.
  if (!IsDuel(wanted)) return !room.isPrivate && meta->roomPassword.empty();

  const auto duel = std::ranges::find(duels, wanted.gameMode, [](const auto& entry) { return entry.first; });
  if (duel == std::end(duels)) throw Error("There is no duel \"" + wanted.gameMode + "\"");
  // Here the clans don't matter, but the room must have been made for the very same duel.
  if (duel->second == Opponents::Anybody) {
    const std::string* const mode = records.TextOf("game_mode");
    return mode && *mode == wanted.gameMode;
  }
  // Without a clan of their own, the player can't be compared with the room's clan, so this is an
  // error and not just a room that doesn't fit.
  const models::Text ownClan = core_.describePlayer().clanId;
  if (ownClan.empty()) throw Error("Who has no clan can't fight for it");
  const std::string* const clan = records.TextOf("clan_id");
  // Both sides have to agree. For a duel within the clan the right side is true, so the clans must
  // be equal; for a duel between clans it is false, so they must differ. A room of the player's
  // own clan thus fits PrivateDuel but not HokmDuel. A room without a clan fits neither.
  return clan && (*clan == ownClan) == (duel->second == Opponents::OwnClan);
}

void OnlineActionsManager::CreateRoom(models::OnlineGameModeData recipe) {
  ReplaceRequest(std::move(recipe));
  Create("CreateRoom");
}

// Works on the stored recipe, so ReplaceRequest must have run before. A random search that finds
// no room ends here too; the operation's name only tells the two ways apart in the log.
void OnlineActionsManager::Create(const char* operation) {
  models::OnlineGameModeData& recipe = *core_.currentGameModeData;
  if (IsChosen(recipe.roomType)) core_.screens.ShowWaitPage(creatingGame);
  Ask(operation,
      [&] { return core_.service.CreateRoom(GetRoomClass(recipe.roomType), GenerateRoomOption(recipe, core_)); });
}

void OnlineActionsManager::JoinRoom(models::OnlineGameModeData recipe) {
  const models::OnlineGameModeData& wanted = ReplaceRequest(std::move(recipe));
  core_.screens.ShowWaitPage(joiningGame);
  Ask("JoinRoom", [&] { return core_.service.JoinRoom(wanted.roomName, wanted.password); });
}

// Leaves an awaited room list in questions_. When it arrives, ChooseRoom does nothing if no recipe
// is stored any more.
void OnlineActionsManager::CancelWaitForPlay(bool needCoolDown) {
  engines_.Present().KickPlayerOut({.needsCoolDown = needCoolDown});
  core_.screens.CloseWaitPage({.fa = "در حال لغو ...", .en = "Cancelling ..."}, 1);
}

void OnlineActionsManager::OnRoomListReceived(const std::vector<RealTimeRoomInfo>& rooms) {
  // A list can still arrive after the questions were cleared because of a lost connection. Nobody
  // waits for it then.
  if (questions_.empty()) return;
  // Takes the callback out of the queue before it runs, because it may lead to a new search that
  // changes the queue.
  const OnRooms onRooms = std::move(questions_.front());
  questions_.pop_front();
  onRooms(rooms);
}

// --- What the server refuses ---

void OnlineActionsManager::OnConnectFail(int errorCode, const std::string& message) {
  DebugUtil::LogError(
      actionsName, "OnConnectFail",
      "Cant Connect To Server, ErrorCode: " + std::to_string(errorCode) + " - ErrorMessage: " + message);
  if (errorCode == Codes::InvalidAppVersion) {
    core_.Disconnect();  // doesn't try to connect again, because the server refuses this old version of the game
    // Remembers that the player must be asked to update the game. They are asked only after the disconnect, because its
    // own message would hide the question.
    isOutdated_ = true;
  } else if (errorCode == Codes::HostHasLeft) {
    // Only remembered here. OnDisconnected uses it to choose the message, and to let players go on
    // reading their result.
    hasHostLeft_ = true;
  } else if (errorCode == Codes::InternalError) {
    core_.screens.ShowInternalError();
    // The flag is set with each request for a room. Without it the player only sees the internal
    // error and isn't removed from anything.
    if (!RejoinRecord::isRealTimeRoom.Get()) return;
    engines_.Present().KickPlayerOut({});
    core_.screens.ShowPopup(linkLost);
  }
}

void OnlineActionsManager::OnCreateRoomFailed(int errorCode, const std::string& message) {
  DebugUtil::LogError(actionsName, "OnCreateRoomFailed",
                      "Cant CreateRoom, ErrorCode: " + std::to_string(errorCode) + " - ErrorMessage: " + message);
  core_.screens.ShowPopup(somethingWentWrong);
  // The server still counts the player as a member of a room. They are then only marked as
  // inactive and sent to the main menu, instead of leaving for good.
  const bool isHeld = errorCode == Codes::PlayerAlreadyExistInRoom;
  engines_.Present().KickPlayerOut({.becomesInactive = isHeld, .goesToMainMenu = isHeld});
}

void OnlineActionsManager::OnJoinRoomFailed(int errorCode, const std::string& message) {
  DebugUtil::LogError(actionsName, "OnJoinRoomFailed",
                      "Cant JoinRoom, ErrorCode: " + std::to_string(errorCode) + " - ErrorMessage: " + message);
  // A copy, because a repeated search replaces the stored recipe while this function still works
  // with it.
  const std::optional<models::OnlineGameModeData> recipe = core_.currentGameModeData;
  const bool isTalk = recipe && recipe->categoryType == MapType::ZoruZada;
  const auto leave = [&](const Words& words) {
    engines_.Present().KickPlayerOut({});
    core_.screens.ShowRefusal(words);
  };
  switch (errorCode) {
    case Codes::RoomIsNotOpen:
      // Handles a room whose last seat was taken by somebody else. If the player hasn't chosen this very room, the
      // search is repeated, which finds another room or creates one.
      if (recipe && !IsChosen(recipe->roomType) && recipe->roomName.empty()) return FindRandomRoom(*recipe);
      if (recipe && IsForOwnClan(recipe->gameMode)) {
        return leave({.fa = "بازی آن‌ها شروع شده است", .en = "They are already playing"});
      }
      return leave(isTalk ? Words{.fa = "اتاق پر شده است!", .en = "The room is full!"}
                          : Words{.fa = "میز پر شده است!", .en = "The table is full!"});
    case Codes::RoomPasswordMismatch:
      return leave(wrongPassword);
    case Codes::RoomIdNotExist: {
      // Decides between "the game is over" and "the room is gone". Spectators, players without a
      // recipe and those who return to the room in their rejoin record had a game there; the
      // others only learn that the room no longer exists.
      const bool wasPlayed = core_.onlyWatches || !recipe || recipe->roomName == RejoinRecord::roomId.Get();
      if (wasPlayed) return leave(gameWasOver);
      return leave(isTalk ? Words{.fa = "این اتاق دیگر وجود ندارد", .en = "This room no longer exists"}
                          : Words{.fa = "این میز دیگر وجود ندارد", .en = "This table no longer exists"});
    }
    case Codes::PlayerAlreadyExistInRoom:
      core_.screens.ShowPopup(somethingWentWrong);
      return engines_.Present().KickPlayerOut({.becomesInactive = true, .goesToMainMenu = true});
    default:
      return leave(somethingWentWrong);
  }
}

// --- The connection ---

void OnlineActionsManager::OnConnected() {
  core_.OnLinkReady();
  // ShowAfterLoginUI resets canOpenOnlineMode, so a later reconnect doesn't open the lobby again
  // by itself.
  if (core_.service.InRoom() || !canOpenOnlineMode) return;
  ShowAfterLoginUI();
}

void OnlineActionsManager::OnDisconnected() {
  DebugUtil::LogNormal(actionsName, "OnDisconnected", "Current Player Disconnected From RevavIzodaro");
  questions_.clear();
  // Read and cleared before the early returns, so that it can't give a later disconnect the wrong
  // message.
  const bool hasHostLeft = std::exchange(hasHostLeft_, false);
  // TakeOwnEnd is called here only for its effect, although its answer doesn't matter without a
  // room service.
  if (!engines_.Present().NeedsRoomService()) return static_cast<void>(core_.TakeOwnEnd());
  if (core_.TakeOwnEnd()) {
    if (engines_.Present().IsInRoom()) engines_.Present().Dispose(true);
    return;
  }
  // Whoever still reads the result of their game may go on.
  if (hasHostLeft && engines_.Present().IsGameOver()) return core_.screens.ShowPopup(hostHasLeft);
  // From here on the end was unexpected. The player becomes inactive instead of leaving for good.
  engines_.Present().KickPlayerOut({.becomesInactive = true, .goesToMainMenu = true});
  core_.screens.ShowTimeOut();
  if (hasHostLeft) {
    core_.screens.CloseWaitPage(hostHasLeft, 1);
    core_.screens.ShowNotice(hostHasLeft);
  }
  if (!std::exchange(isOutdated_, false)) return;
  core_.screens.CloseWaitPage(
      {.fa = "لطفاً بازی را به‌روزرسانی کنید!", .en = "Please update the game!"}, 2);
}

// Runs as soon as the link drops, ahead of events that still wait in the pipeline. It only notes
// the wish that was under way; EndLostWish ends it once the link is back.
void OnlineActionsManager::OnLinkLost() {
  questions_.clear();
  const bool isComingIn = core_.currentGameModeData && !core_.service.InRoom();
  if (isComingIn && RejoinRecord::isRealTimeRoom.Get()) lostWish_ = wish_;
}

void OnlineActionsManager::EndLostWish() {
  // Does nothing if no wish was lost, or if the player has asked anew since then. If wish 3 was
  // lost and wish_ is now 4, the new search goes on. The exchange clears the note, so a lost wish
  // is ended at most once.
  if (std::exchange(lostWish_, std::nullopt) != wish_ || !core_.currentGameModeData) return;
  // Keeps the player's seat in an earlier game, if there is one: the main menu asks the player whether they want to
  // return to it.
  const bool hasSeat = !RejoinRecord::roomId.Get().empty();
  engines_.Present().KickPlayerOut({.becomesInactive = hasSeat, .goesToMainMenu = hasSeat});
  core_.screens.ShowRefusal(linkLost);
}

void OnlineActionsManager::OnLocalPlayerStateChanged(PlayerState state) {
  if (!engines_.Present().NeedsRoomService()) return;
  if (state == PlayerState::Connected) {
    core_.OnLinkReady();
    core_.screens.ShowConnected();
    EndLostWish();
  } else if (state == PlayerState::Connecting) {
    core_.screens.ShowConnecting();
  } else if (state == PlayerState::TimeOutOrDisconnected) {
    engines_.Present().KickPlayerOut({.becomesInactive = true, .goesToMainMenu = true});
  }
}

// --- The lobby ---

void OnlineActionsManager::ShowAfterLoginUI() {
  canOpenOnlineMode = false;
  core_.screens.OpenOnlinePanel();
  // The first opening makes the counters due at once. Later openings keep the running schedule.
  if (!nextCounters_) nextCounters_ = Clock::now();
}

void OnlineActionsManager::Step() {
  if (!engines_.Present().NeedsRoomService()) return;
  const int ping = core_.service.Ping();
  // A ping of -1 from the room service is replaced by the ping of the chat.
  core_.screens.ShowPing(ping == -1 ? RevavIzodaroChat::Get().Ping() : ping);
  // Asks the server how many people play on each map, except while the player sits at a table.
  if (!nextCounters_ || Clock::now() < *nextCounters_ || core_.service.InRoom()) return;
  // Set before the request, so that a slow or failed answer doesn't cause a new request in every
  // frame. A configured pause of 0 counts as 1 second for the same reason.
  nextCounters_ = Clock::now() + std::chrono::seconds(std::max(core_.settings.countersPause, 1));
  GetRoomsPlayers();
}

void OnlineActionsManager::GetRoomsPlayers() {
  if (!Application::IsReachable() || !GameSettings::CanShowOnlineCounter()) return;
  // The answer may come after this object is gone. The callback therefore holds no pointer to it,
  // and checks the token before it touches the screens.
  Social::GetCountersAction([screens = &core_.screens, life = std::weak_ptr(life_)](const Post::Respond& reply) {
    if (life.expired()) return;
    DebugUtil::Guard(actionsName, "GetRoomsPlayers", [&] {
      if (const auto counters = models::FromJson<models::CounterResponse>(reply.data)) screens->ShowCounters(*counters);
    });
  });
}

}  // namespace veloria
