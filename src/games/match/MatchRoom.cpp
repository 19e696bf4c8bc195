/*
 * Turns the callbacks of the match server into the course of one room: waiting for people, a short
 * preparation, the running game and its end. Enter begins a stay, and changes of members or room
 * properties refill the seats until the room is closed and Start fixes them. Step drives the
 * timers, the fee and the game. Messages, departures and lost connections pass through
 * HandleOrKeep, which holds back those that come during the preparation. ShowState reports changes
 * with a new record from Moment. Late answers are checked against roomId_ or stay_, because the
 * player may have moved on.
 */
#include "games/match/MatchRoom.h"

#include "base/SeldomLog.h"
#include "base/Words.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "games/match/MatchGame.h"
#include "games/match/VelorServer.h"
#include "games/online/core/PresentRoom.h"
#include "games/online/core/RejoinRecord.h"
#include "models/room/RecordPlaces.h"
#include "player/clans/Clans.h"
#include "player/economy/Economy.h"
#include "services/backend/VelorServices.h"
#include "services/settings/GameSettings.h"

namespace veloria::matches {

using models::MapType;
using models::OnlinePlayerType;
using models::RoomState;

namespace {

// The property holds a JSON list. AreTeamed reads its first number, and anything but 0 makes
// partners of the first two members.
constexpr const char* positionsKey = "player_pos";
// The number of computer players in the room, written as text. Clients raise it by one to let
// another join.
constexpr const char* computersKey = "AI_InRoom";
// The name of a room property that gets one character longer each time a player invites a friend.
constexpr const char* callsKey = "calls";
// A computer player joins after a random waiting time. This is the difference between the longest and the shortest
// time, in seconds.
constexpr float aiTimeRange = 10;
// The waiting time in seconds that replaces the random one when friends are expected.
constexpr float friendsTake = 30;
constexpr float readyTime = 2;  // for how many seconds the players at the table are shown before the game begins
constexpr std::size_t votesToGo = 2;

const Words idle{.fa = "به دلیل عدم فعالیت، بازی شما قطع شد", .en = "You were removed from the game for inactivity"};
const Words isAlone{.fa = "حریف شما بازی را ترک کرد. شما برنده شدید!",
                    .en = "Your opponent has left the game. You win!"};
const Words noCups{
    .fa =
        "به دلیل محدودیت تعداد بازی‌های روزانه، جامی به اکیپ شما تعلق نمی‌گیرد.",
    .en = "Because of the daily limit, your clan doesn't get any cups."};
const Words isSlow{.fa = "اینترنت شما ضعیف است، بازی آنلاین توصیه نمی‌شود",
                   .en = "Your internet connection is slow"};

}  // namespace

bool MatchRoom::IsForPairs() { return VelorServices::Setting().IsHomeMarket(); }
int MatchRoom::OwnSeat() const { return seats_.SeatOf(server_.LoginToken()); }
const Json& MatchRoom::Conditions() const { return server_.CurrentRoom()->roomConditions; }
bool MatchRoom::IsLinked() const { return server_.IsLogin() && !server_.IsLowConnection(); }

MatchRoom::MatchRoom(OnlineCoreManager& core, VelorServer& server)
    : RoomCalls(core.service), OnlineRoomManager(core, static_cast<RoomCalls&>(*this)), server_(server) {
  server.OnPlayerEnter = [this](const RoomMember&) {
    if (state_ == RoomState::Waiting) WaitForPeople();
    OnMembers();
  };
  server.OnPlayerCanceled = [this](const std::string&) { OnMembers(); };
  server.OnRoomDataUpdated = [this](const std::string& key) { OnRoomData(key); };
  server.OnClosedRoom = [this] { Start(); };
  // The handlers that go through HandleOrKeep capture by value, because a kept event runs after
  // the server's reference may have ended.
  server.OnReceivedMessage = [this](const RoomMessage& message) {
    if (message.sender) HandleOrKeep([=, this] { OnMessage(message.theMessage, message.sender->loginToken); });
  };
  server.OnUserLowConnection = [this](const RoomMember& member) {
    HandleOrKeep([=, this] { OnAway(member.loginToken, true); });
  };
  server.OnReJoin = [this](const RoomMember& member) { HandleOrKeep([=, this] { OnAway(member.loginToken, false); }); };
  server.OnPlayerLeft = [this](const RoomMember& member) { HandleOrKeep([=, this] { OnGone(member.loginToken); }); };
  // Only notes that the fee is due. Step or Finish takes it later through Pay.
  onGameStarted = [this](const RoomView&) {
    owesFee_ = true;
    // Stores on the device in which room the player is. If the game is interrupted, the player can't return to the
    // room, but at the next start the menu asks the server how the game ended and whether the fee is lost.
    models::OnlineGameModeData recipe;
    recipe.gameMode = map_.id;
    recipe.fee = map_.pay;
    RejoinRecord::SetOrUpdateRoomName(roomId_, "", recipe);
  };
}

// Ends the connection without leaving the room, so that closing the game during a match doesn't count as giving up.
MatchRoom::~MatchRoom() {
  // Has to come first, because Dispose calls Leave for a closed room that the server object still
  // reports.
  server_.Close();
  if (IsInRoom()) MatchRoom::Dispose(true);
}

// --- Coming in ---

void MatchRoom::Enter(const OnlineGameModeInfo& map, const std::string& roomType) {
  // The server must already have a current room here, with at least one member.
  const GameRoom& room = *server_.CurrentRoom();
  password_ = core_.currentGameModeData ? core_.currentGameModeData->password : "";
  // Deletes the request for a room, because a player who loses the connection for long can't return to this room.
  core_.currentGameModeData.reset();
  map_ = map;
  roomType_ = roomType;
  roomId_ = room.roomId;
  seats_.Open(map);
  state_ = RoomState::Waiting;
  // A new object for this stay. Weak pointers to the object of an earlier stay remain expired,
  // even if the player comes back to the same room.
  stay_ = std::make_shared<char>();
  PresentRoom::onCalled = [this] { OnCalled(); };
  computers_ = 0;
  isClosing_ = isLeftAlone_ = owesFee_ = false;
  WaitForPeople();
  // Just the first member writes the positions, so that clients don't overwrite each other's
  // random choice.
  if (room.members.front().loginToken == server_.LoginToken()) {
    const bool areTeamed = (map.id == "Custom Table" && GameSettings::TeamUpCustom()) ||
                           (map.id == "Kings Table" && GameSettings::TeamUp());
    const int first = areTeamed ? 1 : World::Get().random.Range(0, 2);
    server_.SetRoomData(positionsKey, Json(Json::List{first, 1}).Write(), [](MatchResult) {});
  }
  // Computer players may have joined before this player came in, so the present count is read at
  // once instead of waiting for the next change.
  if (room.roomData.contains(computersKey)) OnRoomData(computersKey);
  OnMembers();
}

// Fills the seats again from the current member list after a change, and only then looks up the
// player's own seat, which may have moved or gone.
void MatchRoom::OnMembers() {
  if (state_ != RoomState::Waiting) return;
  SitDown();
  if (OwnSeat() >= 0) return ShowState();
  // Removes the player from the room if they have no seat. They may have lost it together with their connection, or the
  // server has let in more people than the game has seats.
  KickPlayerOut({});
  core_.screens.CloseWaitPage(broken, 1);
}

void MatchRoom::SitDown() { seats_.Fill(*server_.CurrentRoom(), server_.LoginToken(), computers_); }

void MatchRoom::OnRoomData(const std::string& key) {
  if (state_ != RoomState::Waiting) return;
  if (key == callsKey) return WaitForPeople();
  if (key != computersKey) return;
  log::Guard("Computer players", [&] {
    const std::size_t count = Json::Parse(server_.CurrentRoom()->roomData.at(key)).As<std::uint8_t>();
    // The count never goes down while people wait. If this client knows of 2 computer players and
    // the property says 1, it writes 2 again and keeps its seats as they are.
    if (count < computers_) return server_.SetRoomData(key, std::to_string(computers_), [](MatchResult) {});
    // A count above the number of places is cut: with 4 places, 6 becomes 4.
    computers_ = std::min(count, seats_.Places());
    SitDown();
    ShowState();
  });
}

void MatchRoom::FillSeats(float seconds) {
  const std::size_t members = server_.CurrentRoom()->members.size();
  // Two people are enough where pairs are offered, because Start gives the remaining seats to
  // computer players. Closing the room leads to Start through OnClosedRoom.
  if (seats_.AreTaken() || (members == 2 && IsForPairs())) {
    // Step comes here once a frame, so the flag keeps the request from being sent again and again.
    if (!std::exchange(isClosing_, true)) server_.CloseRoom([](CloseRoomResult) {});
    return;
  }
  // Lets computer players join only when at least two people are in the room, because nobody is to play alone. Builds
  // for testing allow that.
  const bool mayCome = GameSettings::HasOnlineAi(map_.tournament) && !map_.isPrivate && !IsForPairs() &&
                       (members >= 2 || Application::IsDebug());
  // The order matters: the time runs down only while computer players may come and the connection
  // is good. Otherwise the countdown stands still and goes on later.
  if (!mayCome || !IsLinked() || (wait_ -= seconds) > 0) return;
  const float least = Application::IsDebug() ? -1 : core_.settings.minTimeToSpawnBot;
  wait_ = World::Get().random.Range(least, least + aiTimeRange);
  // Clients count down separately, but they write a total and not an increase. If two of them see
  // 1 and both write 2, one computer player joins instead of two. The room is compared because the
  // answer may come when the player is already in another one.
  server_.SetRoomData(computersKey, std::to_string(computers_ + 1), [this, room = roomId_](MatchResult result) {
    if (roomId_ == room && result == MatchResult::Succeed) OnRoomData(computersKey);
  });
}

void MatchRoom::WaitForPeople() {
  // A password or an earlier invitation means that friends are expected. Otherwise, with a least
  // time of 5 seconds, the wait is between 5 and 15. Calling this again restarts the countdown.
  const bool awaitsFriends = !password_.empty() || server_.CurrentRoom()->roomData.contains(callsKey);
  const float least = core_.settings.minTimeToSpawnBot;
  wait_ = awaitsFriends ? friendsTake : World::Get().random.Range(least, least + aiTimeRange);
}

void MatchRoom::OnCalled() {
  if (state_ != RoomState::Waiting) return;
  // The text itself is never read here. The change restarts the countdown, and the property's
  // presence keeps the wait long from then on.
  const std::string calls = server_.CurrentRoom()->roomData[callsKey] + "+";
  server_.SetRoomData(callsKey, calls, [this, room = roomId_](MatchResult result) {
    if (roomId_ == room && result == MatchResult::Succeed) OnRoomData(callsKey);
  });
}

bool MatchRoom::AreTeamed(const GameRoom& room) {
  // Builds for pairs always team up. Elsewhere [1,1] gives partners and [0,1] doesn't, and a
  // missing or unreadable property counts as no partners.
  bool areTeamed = IsForPairs();
  if (const auto positions = room.roomData.find(positionsKey); positions != room.roomData.end()) {
    log::Guard(positionsKey, [&] { areTeamed |= Json::Parse(positions->second)[0].As<int>() != 0; });
  }
  return areTeamed;
}

void MatchRoom::Start() {
  if (state_ != RoomState::Waiting) return;
  // As many computer players as places, so that there are enough for whatever seats the people
  // leave free.
  computers_ = seats_.Places();
  SitDown();
  // Must follow SitDown, because it arranges the people who have just been seated.
  seats_.Arrange(AreTeamed(*server_.CurrentRoom()));
  // From here on HandleOrKeep stores events, and wait_ counts down to the beginning of the game
  // instead of to the next computer player.
  state_ = RoomState::Preparing;
  wait_ = readyTime;
  ShowState();
  AskForCups();
}

// --- Once a frame ---

void MatchRoom::Step(float seconds) {
  OnlineRoomManager::Step();
  if (!IsInRoom()) return;
  WatchPing(seconds);
  if (state_ == RoomState::Waiting) return FillSeats(seconds);
  if (state_ == RoomState::Preparing && (wait_ -= seconds) <= 0) {
    // Set before the kept events run, because OnMessage, OnVote and OnGone ignore a game that
    // hasn't started.
    state_ = RoomState::Started;
    ShowState();
    while (!early_.empty()) {
      // Taken out of the queue before it is called, because an event can remove the player, and
      // Dispose clears the queue.
      const std::function<void()> event = std::move(early_.front());
      early_.pop_front();
      event();
    }
  }
  // Checks the state again, since a kept event may have ended the game, for example when the only
  // opponent left during the preparation.
  if (state_ != RoomState::Started || !game) return;
  // The fee is due at the beginning if the settings say so, otherwise with the first points.
  // Finish takes it if neither has happened.
  if (owesFee_ && (core_.settings.firstFee || game->HasScore())) Pay();
  game->Step(seconds);
  if (game->TakeWarning()) core_.screens.Warn(lastIdleTurn);
  if (!game->HasToGo()) return;
  core_.screens.Warn(idle);
  KickPlayerOut({.needsCoolDown = true});
}

void MatchRoom::Pay() {
  // Cleared first, so that the fee for this game is taken once.
  owesFee_ = false;
  const RoomMoment now = Moment();
  if (takeFee) takeFee(RoomView(now));
  Preferences::Save();  // saves at once that the fee was paid, in case the game is closed or crashes
}

void MatchRoom::AskForCups() {
  if (map_.mapType != MapType::ClanWars || map_.IsPrivateDuel()) return;
  // The answer may come after the player has left or this object is gone. In both cases stay_ no
  // longer exists, so the weak pointer is checked before any member is used.
  Clans::CheckAndDecreaseLimit([this, room = std::weak_ptr(stay_)](bool isAllowed) {
    if (room.expired()) return;
    seats_.At(OwnSeat()).player.canClaimDuelCups = isAllowed;
    if (!isAllowed) core_.screens.ShowPopup(noCups);
    ShowState();
  });
}

void MatchRoom::CountForClan() {
  // Exactly two seats are required, because the opponent is found as 1 - own: seat 0 faces 1, and
  // seat 1 faces 0.
  if (map_.mapType != MapType::ClanWars || map_.IsPrivateDuel() || SeatCount() != 2) return;
  const int own = OwnSeat();
  const models::RoomOnlinePlayer& opponent = seats_.At(1 - own).player;
  // A win over the daily limit is still reported, but with 0 cups.
  const int cups = seats_.At(own).player.canClaimDuelCups ? map_.cupReward : 0;
  // Captures the screens and not the room, because the player may have left it before the answer
  // comes.
  Clans::UpdateClanScore(cups, opponent.clanId, opponent.playerId, [&screens = core_.screens](bool isCounted) {
    screens.ShowPopup(isCounted ? Words{.fa = "برد با موفقیت ثبت شد", .en = "Win recorded successfully"}
                                : Words{.fa = "مشکلی رخ داد. لطفاً با پشتیبانی در میان بگذارید",
                                        .en = "The win couldn't be recorded"});
  });
}

void MatchRoom::WatchPing(float seconds) {
  constexpr float patience = 13;
  const float ping = server_.Ping();
  // A ping outside 0 to 10,000 is shown as -1, which stands for no usable value.
  const int milliseconds = ping >= 0 && ping <= 10'000 ? static_cast<int>(ping) : -1;
  core_.screens.ShowPing(milliseconds);
  // One frame with a better ping sets the time back to 0. Only 13 seconds without a break bring
  // the message, and it can come again after another 13.
  slowFor_ = QualityOf(milliseconds) == PingQuality::Bad ? slowFor_ + seconds : 0;
  if (slowFor_ < patience) return;
  slowFor_ = 0;
  core_.screens.ShowPopup(isSlow);
}

// --- What is said ---

void MatchRoom::SendToAll(const std::string& key, const Json& value, std::function<void()> onEnd) {
  // The value is packed as JSON text inside the message, and OnMessage parses it a second time.
  const Json message = Json::Record{{"send", key}, {"value", value.Write()}};
  server_.SendMessage(message, [=, this, room = roomId_, onEnd = std::move(onEnd)](MatchResult result) {
    if (roomId_ != room) return;
    if (result == MatchResult::Succeed) {
      // The sender's own message takes effect here, after the server has accepted it, by the same
      // path as messages from others.
      OnMessage(message, server_.LoginToken());
    } else {
      log::Error("SendVelorNetMessage => Key = " + key + " _ value = " + value.Write());
    }
    // Compared again, because handling the message may have led the player elsewhere.
    if (roomId_ == room) onEnd();
  });
}

bool MatchRoom::SayAside(const char* key, int seat, Json::Record more) {
  // A seat of -1 means that the player wasn't found. True only says that the message was handed to
  // the server, not that it arrived.
  if (!IsLinked() || seat < 0) return false;
  // Numbers are sent as text, because OnMessage reads them by parsing a string.
  Json message = Json::Record{{"send", key}, {"player", std::to_string(seat)}};
  for (const auto& [name, value] : more) message.Set(name, value);
  server_.SendMessage(message, [](MatchResult) {});
  return true;
}

bool MatchRoom::SendEmojiReaction(int emoji) {
  return SayAside("SendEmoji", OwnSeat(), {{"emoji", std::to_string(emoji)}});
}

bool MatchRoom::SendTextReaction(int text) {
  return SayAside("SendTextEmoji", OwnSeat(), {{"text", std::to_string(text)}});
}

bool MatchRoom::NotifyLowConnectionReport(const std::string& playerId) {
  // The seat is that of the player to be removed, not of the voter, whom the receivers know from
  // the sender's token.
  return SayAside("kick_player", seats_.SeatOfPlayer(playerId));
}

// --- What happens ---

void MatchRoom::HandleOrKeep(std::function<void()> event) {
  // Relies on the order of the room states: what is below Preparing is dropped, and what is at
  // Started or above is handled at once.
  if (state_ == RoomState::Preparing) return early_.push_back(std::move(event));
  if (state_ >= RoomState::Started) event();
}

void MatchRoom::OnMessage(const Json& message, const std::string& token) {
  const int seat = seats_.SeatOf(token);
  if (seat < 0) return;
  const std::string speaker = seats_.At(seat).player.playerId;
  // The content comes from another device, so a missing or malformed part is logged and the
  // message skipped, without disturbing the game.
  try {
    const auto key = message["send"].As<std::string>();
    const auto number = [&](const char* name) { return Json::Parse(message[name].As<std::string>()).As<int>(); };
    if (key == "SendEmoji") {
      core_.said.Invoke({Remark::Kind::Emoji, number("emoji"), speaker});
    } else if (key == "SendTextEmoji") {
      core_.said.Invoke({Remark::Kind::Phrase, number("text"), speaker});
    } else if (key == "kick_player") {
      OnVote(number("player"), token);
    } else if (game && state_ == RoomState::Started) {
      // Moves count only while the game runs, whereas the remarks above still work after its end.
      game->OnMessage(key, Json::Parse(message["value"].As<std::string>(), {.depth = 8}), seat);
    }
  } catch (const std::exception& error) {
    log::WriteSeldom(log::Level::Warning, std::string("A word at a table can't be used: ") + error.what());
  }
}

void MatchRoom::OnVote(int seat, const std::string& token) {
  // Each device counts just the votes against its own player, and ignores a vote by that player.
  if (state_ != RoomState::Started || seat != OwnSeat() || token == server_.LoginToken()) return;
  // The game on this device must agree that the turn is overdue, otherwise the vote isn't counted.
  if (!game || !game->IsLate()) return;
  voters_.insert(token);
  // The set holds each token once, so one impatient player can't vote twice: the first voter makes
  // 1, and a second one is needed.
  if (voters_.size() < votesToGo) return;
  // The other players have removed this player for being too slow. Such a game doesn't count as lost.
  if (RejoinRecord::countedRoomId.Get() == roomId_) Economy::TakeBackLose(map_.id, true);
  core_.screens.Warn(slow);
  KickPlayerOut({.needsCoolDown = true, .goesToMainMenu = true});
}

void MatchRoom::OnAway(const std::string& token, bool isAway) {
  const int seat = seats_.SeatOf(token);
  if (seat < 0) return;
  // The person keeps the seat, so the seat numbers stay the same for the game. Moment merely shows
  // them differently.
  seats_.At(seat).isAway = isAway;
  if (token != server_.LoginToken()) core_.screens.ShowLowConnection(seats_.At(seat).player.playerId, isAway);
  ShowState();
}

void MatchRoom::OnGone(const std::string& token) {
  if (seats_.SeatOf(token) < 0 || state_ != RoomState::Started) return;
  OnAway(token, true);
  // Counts seats, not people who are still there. With 4 seats the game goes on after a departure,
  // with 2 the remaining player has won.
  if (SeatCount() > 2) return;
  // Set before Finish, so that the flag is already right when the screens are told of the end.
  isLeftAlone_ = true;
  core_.screens.ShowPopup(isAlone);
  Finish();
}

void MatchRoom::Finish() {
  if (state_ != RoomState::Started) return;
  // Takes a fee still owed while the state is Started, so that a game that ends without points is
  // paid for too.
  if (owesFee_) Pay();
  state_ = RoomState::Ended;
  ShowState();
}

// --- The link ---

void MatchRoom::OnLowConnection(bool isLow) {
  if (!IsInRoom() || IsGameOver()) return;
  isLow ? core_.screens.ShowConnecting() : core_.screens.ShowConnected();
}

void MatchRoom::OnDisconnected() {
  if (!IsInRoom() || IsGameOver()) return;
  KickPlayerOut({.becomesInactive = IsGameStarted(), .goesToMainMenu = true});
  core_.screens.ShowTimeOut();
}

// --- Leaving ---

void MatchRoom::KickPlayerOut(Leaving leaving) {
  // A player who leaves a running game normally can't enter the same map for some time. This doesn't apply if they were
  // alone at the table.
  leaving.needsCoolDown &= SeatCount() > 1;
  OnlineRoomManager::KickPlayerOut(leaving);
}

void MatchRoom::Dispose(bool becomeInactive) {
  if (const GameRoom* const room = IsInRoom() ? server_.CurrentRoom() : nullptr) {
    if (room->isClosed) {
      server_.Leave();
    } else {
      // Leaves the waiting room. If the server refuses because the game is just beginning, leaves the running game
      // instead.
      server_.Cancel([this](MatchResult result) {
        // If the player has entered another room by the time the refusal comes, Leave would take
        // them out of that one.
        if (result != MatchResult::Succeed && !IsInRoom()) server_.Leave();
      });
    }
  }
  // With this state, events that still come in for the old room are dropped by HandleOrKeep.
  state_ = RoomState::None;
  stay_.reset();
  seats_.Clear();
  voters_.clear();
  early_.clear();
  PresentRoom::onCalled = nullptr;
  OnlineRoomManager::Dispose(becomeInactive);
}

// --- The room as it is shown ---

void MatchRoom::ShowState() { OnRoomPropertiesUpdate(Moment()); }

RoomMoment MatchRoom::Moment() const {
  models::RoomMetaData meta;
  meta.roomState = state_;
  meta.roomPassword = password_;
  meta.roomFee = map_.pay;
  meta.playersCount = static_cast<std::int32_t>(seats_.Places());
  meta.roomCondition = map_.winCondition;
  models::RoomPlayersData players;
  for (const MatchSeats::Person& person : seats_.People()) {
    players.onlinePlayers.push_back(person.player);
    // Changes only the copy in this list. Someone who is away appears as a bot here but keeps
    // their real type in the ordered list below.
    if (person.isAway) players.onlinePlayers.back().playerType = OnlinePlayerType::Bot;
    // The ordered list stays empty while people wait, because the seats aren't final before Start.
    if (state_ > RoomState::Waiting) meta.orderedRoomOnlinePlayers.push_back(person.player);
  }
  // There may be no current room, so the partner layout and the voice address are added only if
  // there is one.
  const GameRoom* const room = server_.CurrentRoom();
  if (room && AreTeamed(*room)) meta.playerPositionType = models::PlayerPositionType::TypeOne;
  RoomMoment now;
  now.roomId = roomId_;
  now.roomType = roomType_;
  // Without a seat the local player's id stays unset.
  if (const int own = OwnSeat(); own >= 0) now.localPlayerId = seats_.At(own).player.playerId;
  RoomProperties properties{{"game_mode", map_.id},
                            models::Property(meta),
                            models::Property(players),
                            models::Property(models::RoomPlayerPredictionData()),
                            models::Property(models::RoomPlayerDonationData())};
  // Host and port are joined as host:port. Without a host the property is left out.
  if (const std::string host = room ? room->roomConditions.GetChecked("voice_ip", "") : ""; !host.empty()) {
    properties["voice_addr"] = host + ":" + room->roomConditions.GetChecked("voice_port", "");
  }
  now.records = RoomRecords(std::move(properties));
  return now;
}

}  // namespace veloria::matches
