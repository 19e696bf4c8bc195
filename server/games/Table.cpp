#include "server/games/Table.h"

#include <charconv>
#include <ranges>

#include "base/FindBy.h"
#include "base/Log.h"
#include "server/games/Silence.h"

namespace veloria::server {

using models::OnlinePlayerState;
using models::OnlinePlayerType;
using models::PlayerPositionType;
using models::RoomOnlinePlayer;
using models::RoomState;

namespace {

constexpr std::chrono::milliseconds startFollows{1500};
constexpr std::chrono::seconds syncingTakes{15};
constexpr std::chrono::seconds lostLinkIsAwaited{5};
constexpr std::chrono::minutes resultStays{10};

net::RoomDataRequestPacket Visibility(bool isVisible) {
  net::RoomDataRequestPacket request;
  request.action = net::RoomActions::SetIsVisible;
  request.isVisible = isVisible;
  return request;
}

const Words tableIsRenamed = {.fa = "گفتگوی شما بسته است، پس این میز با نام خودتان ساخته شد",
                              .en = "Your chat is closed, so this table was made with your own name"};

const Words tooLate = {.fa = "بازی شروع شده است و شما تماشا می‌کنید",
                       .en = "The game has begun, you are watching"};

const Words thanksForFriends = {.fa = "با هم دوست شدید! هدیه: یک روز VIP. میکروفن را روشن کنید و حرف بزنید",
                                .en = "You are friends now! A day of VIP is yours: tap the microphone to talk"};

Seconds TurnTimeOf(const Properties& properties) {
  int milliseconds = 0;
  const auto found = properties.find("max_play_time");
  if (found != properties.end()) {
    std::from_chars(found->second.data(), found->second.data() + found->second.size(), milliseconds);
  }
  return Seconds(std::clamp(milliseconds, 3000, 60'000) / 1000.0 + 2);
}

}  // namespace

void Table::Read(const Properties& brought) {
  ReadRecord(brought, meta);
  if (!meta.roomName.empty()) meta.roomName = services_.censored(meta.roomName);
  meta.orderedRoomOnlinePlayers = {};
  meta.shuffledCards = {};
  meta.kickedPlayerInWaiting = {};
  waitingRoom_.Computers().Take();
}

void Table::OnCreated() {
  const Properties& brought = room_.GetProperties();
  turnTime_ = TurnTimeOf(brought);
  meta.roomState = RoomState::Waiting;
  meta.visitorPlayersCount = std::clamp(meta.visitorPlayersCount, 0, 1000);
  if (meta.isOpponentBot) room_.ChangeSetting(room_.Id(), Visibility(false));

  const MapTerms terms = services_.termsOf(room_.Map(), meta.roomCondition);
  if (terms.rounds > 0) meta.roomCondition = terms.rounds;
  if (terms.seats > 0) meta.playersCount = terms.seats;
  if (terms.ludoGameType != models::LudoGameType::None) meta.ludoGameType = terms.ludoGameType;
  Properties records = Create();
  Correct(terms);
  records.insert({models::Property(meta), models::Property(players), models::Property(spectators_.predictions),
                  models::Property(spectators_.donations)});
  room_.SetProperties(room_.Id(), records);
  room_.CloseProperties();
}

bool Table::IsRemoved(const std::string& player) const {
  const auto& removed = meta.kickedPlayerInWaiting;
  return std::ranges::find(removed, player) != removed.end();
}

void Table::Correct(const MapTerms& terms) {
  if (terms.isSearched) meta.startRoomManually = false;
  if (terms.hasComputerPlayers) meta.haveAi = true;
  if (terms.isForClan) waitingRoom_.KeepForClan();
  leastFee = terms.leastFee;
  meta.roomFee = std::clamp(meta.roomFee, 0, terms.mostFee);
  const bool isOwn = leastFee > 0;
  if (terms.costsTickets) stakes_ = {.tickets = isOwn ? meta.roomFee : terms.mostFee, .isOwn = isOwn};
  stakes_.otherMaps = terms.otherMaps;
  guessFee = terms.share > 0 ? meta.roomFee / terms.share : 0;
  // At a table of their own, friends can agree on who wins, and then guess right from another device. So there are no
  // guesses where these would bring much.
  constexpr int dearestWithGuesses = 50;
  const bool isDearOwnTable = isOwn && meta.roomFee > dearestWithGuesses;
  meta.lastPredictRound = isDearOwnTable ? 0 : std::min(meta.lastPredictRound, terms.lastRound);
  meta.predictionFactor = std::max(std::min(meta.predictionFactor, terms.factor), 0);
  meta.predictAmount = isDearOwnTable ? 0 : std::min(meta.predictAmount, terms.tickets);
  // The prize for a right guess grows with its price; otherwise nobody would guess at tables with a high entry fee. A
  // blind guess would be fair at the price times the number of sides. Spectators get less, since they see how the game
  // begins, and shouldn't earn more than its players.
  if (meta.predictAmount > 0) meta.predictAmount = std::max(meta.predictAmount, SideCount() * guessFee * 3 / 4);
}

bool Table::MaySit(const std::string& player) const {
  if (!waitingRoom_.GetSeats().HaveOneFor(player)) return false;
  // Where a link gathers friends, strangers would take their seats.
  if (!waitingRoom_.IsForClan()) return !waitingRoom_.IsForGuests() || waitingRoom_.IsGuest(player);
  const std::vector<std::string> clan = services_.clanOf(player);
  return std::ranges::any_of(room_.Seated(),
                             [&](const std::string& mate) { return std::ranges::find(clan, mate) != clan.end(); });
}

bool Table::CheckEntry(const std::string& player) {
  const bool isWaiting = meta.roomState == RoomState::Waiting;
  if (isWaiting && room_.Seated().empty()) {
    throw RoomRefusal(RoomRefusal::RoomIdNotExist, "All who waited here have left");
  }
  if (meta.roomState == RoomState::Ended) throw RoomRefusal(RoomRefusal::RoomIdNotExist, "The game is over");
  if (IsRemoved(player) || (isWaiting && !MaySit(player))) {
    throw RoomRefusal(RoomRefusal::RoomIsNotOpen, "The room is closed or full");
  }
  if (isWaiting) return false;
  // Whoever comes just before the first cards are dealt watches the game. But players who look for any free seat want
  // to play, so they look on.
  const bool looksOn = meta.roomState == RoomState::Preparing && services_.isSeeking(player);
  const bool mayWatch =
      spectators_.HasPlace() || (spectators_.HasPlace(placesForFriends) && room_.IsFriendOfPlayers(player));
  if (!meta.haveVisitor || !mayWatch || looksOn) {
    throw RoomRefusal(RoomRefusal::RoomIsNotOpen, "The game has begun, and no more may watch");
  }
  return true;
}

void Table::OnJoined(const std::string& player) {
  if (!Find(players.onlinePlayers, player)) removals_.WatchSilence(player);
  if (meta.roomState != RoomState::Waiting) return spectators_.AddVisitor(player);
  waitingRoom_.OnEntered(player);
  const bool isMaker = room_.Seated().size() == 1;
  if (!isMaker || meta.roomName.empty() || !IsSilenced(services_, player)) return;
  const models::Text name = NameFor(services_, player);
  if (std::exchange(meta.roomName, name) == name) return;
  Push({}, meta);
  Notify(room_, player, tableIsRenamed);
}

void Table::Pardon(const std::string& host, const std::string& friendId) {
  const RoomOnlinePlayer* const inviter = Find(players.onlinePlayers, host);
  if (!inviter || inviter->firstJoinOrder != 1 || !IsRemoved(friendId)) return;
  std::erase(meta.kickedPlayerInWaiting, friendId);
  Push({.after = apart}, meta);
}

void Table::OnInvited(const std::string& host, const std::string& friendId, bool isOpen) {
  if (isOpen) Pardon(host, friendId);
  if (!isOpen || !IsRemoved(friendId)) waitingRoom_.OnInvited(host, friendId, isOpen);
}

void Table::OnLinkFollowed(const std::string& host, const std::string& player, bool isNew) {
  if (IsRemoved(player)) return;
  if (meta.roomState == RoomState::Waiting) return waitingRoom_.OnLinkFollowed(host, player, isNew);
  // Whoever comes too late to play is called to the next game.
  if (!player.empty()) services_.companions->Call(host, player, true);
}

bool Table::InviteResident(const std::string& host, const RoomOnlinePlayer& resident, bool isFree) {
  if (meta.roomState != RoomState::Waiting) return HasCompany(resident.playerId);
  Pardon(host, resident.playerId);
  return waitingRoom_.OnResidentInvited(host, resident, isFree && !IsRemoved(resident.playerId));
}

bool Table::HasCompany(const std::string& resident) const {
  const RoomOnlinePlayer* const seated = FindBy(players.onlinePlayers, &RoomOnlinePlayer::playerId, resident);
  const bool comes = waitingRoom_.IsExpecting(resident) || (seated && IsResident(*seated));
  if (!comes || meta.roomState == RoomState::Ended) return false;
  // While the table waits for players, a resident stays as long as anybody is in the room. Somebody whose game hasn't
  // told yet who they are counts, too, since everybody there has come to play.
  if (meta.roomState == RoomState::Waiting) return !room_.Seated().empty();
  return std::ranges::any_of(players.onlinePlayers, [this](const RoomOnlinePlayer& player) {
    return player.playerType != OnlinePlayerType::Visitor && room_.HasSeat(player.playerId);
  });
}

std::vector<std::string> Table::FindFriendsWatching(const std::vector<Companions::Player>& finished) const {
  // Only the first people in the list are looked at, since hundreds may watch.
  constexpr int most = 20;
  std::vector<Companions::Player> people;
  std::ranges::copy_if(finished, std::back_inserter(people), std::not_fn(&Companions::Player::isResident));
  const int level = services_.termsOf(room_.Map(), meta.roomCondition).level;
  const auto isFriend = [&](const RoomOnlinePlayer& visitor) {
    return visitor.playerType == OnlinePlayerType::Visitor && visitor.playerState != OnlinePlayerState::Left &&
           visitor.level >= level && std::ranges::any_of(people, [&](const Companions::Player& player) {
             return services_.areFriends(player.id, visitor.playerId) ||
                    services_.companions->HasInvited(player.id, visitor.playerId);
           });
  };
  std::vector<std::string> friends;
  for (const RoomOnlinePlayer& visitor : std::views::take(players.onlinePlayers, most)) {
    if (std::ssize(people) + std::ssize(friends) >= meta.playersCount) break;
    if (isFriend(visitor)) friends.push_back(visitor.playerId);
  }
  return friends;
}

void Table::Settle() {
  if (!spectators_.predictions.roomPlayerPredictions.empty()) {
    prizes_ ? services_.settleGuesses(room_.Id(), *prizes_) : services_.returnGuesses(room_.Id());
  }
  EndClanDuel();
}

void Table::OnResumed() {
  const auto seats = room_.GetProperties().find("seats_for_friends");
  hadSeatsForFriends_ = seats != room_.GetProperties().end() && seats->second == "True";
  pushes_.Resume();
  // The services may have died just before they told of a guess.
  const std::size_t guesses = spectators_.predictions.roomPlayerPredictions.size();
  if (guesses > 0) spectators_.ShowGuesses(guesses);
  if (meta.roomState == RoomState::Ended) Settle();
}

void Table::ShowResult() {
  // In games for two the server chooses the opponents, so that friends can't win against each other again and again.
  if (SeatCount() == 2 && !waitingRoom_.IsForClan()) return;
  std::vector<Companions::Player> finished;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    const bool isResident = IsResident(player);
    if (isResident || (player.playerType == OnlinePlayerType::Player && room_.HasSeat(player.playerId))) {
      const int seat = SeatOf(player.playerId);
      finished.push_back({player.playerId, HavePartners() ? seat % 2 : seat, isResident});
    }
  }
  for (std::string& player : FindFriendsWatching(finished)) {
    finished.push_back({.id = std::move(player), .team = -1, .hasWatched = true});
  }
  constexpr int gamesUntilOneLeaves = 3;
  const bool opponentLeaves = SeatCount() > 2 && services_.chance.lot(gamesUntilOneLeaves) == 0;
  // Members of one clan, who have come to play with each other, are as close as friends.
  const auto areFriends = [this](const std::string& player, const std::string& other) {
    return waitingRoom_.IsForClan() || services_.areFriends(player, other);
  };
  services_.companions->FinishGame(finished, room_.Map(), opponentLeaves, areFriends, services_.hasBlocked);
}

std::string Table::FindOldPartner() const {
  if (!HavePartners()) return {};
  for (int seat = 0; seat < SeatCount(); ++seat) {
    const std::string& partner = PlayerAt(seat ^ 2);
    for (const Companions::Resident& resident : services_.companions->ResidentsOf(PlayerAt(seat))) {
      if (resident.id == partner && resident.wasPartner && resident.games == 1) return partner;
    }
  }
  return {};
}

void Table::OnInactive(const std::string& player) {
  if (meta.roomState == RoomState::Ended) services_.companions->SetLooking(player, false);
  if (meta.roomState == RoomState::Waiting) return waitingRoom_.OnLost(player);
  syncing_.erase(player);
  if (RoomOnlinePlayer* const seated = FindSeated(player)) {
    lost_.emplace(player, Clock::now());
    SetState(*seated, OnlinePlayerType::Bot, OnlinePlayerState::Left);
  } else {
    spectators_.Remove(player);
  }
}

void Table::OnLeft(const std::string& player) {
  if (meta.roomState == RoomState::Ended) services_.companions->SetLooking(player, false);
  removals_.Forget(player);
  syncing_.erase(player);
  lost_.erase(player);
  if (meta.roomState == RoomState::Waiting) {
    strengths_.erase(player);
    return waitingRoom_.OnLeft(player);
  }
  RoomOnlinePlayer* const seated = FindSeated(player);
  if (!seated) return spectators_.Remove(player);
  // When a player leaves a running game, the computer takes over their seat. They may come back as a spectator to see
  // how the game ends.
  SetState(*seated, OnlinePlayerType::Visitor, OnlinePlayerState::Left);
}

void Table::OnReturned(const std::string& player) {
  if (meta.roomState == RoomState::Waiting) return waitingRoom_.OnReturned(player);
  if (meta.roomState == RoomState::Ended) services_.companions->SetLooking(player, true);
  if (HasMissedEnd(player)) resultSince_ = Clock::now();
  if (RoomOnlinePlayer* const seated = FindSeated(player)) {
    // A player who reconnects during the game no longer counts as absent. After the end of the game they still do:
    // their device may only have reconnected to show the lobby, and ask for the game's result later.
    if (meta.roomState != RoomState::Ended) lost_.erase(player);
    syncing_[player] = Clock::now();
    SetState(*seated, OnlinePlayerType::Player, OnlinePlayerState::Syncing);
  } else {
    spectators_.AddVisitor(player);
  }
}

void Table::OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) {
  const RoomCall call{function, arguments};
  if (function == "OnPlayerJoinData") return Introduce(player, call);
  if (function == "OnPlayerSynced") return EndSyncing(player);
  if (function == "OnSitDown") return HasBegun() ? latecomers_.Ask(player) : void();
  // While the table waits for players. Later these calls change nothing.
  const bool isWaiting = meta.roomState == RoomState::Waiting;
  if (function == "OnPlayerStartRoom") return isWaiting ? BeginFor(player) : void();
  if (function == "OnPlayerRemoveFromWaitPanel") return isWaiting ? RemoveWaiting(player, call.Text(1)) : void();
  if (function == "OnChooseFriends") return isWaiting ? waitingRoom_.OnChoosing(player, call.Flag(1)) : void();
  if (function == "OnLinkSent") return isWaiting ? waitingRoom_.OnLinkSent(player, call.Flag(1)) : void();
  if (function == "OnNamed") return isWaiting ? waitingRoom_.OnRenamed(player) : void();
  // While the game runs.
  if (meta.roomState != RoomState::Started) return;
  if (function == "OnDonate") return spectators_.Donate(player, RoundNumber(), call.Number(1));
  if (function.starts_with("OnPredict")) return Predict(player, call);
  if (const int seat = SeatOf(player); seat >= 0) TryMove(seat, call);
}

void Table::BeginFor(const std::string& creator) {
  const RoomOnlinePlayer* const first = Find(players.onlinePlayers, creator);
  if (!meta.startRoomManually || !first || first->firstJoinOrder != 1) return;
  waitingRoom_.SeatInvitedResidents();
  waitingRoom_.IsComplete() ? Prepare() : Notify(room_, creator, waitingRoom_.WhoIsAwaited());
}

void Table::TryMove(int seat, const RoomCall& call) {
  // Ignores moves of a player who is marked as away, even if their connection is up, and moves that come before the
  // player can see that it is their turn.
  if (IsLeftToComputer(seat) || pushes_.IsGameAhead()) return;
  if (IsOnTurn(seat)) pushes_.CatchUp();
  OnMove(seat, call);
}

void Table::EndSyncing(const std::string& player) {
  if (syncing_.erase(player)) SetState(*FindSeated(player), OnlinePlayerType::Player, OnlinePlayerState::Synced);
}

int Table::ViewOf(const std::string& player) const {
  const int seat = SeatOf(player);
  if (seat < 0) return watching;
  const RoomOnlinePlayer* const seated = FindBy(players.onlinePlayers, &RoomOnlinePlayer::playerId, player);
  return seated && seated->playerType != OnlinePlayerType::Visitor ? seat : watching;
}

bool Table::IsLate(int seat) const {
  constexpr double part = 0.4;
  // A player counts as slow when a certain part of their time for a move has passed. That time is taken to be at least
  // the usual one, even if the player has nothing to choose and therefore gets less.
  const Seconds time = std::max(turnTime_, TimeToThink(seat));
  return meta.roomState == RoomState::Started && !pushes_.IsWaiting() && IsOnTurn(seat) &&
         Clock::now() - pushes_.Shown() >= part * time;
}

bool Table::PassesOn(const std::string& player, const std::string& receiver, std::string_view data) const {
  const int seat = SeatOf(receiver), own = SeatOf(player);
  if (own < 0 || IsLeftToComputer(own) || seat < 0 || !IsLate(seat)) return false;
  const auto notice = Unpack<models::RoomNotifyData>(data, limits::field);
  return notice && notice->type == models::RoomNotifyType::ReportPlayer;
}

void Table::Introduce(const std::string& player, const RoomCall& call) {
  models::GameHistory lastGames;
  RoomOnlinePlayer profile = ReadProfile(call, &lastGames);
  if (meta.roomState == RoomState::Waiting) strengths_[player] = StrengthFor(lastGames, room_.Map(), stakes_);
  removals_.Forget(player);
  if (Find(players.onlinePlayers, player)) return;
  services_.attest(player, profile);
  if (meta.roomState == RoomState::Waiting) {
    if (!waitingRoom_.OnIntroduced(player, std::move(profile))) room_.Leave(player, false);
  } else if (meta.haveVisitor) {
    spectators_.Add(player, std::move(profile));
  } else {
    room_.Leave(player, false);
  }
}

void Table::RemoveWaiting(const std::string& creator, const std::string& player) {
  const RoomOnlinePlayer* const first = Find(players.onlinePlayers, creator);
  const RoomOnlinePlayer* const removed = Find(players.onlinePlayers, player);
  if (!meta.startRoomManually || !first || first->firstJoinOrder != 1 || !removed || removed == first) return;
  const bool isPerson = room_.HasSeat(player);
  if (isPerson && IsRemoved(player)) return;
  meta.kickedPlayerInWaiting.push_back(player);
  Push({.after = apart}, meta);
  if (isPerson) {
    removals_.SendOut(player,
                      {.fa = "سازندهٔ میز شما را از آن بیرون کرد", .en = "The creator of the table has removed you"});
  } else {
    waitingRoom_.OnLeft(player);
  }
}

void Table::Predict(const std::string& player, const RoomCall& call) {
  // Players can't guess the winner, not even after they have given up their seat, since they know too much about the
  // game.
  if (SeatOf(player) >= 0) return;
  models::RoomPlayerPrediction guess{.playerId = player, .round = RoundNumber()};
  if (call.name == "OnPredictByWinnerId") {
    guess.predictWinnerPlayerId = call.Text(1);
    if (SeatOf(guess.predictWinnerPlayerId) < 0) return;
  } else {
    guess.prediction = static_cast<models::TeamType>(call.Number(1));
    if (guess.prediction != models::TeamType::TeamA && guess.prediction != models::TeamType::TeamB) return;
  }
  const std::optional<int> prize = PrizeFor(guess);
  if (!prize || !meta.haveVisitor || !spectators_.Predict(std::move(guess), *prize)) return;
  services_.noteGuess(room_.Id(), player, guessFee);
  // Only a guess that outlives the services counts.
  const std::size_t guesses = spectators_.predictions.roomPlayerPredictions.size();
  answers_.Await(room_.KeepNow(), [this, guesses] { spectators_.ShowGuesses(guesses); });
}

void Table::SeatResidents(std::vector<RoomOnlinePlayer> people, const std::shared_ptr<const talk::Phrases>&) {
  for (RoomOnlinePlayer& player : people) {
    player.firstJoinOrder = static_cast<std::uint8_t>(++residents_);
    player.playerType = OnlinePlayerType::Bot;
    player.playerState = OnlinePlayerState::Synced;
    players.onlinePlayers.push_back(std::move(player));
  }
  Push({}, players);
  Prepare();
}

int Table::Residents() const { return meta.roomState == RoomState::Ended ? 0 : residents_; }

bool Table::OwesResult() const {
  // While the clans have yet to answer, one of them may already have spent a duel for this game.
  if (claims_.valid()) return true;
  return meta.roomState == RoomState::Started &&
         (isClanDuel_ || !spectators_.predictions.roomPlayerPredictions.empty());
}

std::map<std::string, VoiceRights> Table::Voices() const {
  std::map<std::string, VoiceRights> channels;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    // Skips players who have lost their seat to the computer or have given it up.
    if (!room_.HasSeat(player.playerId)) continue;
    if (player.playerType != OnlinePlayerType::Visitor) {
      channels[room_.Id()].members.insert(player.playerId);
    } else if (meta.haveVisitorVoice) {
      channels[room_.Id() + "_VISITOR"].members.insert(player.playerId);
    }
  }
  return channels;
}

