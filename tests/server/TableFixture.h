#pragma once

#include <gmock/gmock.h>

#include <deque>

#include "base/SharedTime.h"
#include "games/records/CoveredCards.h"
#include "models/json/Packing.h"
#include "models/room/Notices.h"
#include "models/room/RoomMetaData.h"
#include "models/room/RoomRoundData.h"
#include "server/rooms/Room.h"
#include "tests/server/QuietServices.h"

namespace veloria::server {

// Base class for tests of a game's room on the server. The room has no network, and the tests decide how fast time
// passes.
class TableTest : public testing::Test {
 protected:
  // Reads the record of a round, and puts the true cards into all hands, which no player is sent.
  static models::RoomRoundData WithHands(const Properties& records, std::string_view cards) {
    auto round = models::Deserialize<models::RoomRoundData>(records.at("room_round_data")).value();
    const auto uncover = [&](auto& game) {
      if (!game) return;
      for (models::PlayerHandData& player : game->playersData) {
        for (std::uint8_t& card : player.hand) {
          const auto sign = 2 * static_cast<std::size_t>(card - records::firstCovered);
          card = static_cast<std::uint8_t>(records::CardOfLetter(cards.at(sign)));
        }
      }
    };
    uncover(round.sevenDevilsData);
    uncover(round.unoData);
    uncover(round.fourStoneData);
    return round;
  }

  // A change of the room that the server has sent to all players: the changed records, and the time.
  struct Event {
    Properties records;
    Clock::time_point at;
    std::string cards;  // all cards that lie face down, as the server knows them

    template <models::Model Record>
    std::optional<Record> Get(const char* property) const {
      const auto found = records.find(property);
      return found == records.end() ? std::nullopt : models::Deserialize<Record>(found->second);
    }
    std::optional<models::RoomMetaData> Meta() const { return Get<models::RoomMetaData>("room_meta_data"); }
    std::optional<models::RoomRoundData> Round() const {
      return records.contains("room_round_data") ? std::optional(WithHands(records, cards)) : std::nullopt;
    }
    std::optional<models::RoomPlayersData> Players() const { return Get<models::RoomPlayersData>("room_players_data"); }
  };

  TableTest() {
    const std::string file = "/tmp/veloria-test-time-" + std::to_string(getpid());
    SharedTime::Join(file);
    unlink(file.c_str());
  }
  ~TableTest() override {
    room.reset();
    SharedTime::Leave();
  }

  // Sets the order of the cards in the next decks. Each list holds the cards on top of one deck; the other cards follow
  // in their usual order.
  void PutDecks(std::vector<std::vector<int>> beginnings) {
    services.chance.deck = [beginnings, next = std::size_t{0}](float, float) mutable {
      std::vector<int> deck;
      if (next < beginnings.size()) deck = beginnings[next++];
      for (int card = 0; card < 52; ++card) {
        if (std::ranges::find(deck, card) == deck.end()) deck.push_back(card);
      }
      return deck;
    };
  }

  // Writes down all decks that are shuffled from now on, since no player is sent a whole one.
  void NoteDecks() {
    services.chance.deck = [this, shuffle = services.chance.deck](float minCap, float maxCap) {
      const auto order = shuffle(minCap, maxCap);
      auto& deck = decks.emplace_back();
      for (const int card : order) deck.push_back(rules::Card::At(card));
      return order;
    };
  }

  std::string map = "Own";  // the map of the rooms that are opened from now on
  void Open(const std::string& type, const models::RoomMetaData& meta) {
    OpenWith(type, "room_meta_data", models::Serialize(meta));
  }
  void OpenWith(const std::string& type, const std::string& property, const std::string& record,
                std::int32_t emptyRoomTtl = 10, const std::string& creator = "a") {
    net::RoomOption option{.maxPlayer = 20, .playersTtl = playersTtl, .emptyRoomTtl = emptyRoomTtl};
    option.properties = {{{property, record}, {"max_play_time", "5000"}, {"game_mode", map}}};
    room = std::make_unique<Room>(members_, services, "room", type, option);
    room->Open(creator);
    Introduce(creator);
  }
  // Opens a room and lets these players enter it, each named by one letter. Returns the event with which the game
  // starts.
  Event Start(const std::string& type, models::RoomMetaData meta, const std::string& people) {
    meta.playersCount = static_cast<int>(people.size());
    Open(type, meta);
    for (const char player : people.substr(1)) Enter(std::string(1, player));
    Event event = Next();
    while (!event.Meta() || event.Meta()->roomState != models::RoomState::Started) event = Next();
    return event;
  }
  // Opens a room like `Start`, but the computer plays for all players, and a spectator named "eye" watches them.
  Event StartAlone(const std::string& type, models::RoomMetaData meta, const std::string& people) {
    meta.haveVisitor = true;
    meta.visitorPlayersCount = 1;
    const Event start = Start(type, std::move(meta), people);
    Enter("eye");
    for (const char player : people) room->OnLinkLost(std::string(1, player));
    return start;
  }
  static bool IsEnd(const Event& event) { return event.Meta() && event.Meta()->roomState == models::RoomState::Ended; }
  void Enter(const std::string& player) {
    room->Join(player, "");
    Introduce(player);
  }
  void Introduce(const std::string& player) {
    const models::RoomOnlinePlayer profile{.name = player, .gameHistory = models::GameHistory{{{"Own", lastGames}}}};
    Call(player, "OnPlayerJoinData", {models::ToString(profile)});
  }
  void Call(const std::string& player, const std::string& function, net::Value::List arguments) {
    room->Call(player, {.functionName = function, .functionParameters = std::move(arguments)});
  }

