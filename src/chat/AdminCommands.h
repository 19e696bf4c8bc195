#pragma once

#include <functional>

#include "chat/ChatInput.h"

namespace veloria {

struct RealTimeRoomInfo;

// The commands that moderators type into the chat, such as "close chat", or "mute 30" as the answer to a player's
// message. Most commands are first sent to the server, which may refuse them. Then the command is published like a chat
// message, and every game that receives it obeys.
class AdminCommands {
 public:
  using Ordered = std::function<void(const ChatDraft&)>;

  // Sends a moderator's command to the server. If the server accepts it, calls `onDone` with the message to publish in
  // the chat; if the server refuses, `onDone` isn't called. An ordinary message is passed to `onDone` at once.
  static void SendCommand(Chat& chat, ChatDraft draft, Ordered onDone);
  // Pins a notice above the public chat that invites everybody to watch the game in this room.
  static void PinLiveGame(const RealTimeRoomInfo& room);
  // Carries out a moderator's command on this device, if the received chat message contains one.
  static void Apply(Chat& chat, GlobalChatType tab, const MessageData& message, const chat::Properties& properties);
  // Whether moderators have hidden the public chat. The last "hide chat" or "show chat" in the chat's history decides.
  static bool IsHidden(const Chat& chat, const std::vector<chat::ChannelMessage>& history);
  // Whether this player sees a message in the chat. Moderators' commands are hidden from other players.
  static bool IsShown(const Chat& chat, const MessageData& message, const chat::Properties& properties);
};

}  // namespace veloria
