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

  // Carries out what a moderator has typed. Calls back with what is to be published: at once for plain words, never
  // when the back end refuses.
  static void Order(Chat& chat, ChatDraft draft, Ordered onDone);
  // Pins a room of a list, for everybody who reads the lobby's chat.
  static void PinLiveGame(const RealTimeRoomInfo& room);
  // Does what a moderator's message orders here.
  static void Apply(Chat& chat, GlobalChatType tab, const MessageData& message, const chat::Properties& properties);
  // Whether the lobby's chat is hidden from its player, after all that was said there.
  static bool IsHidden(const Chat& chat, const std::vector<chat::ChannelMessage>& history);
  // Whether a message is shown; players don't see commands.
  static bool IsShown(const Chat& chat, const MessageData& message, const chat::Properties& properties);
};

}  // namespace veloria
