#pragma once

#include <unordered_map>

#include "server/Allowances.h"
#include "server/VoiceRights.h"
#include "server/matches/MatchSessions.h"
#include "server/rooms/Passwords.h"

namespace veloria::server {

// The server of the tables at which every game plays for itself. It brings players together and passes on what they
// say, in one order for all of a room; of the games it knows nothing.
class MatchServer final : MatchSessionsHandler {
 public:
  struct Options {
    net::socketio::ServerOptions link;
    std::chrono::milliseconds longestAbsence{30'000};
    limits::Rate mostTalk = limits::talk;
    VoiceDoor voices = [](const std::string&, const VoiceRights&) {};
  };

  // Throws Error when the port is taken.
  explicit MatchServer(const Options& options);
  ~MatchServer();

  std::uint16_t Port() const { return server_->Port(); }
  // Whether this room waits for one more player. Any thread may ask.
  bool HasPlace(const std::string& room);
  // Who plays at its tables, as whom they say they are. Any thread may ask.
  std::vector<std::string> Seated();

 private:
  struct Player {
    MatchSession* session = nullptr;
    std::string token;  // by which he logs in: nobody else ever sees it
    std::string name;   // by which the others know him
    bool isChatting = false;
  };
  struct Member {
    Player* player = nullptr;
    std::string property;
    std::string id;  // in it
  };
  struct Room {
    std::string id, matchName, status, name, password;
    WrongPasswords wrongPasswords;
    std::set<std::string> known;  // who has been there, by token: they need no password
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
  // How he presents himself. Read before there is a room for him, since one that nobody enters would stay for ever.
  static Member Introduce(Player& player, const Json& body);
  void Enter(Member newcomer, Room& room, const char* reply);
  void Leave(Player& player);
  void ListRooms(Player& player);
  void CountPlayers(Player& player, const Json& body);
  // What is said in a room; false when it isn't his.
  bool Talk(Player& player, const std::string& act, const Json& body);
  void Chat(Player& player, const std::string& act, const Json& body);

  Player* Find(const MatchSession& session) const;
  Room* FindRoom(const Player& player);
  Room& AddRoom(const Json& body, const char* status);
  static Json Describe(const Member& member, const Player& viewer);
  static void TellOthers(const Room& room, const Player& player, const Json& notice);
  // Lets those who are there talk to each other, as whom they say they are.
  void OpenVoices(const Room& room) const;
  // Tells all, himself as well: what happens in a room comes to everybody in the same order.
  static void TellAbout(const Room& room, const Player& player, const char* act);

  const VoiceDoor voices_;
  const limits::Rate mostTalk_;
  Allowances allowances_;
  net::Loop loop_;
  std::map<std::string, std::unique_ptr<Player>> players_;  // by token
  std::deque<std::string> away_;                            // those who went last and may come back, by token
  std::unordered_map<const MatchSession*, Player*> present_;
  std::vector<std::unique_ptr<Room>> rooms_;
  std::deque<Json> talk_;  // the last words of the common chat
  std::unique_ptr<MatchSessions> sessions_;
  std::unique_ptr<net::socketio::Server> server_;
};

}  // namespace veloria::server