void Table::OnTick() {
  const Clock::time_point now = Clock::now();
  removals_.Tick();
  answers_.Tick();
  pushes_.Tick();
  if (!pushes_.IsWaiting()) greetings_.Tick();
  if (meta.roomState == RoomState::Waiting) {
    // Removes a player who was away for too long while the table waits for players, so that others may take the place.
    if (const auto late = waitingRoom_.FindLate()) room_.Leave(*late, false);
    waitingRoom_.OnTick();
    if (waitingRoom_.IsReady()) Prepare();
  } else if (meta.roomState == RoomState::Preparing) {
    if (pushes_.IsWaiting() || now < pushes_.SentAt() + startFollows || !BeginClanDuel()) return;
    meta.roomState = RoomState::Started;
    if (meta.isOpponentBot) room_.ChangeSetting(room_.Id(), Visibility(true));
    strength_ = MeasureStrength();
    OnStarted();
    greetings_.OnStarted(FindOldPartner());
  } else if (meta.roomState == RoomState::Started) {
    for (const auto& [player, since] : std::map(syncing_)) {
      if (now >= since + syncingTakes) EndSyncing(player);
    }
    SeatLatecomers();
    if (!pushes_.IsWaiting()) Play();
  } else if (now >= resultSince_ + resultStays) {
    for (const std::string& player : room_.Seated()) {
      if (!HasMissedEnd(player)) room_.Leave(player, false);
    }
  }
}

