/*
 * Finds, creates and joins tables on the match server and takes the player into the room once a
 * request succeeds. Each wish first stores its recipe in core_.currentGameModeData. The answers
 * come later, so an empty recipe at that time means that the player no longer waits. Duels and
 * shedding games pick a table from the server's list or make one, while other random games leave
 * the choice to the server. Most requests hand their result to Answer, which enters the room,
 * cancels a late success or calls the caller's own way to refuse.
 */
#include "games/match/MatchFinder.h"

#include "base/Words.h"
#include "engine/World.h"
#include "games/match/MatchProfile.h"
#include "games/online/core/ConfigDataUtil.h"
#include "games/online/room/RoomOptionUtil.h"
#include "models/room/RecordPlaces.h"
#include "net/realtime/voice/RevavIzodaroVoice.h"
#include "player/OwnId.h"
#include "player/clans/Clans.h"

namespace veloria::matches {

using models::MapType;

namespace {

constexpr int usualProtocol = 5;  // the version of the protocol that the voice chat servers use
const Words notMade{.fa = "مشکلی در ارتباط پیش آمده", .en = "Something went wrong"};
const Words notThere{.fa = "میز در دسترس نیست", .en = "The table is unavailable"};

const char* ReasonOf(MatchResult result) { return result == MatchResult::WrongPassword ? "WrongPassword" : "Fail"; }

int SeatsOf(const models::OnlineGameModeData& recipe) {
  // Shedding games come first, because they have four seats even if the recipe says 2. For the
  // others, every number except 2 also becomes 4.
  if (IsShedding(recipe.categoryType)) return 4;
  return recipe.categoryType == MapType::Duel || recipe.categorySubType == MapType::Duel || recipe.playersCount == 2
             ? 2
             : 4;
}

// Whether the player can play a duel against the people in this room. `preview` holds the room's conditions.
bool CanMeet(const OnlineGameModeInfo& map, const Json& preview, const std::string& clan) {
  if (map.IsGlobalDuel()) return preview.GetOr("is_global_duel", false);
  // A private duel needs a room of the player's own clan, and other duels need a room of a
  // different one. A player of clan "A" can thus meet a room of clan "A" only in a private duel.
  return (preview.GetOr("clanId", std::string()) == clan) == map.IsPrivateDuel();
}
// Writes the conditions that CanMeet reads on the other player's device, so the keys must be the
// same in both.
Json Preview(const OnlineGameModeInfo& map, const std::string& clan) {
  return map.IsGlobalDuel() ? Json::Record{{"is_global_duel", true}} : Json::Record{{"clanId", clan}};
}

Json Version() { return Json::Record{{"gameVersion", VelorNetConfig::Shipped().appVersion}}; }

// The address stays empty if none could be found. Conditions then leaves out the voice settings,
// and the table is made without them.
std::string AnyVoiceAddress() {
  std::string address;
  log::Guard("Voice at a table", [&] { address = ConfigDataUtil::GetRandomVoiceAddress(); });
  return address;
}

}  // namespace

// --- Wishes ---

void MatchFinder::FindRandomRoom(Recipe recipe) {
  core_.currentGameModeData = std::move(recipe);
  const Recipe& wanted = *core_.currentGameModeData;
  if (!IsConnected()) return GiveUpSearch();
  if (SeatsOf(wanted) == 2 || IsShedding(wanted.categoryType)) {
    // Uses only the first answer of the server. Later answers belong to other requests for the list of rooms. The flag
    // is shared, because the connection to the server copies this function before each call.
    return server_.GetVIPRooms([this, isAnswered = std::make_shared<bool>(false)](const std::vector<VIPRoom>& rooms) {
      if (!std::exchange(*isAnswered, true)) JoinOrCreate(rooms);
    });
  }
  // Only games with four seats get here. For pairs, the request still asks for two places.
  server_.CreateAndJoin(wanted.gameMode, MatchRoom::IsForPairs() ? 2 : SeatsOf(wanted), Version(), Property(),
                        Answer("VelorNetJoinRoom => CreateAndJoin=> ", [this](MatchResult) { GiveUpSearch(); }));
}

void MatchFinder::JoinOrCreate(const std::vector<VIPRoom>& rooms) {
  // The player may have stopped looking for a game before the list of rooms came.
  if (!core_.currentGameModeData) return;
  const Recipe& wanted = *core_.currentGameModeData;
  // Points into the list of rooms, so it is valid only during this call.
  std::vector<const VIPRoom*> fitting;
  for (const VIPRoom& room : rooms) {
    if (CanMeetIn(room, wanted)) fitting.push_back(&room);
  }
  // Copies the recipe, because this may run only after the server has refused a join. Create still
  // reads the stored recipe, which is certain to exist: it was checked above, and Answer checks it
  // again before it refuses.
  const auto make = [this, wanted] {
    const Json preview =
        IsShedding(wanted.categoryType) ? Json::Record() : Preview(*games_.Info(), core_.describePlayer().clanId);
    Create(OwnId(), "", Conditions(AnyVoiceAddress(), usualProtocol), preview, MatchRoom::broken);
    // Two players who search at the same moment may both find no room and each make one. A second
    // look at the list brings them together.
    server_.GetVIPRooms([this, wanted](const std::vector<VIPRoom>& now) { JoinOlderRoom(wanted, now); });
  };
  if (fitting.empty()) return make();
  log::Info("CanJoinRooms : " + std::to_string(fitting.size()));
  // The number is used as an index, so with three rooms it must be 0, 1 or 2.
  const int drawn = World::Get().random.Range(0, static_cast<int>(fitting.size()));
  const VIPRoom& room = *fitting[static_cast<std::size_t>(drawn)];
  // Joins the chosen room. If somebody else was quicker and the room is full, the player makes a new one.
  server_.Join(room.roomId, SeatsOf(wanted), room.roomName, "", room.roomCondition, Property(),
               Answer("VelornetJoinDuelRoom => Join=>", [make](MatchResult) { make(); }));
}

// Whether a room is for the same game, open to everyone, not yet full and, except in shedding
// games, held by a suitable opponent.
bool MatchFinder::CanMeetIn(const VIPRoom& room, const Recipe& wanted) const {
  if (room.matchName != wanted.gameMode || room.isClosed || room.hasPassword) return false;
  if (static_cast<int>(room.members.size()) >= SeatsOf(wanted)) return false;
  return IsShedding(wanted.categoryType) || CanMeet(*games_.Info(), room.roomPreview, core_.describePlayer().clanId);
}

void MatchFinder::JoinOlderRoom(const Recipe& wanted, const std::vector<VIPRoom>& rooms) {
  const GameRoom* const own = room_.IsInRoom() ? server_.CurrentRoom() : nullptr;
  // Moves only while the player is alone. If somebody has already come in, leaving would break up
  // a table that works.
  if (!own || own->isClosed || own->members.size() > 1) return;
  // The own room also ends the search, so only rooms listed before it count. If two players have
  // made X and Y and the list is X, Y, the owner of Y moves to X, and the owner of X stays.
  // Without this rule they could swap rooms and miss each other again. It needs the server to give
  // both of them the same order.
  const auto isIt = [&](const VIPRoom& room) { return room.roomId == own->roomId || CanMeetIn(room, wanted); };
  const auto earliest = std::ranges::find_if(rooms, isIt);
  if (earliest == rooms.end() || earliest->roomId == own->roomId) return;
  server_.Join(earliest->roomId, SeatsOf(wanted), earliest->roomName, "", earliest->roomCondition, Property(),
               [this, type = wanted.roomType](MatchResult result) {
                 // If the player can't join the older room, they stay in the one that they have made.
                 if (result != MatchResult::Succeed) return;
                 // The player may have left their own room before this answer came. Then the join
                 // is cancelled instead of taking them to a table.
                 room_.IsInRoom() ? room_.Enter(*games_.Info(), GetRoomClass(type))
                                  : server_.Cancel([](MatchResult) {});
               });
}

void MatchFinder::CreateRoom(Recipe recipe) {
  core_.currentGameModeData = recipe;
  if (!IsConnected()) return Refuse(notMade);
  core_.screens.ShowWaitPage(creatingGame);
  // FindRooms reads the fee and the condition under these same keys, so their spelling must stay
  // alike in both places.
  const Json preview = recipe.roomType == models::RoomType::Custom
                           ? Json::Record{{"room_fee", recipe.fee}, {"condiotion", recipe.condition}}
                           : Json::Record();
  // Keeps copies of the recipe and the preview, because the voice address may arrive after this
  // function has returned.
  const auto create = [=, this](const std::string& address, int protocol) {
    // The player may have given up while the address was being fetched. Create would then read a
    // recipe that no longer exists.
    if (core_.currentGameModeData) {
      Create(recipe.roomName, recipe.password, Conditions(address, protocol), preview, notMade);
    }
  };
  if (RevavIzodaroVoice::Get().settings.loadBalancerAddress.empty()) return create(AnyVoiceAddress(), usualProtocol);
  RevavIzodaroVoice::Get().GetAddressFromLoadBalancer(
      false, [=](const ServerEndpoint& server) { create(server.address, static_cast<int>(server.protocol)); },
      [=](const std::string& error) {
        // A failing load balancer doesn't stop the table from being made. It only means that the
        // address is chosen from the configuration.
        const std::string address = AnyVoiceAddress();
        log::Info("GetAddressFromLoadBalancer : " + error + ", so connect to " + address);
        create(address, usualProtocol);
      });
}

// Needs a stored recipe, which the callers check. They also choose the text for a failure, since a
// search and a table made on purpose tell the player different things.
void MatchFinder::Create(const std::string& name, const std::string& password, Json conditions, const Json& preview,
                         const Words& refusal) {
  const Recipe& wanted = *core_.currentGameModeData;
  server_.Create(wanted.gameMode, SeatsOf(wanted), name, password, std::move(conditions), preview, Property(),
                 Answer("VelornetCreateVipRoom => Create=>", [this, refusal](MatchResult) { Refuse(refusal); }));
}

void MatchFinder::JoinRoom(Recipe recipe) {
  core_.currentGameModeData = std::move(recipe);
  const Recipe& wanted = *core_.currentGameModeData;
  if (!IsConnected()) return Refuse(notThere);
  core_.screens.ShowWaitPage(joiningGame);
  // The recipe's roomName goes where the search passes a room's id, and the name itself is left
  // empty.
  server_.Join(wanted.roomName, SeatsOf(wanted), "", wanted.password, Version(), Property(),
               Answer("VelornetJoinVipRoom => Join=>", [this](MatchResult result) {
                 Refuse(result == MatchResult::WrongPassword ? wrongPassword : notThere);
               }));
}

// --- What comes of the requests ---

VelorServer::Done MatchFinder::Answer(const char* request, std::function<void(MatchResult)> refuse) {
  return [this, request, refuse = std::move(refuse)](MatchResult result) {
    // Without a recipe nobody waits for the answer any more. A success must still be cancelled, or
    // the player would keep a place in a room that they never see. A failure needs nothing.
    if (!core_.currentGameModeData) {
      if (result == MatchResult::Succeed) server_.Cancel([](MatchResult) {});
    } else if (result == MatchResult::Succeed) {
      room_.Enter(*games_.Info(), GetRoomClass(core_.currentGameModeData->roomType));
    } else {
      log::Error(std::string(request) + ReasonOf(result));
      refuse(result);
    }
  };
}

void MatchFinder::OnDisconnected() {
  // The map is tested before its kind is read, as there may be none. Maps with a Revav Izodaro
  // room don't depend on this connection, so its loss doesn't end their search.
  const bool isSearching = core_.currentGameModeData && games_.Info() && !games_.Info()->isRevavIzodaroRoom;
  if (isSearching) GiveUpSearch();
}

void MatchFinder::Refuse(const Words& why) {
  engines_.Present().KickPlayerOut({});
  core_.screens.ShowRefusal(why);
}

void MatchFinder::GiveUpSearch() {
  engines_.Present().KickPlayerOut({});
  core_.screens.CloseWaitPage(MatchRoom::broken, 1);
}

// Writes the profile that the other players in the room get to read. It needs a chosen map,
// because clan wars add the clan's score. There, -1 means that the player has no clan, which
// differs from a clan with a score of 0.
Json MatchFinder::Property() const {
  const bool isForClan = games_.Info()->mapType == MapType::ClanWars;
  Json profile = WriteProfile(GetCurrentOnlinePlayer(core_.describePlayer(), 0), isForClan);
  if (isForClan) profile.Set("clanCup", Clans::Me() ? Clans::Me()->score : -1);
  return profile;
}

Json MatchFinder::Conditions(const std::string& voiceAddress, int protocol) {
  Json conditions = Version();
  // Splits the address at its first colon: "host:7000" gives "host" and "7000", both as text. An
  // address without a colon adds no voice settings at all.
  const std::size_t colon = voiceAddress.find(':');
  if (colon != voiceAddress.npos) {
    conditions.Set("voice_ip", voiceAddress.substr(0, colon));
    conditions.Set("voice_port", voiceAddress.substr(colon + 1));
    conditions.Set("voice_protocol", protocol);
  }
  // Drawn once by the device that makes the room and sent along with the conditions, so the
  // players needn't agree on who starts.
  conditions.Set("starter_player", World::Get().random.Range(0, 4));
  return conditions;
}

// --- The list ---

bool MatchFinder::FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) {
  // The result only says whether the list was requested. If it is false, onRooms is never called.
  if (!IsConnected()) return false;
  server_.GetVIPRooms(
      [=, this, map = properties.at("game_mode"), onRooms = std::move(onRooms)](const std::vector<VIPRoom>& rooms) {
        std::vector<RealTimeRoomInfo> found;
        // The names are collected anew from each list, before rooms of other maps are skipped, so
        // a name counts as taken whichever map it belongs to.
        roomNames_.clear();
        for (const VIPRoom& room : rooms) {
          roomNames_.insert(Folded(room.roomName));
          if (room.matchName != map) continue;
          models::RoomMetaData meta;
          meta.roomState = room.isClosed ? models::RoomState::Started : models::RoomState::Waiting;
          meta.roomName = room.roomName;
          // The list only tells that there is a password, so any text that isn't empty can stand
          // for it.
          meta.roomPassword = room.hasPassword ? "*" : "";
          meta.playersCount = 4;
          // -1 marks a room that states no fee, as opposed to one that costs 0.
          meta.roomFee = room.roomPreview.GetOr("room_fee", -1);
          meta.roomCondition = room.roomPreview.GetOr("condiotion", 0);
          // Marks the room as open to beginners, so that the list of rooms also shows it to them.
          meta.haveFirstPlayAi = true;
          models::RoomPlayersData players;
          for (const RoomMember& member : room.members) players.onlinePlayers.push_back(ReadProfile(member.property));
          RealTimeRoomInfo& info = found.emplace_back();
          info.id = room.roomId;
          info.type = roomClass;
          info.playerCount = static_cast<int>(room.members.size());
          info.isPrivate = room.hasPassword;
          // Says that the room has one seat more than it really has. Otherwise the lobby would leave out rooms in which
          // only one seat is free.
          info.maxPlayer = static_cast<std::uint8_t>(meta.playersCount + 1);
          info.properties = {models::Property(meta), models::Property(players)};
        }
        // Also called with an empty list, so the caller learns that there are no rooms for this
        // map.
        onRooms(found);
      });
  return true;
}

}  // namespace veloria::matches
