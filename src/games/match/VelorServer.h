#pragma once

#include <functional>
#include <optional>

#include "base/OutsideWork.h"
#include "games/match/GameRoom.h"
#include "net/socketio/StickyConnection.h"
#include "services/settings/VelorNetConfig.h"

namespace veloria::matches {

enum class MatchResult { Succeed, Fail, WrongPassword };
enum class CloseRoomResult { Succeed, Fail, IsClosed };
enum class GoRunMode { Normal, Exception };

struct ChatMessage {
  std::string senderLoginToken;
  std::string message;
  Json senderProperty;
};

// The client of the match server. It brings the player into a room, and exchanges messages with the other players
// there. All of it runs on the main thread.
class VelorServer {
 public:
  using Done = std::function<void(MatchResult)>;

  VelorServer(MainThreadQueue& queue, VelorNetConfig config);

  // These functions are called when the state of the connection to the match server changes.
  std::function<void()> OnLogin;
  std::function<void()> OnDisconnect;
  std::function<void(bool isLow)> OnLowConnection;
  // These functions are called when something happens in the room in which the player is.
  std::function<void(const RoomMember&)> OnPlayerEnter;
  std::function<void(const std::string& loginToken)> OnPlayerCanceled;
  std::function<void(const RoomMember&)> OnPlayerLeft;
  std::function<void(const RoomMember&)> OnUserLowConnection;
  std::function<void(const RoomMember&)> OnReJoin;
  std::function<void()> OnClosedRoom;
  std::function<void(const RoomMessage&)> OnReceivedMessage;
  std::function<void(const std::string& key)> OnRoomDataUpdated;
  std::function<void(const Json& data)> OnGodData;
  // These functions are called when a chat message arrives.
  std::function<void(const ChatMessage&)> OnGlobalMessage;
  std::function<void(const ChatMessage&)> OnPrivateMessage;

  void Connect();
  void Close();
  // Must be called once a frame, with the game time and the real time since the last frame, in seconds. `isReachable`
  // tells whether the device is online.
  void Update(float delta, float realDelta, bool isReachable);
  void Pause() { sticky_->Pause(); }
  void Resume() { sticky_->Resume(); }

  bool IsLogin() const { return isLogin_; }
  // Whether the connection to the match server is interrupted at the moment.
  bool IsLowConnection() const { return isLowConnection_; }
  // The time that the match server takes to answer, in milliseconds; infinite if the player isn't logged in.
  float Ping() const;
  const std::string& AccountId() const { return accountId_; }
  const std::string& LoginToken() const { return loginToken_; }

  void AllOnlineUsers(std::function<void(int)> result);
  void CustomOnlineUsers(const std::string& matchName, MatchStatus status, std::function<void(int)> result);

  // Requests to find, create or join a room. If the same request is sent twice, the later one gets the answers.
  void CreateAndJoin(const std::string& matchName, int maxPlayer, Json conditions, const Json& property, Done result);
  void Create(const std::string& matchName, int maxPlayer, const std::string& roomName, const std::string& password,
              Json conditions, const Json& preview, const Json& property, Done result);
  void Join(const std::string& roomId, int maxPlayer, const std::string& roomName, const std::string& password,
            Json conditions, const Json& property, Done result);
  void GetVIPRooms(std::function<void(const std::vector<VIPRoom>&)> result);

  // The room in which the player is; null without one.
  GameRoom* CurrentRoom() { return room_ ? &*room_ : nullptr; }
  // Both functions leave the room. `Cancel` is for a room that still waits for players, and `Leave` for one whose game
  // has begun.
  void Cancel(Done result);
  void Leave();
  void CloseRoom(std::function<void(CloseRoomResult)> result);
  void SendMessage(const Json& message, Done result);
  void SetRoomData(const std::string& key, const std::string& value, Done result);
  // Some actions must happen only once for the whole room. Sends such an action, unless another player's device was
  // faster.
  void GodRun(const Json& data, GoRunMode mode, Done result);
  // Delivers the messages that came while the game couldn't handle them.
  void ClearBuffers();

  void JoinToGlobalChat(std::function<void(const std::vector<ChatMessage>&)> result);
  void GlobalChatMessage(const std::string& message, const Json& property);
  void PrivateChatMessage(const std::string& message, const std::string& receiver, const Json& property);
  void LeaveChat(Done result);

 private:
  using Reply = std::function<void(const Json&)>;

  void MakeConnection();
  void OnPacket(const Json& body, const std::string& act);
  void OnRoomNotice(const Json& body, const std::string& act);
  void OnRoomResult(const Json& body, const Done& result);
  void OnGodRun(const Json& body);
  // Sends a request to the server, whose answer comes as a message with the name `answer`.
  void Ask(Json request, const std::string& answer, Reply reply);
  Json InRoom(const char* act) const;
  std::string Packed(Json conditions) const;

  MainThreadQueue& queue_;
  const VelorNetConfig config_;
  std::unique_ptr<net::StickyConnection> sticky_;
  // Closed connections. They are deleted only in the next frame, because the code that closes a connection may have
  // been called by that connection.
  std::vector<std::unique_ptr<net::StickyConnection>> closed_;
  std::map<std::string, Reply> replies_;
  Done matchResult_, createResult_, joinResult_;
  std::function<void(CloseRoomResult)> closedRoom_;
  std::function<void(const std::vector<VIPRoom>&)> vipRooms_;
  std::optional<GameRoom> room_;
  std::string loginToken_;
  std::string accountId_;
  bool isLogin_ = false;
  std::optional<OutsideWork> login_;  // exists while the server's answer to the sign-in is awaited
  bool isLowConnection_ = false;
  // How many seconds remain until the player is sent back into their room; 0 if that isn't planned.
  float rejoinIn_ = 0;
};

}  // namespace veloria::matches