void Table::Prepare() {
  meta.roomState = RoomState::Preparing;
  // Hides the room's password, since spectators get these data, too.
  if (!meta.roomPassword.empty()) meta.roomPassword = "*";
  for (const RoomOnlinePlayer& player : players.onlinePlayers) services_.companions->BeginGame(player.playerId);
  TakeSeats();
  std::string people;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    if (IsPerson(player)) people += (people.empty() ? "" : ", ") + player.name;
  }
  if (!people.empty()) log::Info("A game begins: " + people);
  if (const std::string friends = WhoIsWithFriends(); !friends.empty()) {
    room_.SetProperties(room_.Id(), {{"player_voice", friends}});
  }
  WelcomeGuests();
  OnPreparing();
  Push({.after = apart}, meta);
}

void Table::SeatLatecomers() {
  // What waits to be sent names the computer players who would leave.
  if (pushes_.IsWaiting() || answers_.AreAwaited()) return;
  for (const std::string& player : latecomers_.TakeWaiting()) {
    const bool mayPlay = HasSeatsForFriends() && !spectators_.HasGuessed(player);
    const bool isHere = room_.IsPresent(player) && Find(players.onlinePlayers, player);
    // Whoever has lost the link just now may be back before the first round is over.
    if (mayPlay && !isHere && room_.HasSeat(player)) {
      latecomers_.Ask(player);
      continue;
    }
    const std::string former = mayPlay && isHere ? latecomers_.Seat(player) : std::string();
    if (former.empty()) {
      Notify(room_, player, tooLate);
      continue;
    }
    syncing_[player] = Clock::now();
    services_.companions->BeginGame(player);
    spectators_.OnSeated(player, former);
    Properties changes = Reseat(former, player);
    changes["player_voice"] = WhoIsWithFriends();
    changes.insert({models::Property(meta), models::Property(players), models::Property(spectators_.predictions)});
    AddSeatsForFriends(changes);
    pushes_.Add({}, std::move(changes));
    WelcomeGuests();
  }
}

