#pragma once

#include <unordered_map>

#include "server/core/Allowances.h"
#include "server/core/VoiceRights.h"
#include "server/matches/MatchSessions.h"
#include "server/rooms/Passwords.h"

namespace veloria::server {

// The server for tables at which each player's device runs the game itself. It brings players together in rooms and
// passes on their messages, in the same order for all members of a room; it knows nothing of the games.
class MatchServer final : MatchSessionsHandler {
 public:
  struct Options {
    net::socketio::ServerOptions link;
    std::chrono::milliseconds longestAbsence{30'000};
    limits::Rate mostTalk = limits::talk;
    VoiceDoor voices = [](const std::string&, const VoiceRights&) {};
  };

  // Starts the match server; throws Error when its port is taken.
  explicit MatchServer(const Options& options);
  ~MatchServer();

  std::uint16_t Port() const { return server_->Port(); }
  // Accepts a web page's link, which has come to the HTTP server. Any thread may call this.
  void Admit(const net::WebSocketRequest& request) { server_->Admit(request); }
  // Whether the room with this id waits for one more player. Any thread may ask.
  bool HasPlace(const std::string& room);
  // The ids of all players who sit at a table of the match server. Any thread may ask.
  std::vector<std::string> Seated();

 private:
  struct Player {
    MatchSession* session = nullptr;
    std::string token;  // the player's login token, which other players never see
    std::string name;   // the name by which the other players know this one
    bool isChatting = false;
  };
  struct Member {
    Player* player = nullptr;
    std::string property;
    std::string id;
  };
  struct Room {
    std::string id, matchName, status, name, password;
    WrongPasswords wrongPasswords;
    // The login tokens of players who have been in this room before, and need no password to come back.
    std::set<std::string> known;
    int maxPlayer = 0;
    Json conditions, preview;
    bool isOpen = true;
    std::vector<Member> members;
    std::vector<std::pair<std::string, std::string>> data;
  };

  void OnPacket(MatchSession& session, const Json& body) override;
  void OnLinkLost(MatchSession& session) override;
  void OnGone(MatchSession& session) override;

  void Login(MatchSession& session, const std::string& token);
  void Make(Player& player, const Json& body);
  void Create(Player& player, const Json& body);
  void Join(Player& player, const Json& body);
  // Reads the text with which a player describes themselves to the others at a table. This is done before a room is
  // created for the player: if it failed later, an empty room would stay for ever.
  static Member Introduce(Player& player, const Json& body);
  void Enter(Member newcomer, Room& room, const char* reply);
  void Leave(Player& player);
  void ListRooms(Player& player);
  void CountPlayers(Player& player, const Json& body);
  // Handles what a player sends about the room that they are in, such as a message for its other members. Returns false
  // when it is refused.
  bool Talk(Player& player, const std::string& act, const Json& body);
  void Chat(Player& player, const std::string& act, const Json& body);

  Player* Find(const MatchSession& session) const;
  Room* FindRoom(const Player& player);
  Room& AddRoom(const Json& body, const char* status);
  static Json Describe(const Member& member, const Player& viewer);
  static void TellOthers(const Room& room, const Player& player, const Json& notice);
  // Lets the members of a room use its voice channel, which knows them by the ids that they have at the table.
  void OpenVoices(const Room& room) const;
  // Tells all members of a room that one of them has lost the connection or has come back. That member is told, too, so
  // that everything reaches everybody in the same order.
  static void TellAbout(const Room& room, const Player& player, const char* act);

  const VoiceDoor voices_;
  const limits::Rate mostTalk_;
  Allowances allowances_;
  net::Loop loop_;
  // All players who are connected or may come back, by their login tokens.
  std::map<std::string, std::unique_ptr<Player>> players_;
  // The login tokens of players who have left and may come back, in the order in which they left.
  std::deque<std::string> away_;
  std::unordered_map<const MatchSession*, Player*> present_;
  std::vector<std::unique_ptr<Room>> rooms_;
  std::deque<Json> talk_;  // the latest messages of the chat that all players on the match server share
  std::unique_ptr<MatchSessions> sessions_;
  std::unique_ptr<net::socketio::Server> server_;
};

}  // namespace veloria::server
