/*
 * Converts the server's chat packets into the messages that the game uses. Missing texts become
 * empty, but a missing or malformed creation time makes the constructor throw.
 */
#include "net/realtime/chat/ChatMessages.h"

#include <charconv>

namespace veloria::chat {

namespace {

Time ReadTime(const std::string& text) {
  std::int64_t milliseconds = 0;
  const char* const end = text.data() + text.size();
  const auto [stopped, error] = std::from_chars(text.data(), end, milliseconds);
  // `from_chars` stops at the first foreign character, so "12a" is refused because its end isn't
  // reached. A number too large for 64 bits is refused through `error`.
  if (text.empty() || stopped != end || error != std::errc()) throw Error("No time in a chat message: " + text);
  return Time(std::chrono::milliseconds(milliseconds));
}

// A missing and an empty text both mean that the message was never edited.
std::optional<Time> ReadEdit(const net::Text& text) {
  return text.value_or("").empty() ? std::nullopt : std::optional(ReadTime(*text));
}

}  // namespace

Message::Message(const auto& packet)
    : messageId(packet.messageId.value_or("")),
      senderId(packet.senderId.value_or("")),
      message(packet.message.value_or("")),
      properties(packet.properties.value_or(Properties())),
      createAt(ReadTime(packet.createAt.value_or(""))),
      editedAt(ReadEdit(packet.editedAt)) {}

ChannelMessage::ChannelMessage(const net::ChannelMessage& packet)
    : Message(packet), channelName(packet.channelName.value_or("")) {}

PrivateMessage::PrivateMessage(const net::PrivateMessage& packet)
    : Message(packet), receiverId(packet.receiverId.value_or("")) {}

}  // namespace veloria::chat