void Table::AddSeatsForFriends(Properties& changes) {
  const bool hasSeats = HasSeatsForFriends();
  if (hasSeats == hadSeatsForFriends_) return;
  hadSeatsForFriends_ = hasSeats;
  changes["seats_for_friends"] = hasSeats ? "True" : "False";
}

std::string Table::WhoIsWithFriends() const {
  const auto areFriends = [this](const std::string& one, const std::string& other) {
    const std::string host = services_.companions->HostByLink(one), otherHost = services_.companions->HostByLink(other);
    return host == other || otherHost == one || (!host.empty() && host == otherHost) ||
           services_.areFriends(one, other);
  };
  std::string friends;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    const bool isWithFriend =
        IsPerson(player) && std::ranges::any_of(players.onlinePlayers, [&](const auto& other) {
          return &other != &player && IsPerson(other) && areFriends(player.playerId, other.playerId);
        });
    if (isWithFriend) friends += (friends.empty() ? "" : " ") + player.playerId;
  }
  return friends;
}

void Table::WelcomeGuests() {
  std::map<std::string, std::vector<std::string>> groups;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    const std::string host = IsPerson(player) ? services_.companions->HostByLink(player.playerId) : std::string();
    if (!host.empty() && SeatOf(host) >= 0) groups[host].push_back(player.playerId);
  }
  const auto thanked = std::make_shared<std::set<std::string>>();
  const auto thank = [this, thanked](const std::vector<std::string>& friends) {
    for (const std::string& player : friends) {
      if (thanked->insert(player).second) Notify(room_, player, thanksForFriends, {{{"vip_changed", "True"}}});
    }
  };
  for (const auto& [host, guests] : groups) {
    for (const std::string& guest : guests) {
      if (!services_.companions->TakeFirstGame(guest)) continue;
      std::vector<std::string> others = guests;
      std::erase(others, guest);
      answers_.Await(services_.meet(guest, host, others), thank);
    }
  }
}