  // Lets a player come in. Returns the code of the refusal, or 0.
  std::int32_t Refusal(const std::string& player, const std::string& password = "") {
    try {
      room->Join(player, password);
    } catch (const RoomRefusal& refusal) {
      return refusal.code;
    }
    return 0;
  }

  void Pass(double seconds) {
    for (const auto end = Clock::now() + std::chrono::duration<double>(seconds); Clock::now() < end;) {
      SharedTime::MoveOn(std::chrono::milliseconds(100));
      room->Tick();
    }
  }
  // Lets time pass until the server sends the next event of the room, and returns it.
  Event Next() {
    for (int i = 0; i < 1000 && members_.events.empty(); ++i) Pass(0.1);
    if (members_.events.empty()) throw Error("Nothing happened for 100 s");
    Event event = std::move(members_.events.front());
    members_.events.pop_front();
    return event;
  }
  bool IsQuiet() const { return members_.events.empty(); }
  // Sends a short message from this player's game to the others, and tells whether the server has passed it on.
  bool IsHeard(const std::string& player, models::RoomNotifyType notice, const std::string& filling = "") {
    const std::string data = models::Compress(models::ToString(models::RoomNotifyData{.type = notice}) + filling);
    const int before = members_.notices;
    room->SendData(player, {.rawData = net::Bytes(data.begin(), data.end())}, net::SendType::Reliable);
    return members_.notices > before;
  }

  template <models::Model Record>
  Record Now(const char* property) const {
    return models::Deserialize<Record>(room->GetProperties().at(property)).value();
  }
  // Reads a record of the room as this player's game has got it.
  template <models::Model Record>
  Record KnownTo(const std::string& player, const char* property) const {
    return models::Deserialize<Record>(members_.known.at(player).at(property)).value();
  }
  std::string KnownText(const std::string& player, const char* property) const {
    return members_.known.at(player).at(property);
  }
  models::RoomMetaData Meta() const { return Now<models::RoomMetaData>("room_meta_data"); }
  models::RoomRoundData Round() const { return WithHands(room->GetProperties(), Cards()); }

  // Called with all records that a player's game has, whenever it gets new ones.
  std::function<void(const std::string& player, const Properties& records)> heard;
  // For how many seconds a room keeps the seat of a player who has lost the connection.
  std::int32_t playersTtl = 600;
  // How the last games on this map have ended for the players who are introduced from now on.
  std::vector<models::GameHistoryType> lastGames;
  RoomServices services = QuietServices();
  std::vector<rules::Cards> decks;
  std::unique_ptr<Room> room;

  // The cards of the room that lie face down, and who may see them.
  std::string Cards() const {
    const Properties now = room ? room->GetProperties() : Properties();
    return now.contains(records::coveredCards) ? now.at(records::coveredCards) : "";
  }

 private:
  struct Members : Audience {
    explicit Members(const TableTest& test) : test(test) {}

    void Send(const std::string& player, Action action, const net::Bytes& payload, net::SendType) override {
      if (action == Action::RoomSendData) ++notices;
      if (action == Action::JoinRoom) known[player] = *net::Decode<net::JoinRoomResponsePacket>(payload)->properties;
      if (action == Action::RoomPropertiesUpdate) {
        Properties changes = *net::Decode<net::RoomPropertiesResponsePacket>(payload)->roomProperties;
        changes.merge(known[player]);
        known[player] = std::move(changes);
      }
      const bool isRecord = action == Action::JoinRoom || action == Action::RoomPropertiesUpdate;
      if (isRecord && test.heard && known[player].contains("room_round_data")) test.heard(player, known[player]);
      if (action != Action::RoomPropertiesUpdate) return;
      // The server sends an event to each player in the room, with the cards that they may see. Only the first copy is
      // written down.
      Properties records = *net::Decode<net::RoomPropertiesResponsePacket>(payload)->roomProperties;
      Properties common = records;
      common.erase(records::coveredCards);
      if (std::exchange(last, common) != common) events.push_back({std::move(records), Clock::now(), test.Cards()});
    }
    void OnRequest(const std::string&, const net::Envelope&) override {}

    const TableTest& test;
    std::deque<Event> events;
    std::map<std::string, Properties> known;  // the room's records as each player's game has last got them
    Properties last;
    int notices = 0;
  };

  Members members_{*this};
};

}  // namespace veloria::server
