#pragma once

#include "chat/ChatInput.h"

namespace veloria {

struct RealTimeRoomInfo;

// The commands that moderators type in the chat: "mute 30" as the answer to a message, or "close chat". The back end is
// asked first; then the words are published, and every game that reads them follows. Only players whom the server names
// as moderators count as such.
class AdminCommands {
 public:
  using Ordered = std::function<void(const ChatDraft&)>;

  // Carries out the command in a moderator's message, and then calls `onDone` with the message that is to be published.
  // If the message is no command, that happens at once. If the back end refuses the command, it never happens.
  static void Order(Chat& chat, ChatDraft draft, Ordered onDone);
  // Pins a room of a list, for everybody who reads the lobby's chat.
  static void PinLiveGame(const RealTimeRoomInfo& room);
  // Carries out on this device what a moderator orders by a message.
  static void Apply(Chat& chat, GlobalChatType tab, const MessageData& message, const chat::Properties& properties);
  // Whether moderators have hidden the lobby's chat from this player, as its history tells.
  static bool IsHidden(const Chat& chat, const std::vector<chat::ChannelMessage>& history);
  // Whether the chat shows a message. Players don't see the messages with which moderators give commands.
  static bool IsShown(const Chat& chat, const MessageData& message, const chat::Properties& properties);
};

}  // namespace veloria