double Table::MeasureStrength() const {
  // In a duel that counts for a clan, everybody meets the same opponents. Otherwise those who play most would win.
  if (isClanDuel_) return strengthInClanDuels;
  std::optional<double> highest;
  for (const RoomOnlinePlayer& player : meta.orderedRoomOnlinePlayers) {
    const auto strength = strengths_.find(player.playerId);
    if (IsPerson(player) && strength != strengths_.end()) highest = std::max(highest, std::optional(strength->second));
  }
  return highest.value_or(1);
}

void Table::TakeSeats() {
  auto& seats = meta.orderedRoomOnlinePlayers;
  seats = players.onlinePlayers;
  std::ranges::stable_sort(seats, {}, models::SeatingOrder);
  if (seats.size() == 3) {
    seats.push_back(waitingRoom_.Computers().Next().value());
    seats.back().firstJoinOrder = fourthOfThree;
  }
  const bool haveTeams = seats.size() == 4 && meta.ludoGameType != models::LudoGameType::AllPlayerOpponents;
  if (haveTeams) meta.playerPositionType = waitingRoom_.Teams(seats);
  if (haveTeams && meta.playerPositionType == PlayerPositionType::TypeOne) {
    std::swap(seats[1], seats[2]);
  } else if (haveTeams && meta.playerPositionType == PlayerPositionType::TypeThree) {
    std::swap(seats[2], seats[3]);
  } else {
    meta.playerPositionType = PlayerPositionType::TypeTwo;
  }
}

void Table::Play() {
  const Clock::time_point now = Clock::now();
  const Clock::time_point shown = pushes_.Shown();
  // The seats for which the computer makes a move now; in a duel that can be both at once.
  std::vector<std::pair<int, models::Text>> due;
  for (int seat = 0; seat < SeatCount(); ++seat) {
    const bool isComputer = IsLeftToComputer(seat);
    if (now - shown < (isComputer ? ComputerWaits(seat) : TimeToThink(seat)) || !IsOnTurn(seat)) continue;
    const RoomOnlinePlayer* const seated = FindSeated(PlayerAt(seat));
    const bool isPerson = !isComputer || !seated || seated->playerState == OnlinePlayerState::Left;
    due.emplace_back(seat, isPerson ? models::Text(room_.Id()) : models::Text(nullptr));
  }
  for (const auto& [seat, author] : due) {
    if (IsOnTurn(seat)) MoveFor(seat, author);
    computerThinks_ = Seconds(random.Range(0.4f, 1.4f));
  }
}

Seconds Table::ComputerWaits(int seat) const {
  const Seconds thinks = std::max(Seconds(0), ComputerThinks() - pushes_.Foreseen());
  const auto lost = lost_.find(PlayerAt(seat));
  if (lost == lost_.end()) return thinks;
  // If a player has lost the connection a moment ago, the computer waits before it makes a move for them, so that a
  // short interruption costs them no move. It waits at most as long as the player would have had for the move.
  const Seconds untilGivenUp = lost->second + lostLinkIsAwaited - pushes_.Shown();
  return std::min(std::max(thinks, untilGivenUp), std::max(thinks, TimeToThink(seat)));
}

Duellists Table::ClanDuellists() const {
  const auto& seats = meta.orderedRoomOnlinePlayers;
  const std::array<int, 2> points = Points();
  Duellists duellists;
  for (std::size_t i = 0; i < duellists.size(); ++i) {
    const std::string& id = seats[i].playerId;
    const RoomOnlinePlayer* const player = FindBy(players.onlinePlayers, &RoomOnlinePlayer::playerId, id);
    duellists[i] = {id, seats[i].name, points[i], player && player->playerType == OnlinePlayerType::Visitor};
  }
  return duellists;
}

bool Table::BeginClanDuel() {
  if (SeatCount() != 2) return true;
  if (!claims_.valid()) claims_ = services_.beginDuel(room_.Id(), room_.Map(), ClanDuellists());
  if (claims_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
  const std::array<bool, 2> claims = claims_.get();
  isClanDuel_ = claims[0] || claims[1];
  for (std::size_t i = 0; i < claims.size(); ++i) meta.orderedRoomOnlinePlayers[i].canClaimDuelCups = claims[i];
  return true;
}

void Table::EndClanDuel() {
  if (SeatCount() == 2) services_.endDuel(room_.Id(), ClanDuellists());
}

bool Table::HasMissedEnd(const std::string& player) const {
  const auto lost = lost_.find(player);
  const bool wasAway = meta.roomState == RoomState::Ended && lost != lost_.end() && lost->second < endedAt_;
  const RoomOnlinePlayer* const seated = FindBy(players.onlinePlayers, &RoomOnlinePlayer::playerId, player);
  return wasAway && seated && seated->playerState == OnlinePlayerState::Left;
}

int Table::SeatOf(const std::string& player) const {
  // While the table waits for players, the list of the seats names those who are awaited.
  if (meta.roomState == RoomState::Waiting) return -1;
  const auto& seats = meta.orderedRoomOnlinePlayers;
  const auto found = std::ranges::find(seats, player, &RoomOnlinePlayer::playerId);
  return found == seats.end() ? -1 : static_cast<int>(found - seats.begin());
}

bool Table::IsLeftToComputer(int seat) const {
  const auto player = std::ranges::find(players.onlinePlayers, PlayerAt(seat), &RoomOnlinePlayer::playerId);
  if (player == players.onlinePlayers.end()) throw Error("nobody is listed for seat " + std::to_string(seat));
  return !IsPerson(*player);
}

int Table::JoinPlaceOf(int seat) const {
  const auto& seats = meta.orderedRoomOnlinePlayers;
  return static_cast<int>(std::ranges::count_if(
      seats, [&](const RoomOnlinePlayer& other) { return other.firstJoinOrder < seats[seat].firstJoinOrder; }));
}

RoomOnlinePlayer* Table::FindSeated(const std::string& player) {
  RoomOnlinePlayer* const seated = SeatOf(player) < 0 ? nullptr : Find(players.onlinePlayers, player);
  return seated && seated->playerType != OnlinePlayerType::Visitor ? seated : nullptr;
}

void Table::SetState(RoomOnlinePlayer& player, OnlinePlayerType type, OnlinePlayerState state) {
  if (player.playerType == type && player.playerState == state) return;
  player.playerType = type;
  player.playerState = state;
  pushes_.SendNow(players);
}

}  // namespace veloria::server
