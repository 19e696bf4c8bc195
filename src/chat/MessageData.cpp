/*
 * Turns messages from the chat service, whose extra data are pairs of strings, into the
 * MessageData that the game keeps. Both constructors go through Take, which copies the common
 * fields and has MsgProperty::Read fill in the rest; then each adds what sets its kind apart.
 * Missing or unreadable numbers become defaults instead of errors. Quote serves the way back:
 * ChatInput sends its result as r_msg, in which Take recognises a removal notice.
 */
#include "chat/MessageData.h"

#include <strings.h>
#include <charconv>

#include "base/Words.h"
#include "chat/packs/StickerHelper.h"
#include "engine/text/Words.h"
#include "engine/ui/Language.h"
#include "player/OwnId.h"

namespace veloria {

namespace {

// A quoted notice arrives in the language of the player who answered, so Take compares r_msg with
// both texts. If either is changed, quotes with the former text no longer count as removed.
const Words removalNotice{.fa = "توسط ادمین پاک شد", .en = "Removed By Admin"};

// Reads the properties of one chat message by their names. If a property is missing, a default value is returned.
class Reader {
 public:
  explicit Reader(const chat::Properties& properties) : properties_(properties) {}

  bool Has(const char* key) const { return properties_.contains(key); }
  std::string Text(const char* key) const {
    const auto found = properties_.find(key);
    return found == properties_.end() ? "" : found->second;
  }
  std::string Words(const char* key) const { return OnlyWords(Text(key)); }
  std::string Name(const char* key) const {
    std::string name = Words(key);
    std::replace(name.begin(), name.end(), '\n', ' ');
    return name;
  }
  int Number(const char* key, int fallback) const {
    const std::string text = Text(key);
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Parsing stops at the first character that doesn't fit, so `end` is checked as well. "12"
    // gives 12, while "12a", an empty text and a number too large for int give the fallback.
    return error == std::errc() && end == text.data() + text.size() ? value : fallback;
  }
  bool Flag(const char* key) const { return strcasecmp(Text(key).c_str(), "true") == 0; }
  // Reads a value of an enum; a value that this game doesn't know counts as the first one.
  template <typename Enum>
  Enum Member(const char* key, Enum last) const {
    // `last` must be the enum's highest member. If the enum grows, the calls in MsgProperty::Read
    // have to change too, or the new values are read as zero.
    const int number = Number(key, 0);
    return number < 0 || number > static_cast<int>(last) ? Enum() : static_cast<Enum>(number);
  }

 private:
  const chat::Properties& properties_;
};

models::DozuRizMessageType LinkKind(const std::string& name) {
  // An unknown name becomes number 0 at first. It then differs from the name of that member, so
  // the result is None.
  const auto number = NamesOf(models::DozuRizMessageType()).NumberOf(name);
  const auto kind = static_cast<models::DozuRizMessageType>(number.value_or(0));
  return NameOf(kind) == name ? kind : models::DozuRizMessageType::None;
}

template <typename Message>
MessageData Take(const Message& message) {
  MessageData data;
  data.messageId = message.messageId;
  data.senderId = message.senderId;
  data.message = OnlyWords(message.message);
  data.createAt = message.createAt.time_since_epoch().count();
  data.property = MsgProperty::Read(message.properties);
  data.isMine = message.senderId == OwnId();
  data.isReplyRemoved = data.property.r_msg == removalNotice.fa || data.property.r_msg == removalNotice.en;
  return data;
}

}  // namespace

std::string RemovalNotice() { return Present(removalNotice); }

MsgProperty MsgProperty::Read(const chat::Properties& properties) {
  const Reader read(properties);
  constexpr VerificationType lastBadge = VerificationType::Green;
  // Keys such as NickName and r_msg must match those that ChatInput::Sign writes. Limits apply
  // after the fallback: a missing level gives 1, but "-3" gives 0.
  MsgProperty property{.clientName = read.Name("NickName"),
                       .avatarIndex = read.Number("avatar", 43),
                       .levelIndex = std::max(0, read.Number("xp_level", 1)),
                       .legendaryBorder = read.Number("legendary_boarder", -1),
                       .kingChat = read.Flag("king"),
                       .verificationType = read.Member("verification_type", lastBadge),
                       .channelName = read.Text("channelName"),
                       .reaction = read.Number("reaction", 0),
                       .visibility = read.Member("visibility_type", ChatVisibility::PreDefine),
                       .isReply = read.Flag("reply"),
                       .r_name = read.Name("r_name"),
                       .r_msg = read.Words("r_msg"),
                       .r_messageId = read.Text("r_messageId"),
                       .r_clientId = read.Text("r_clientId"),
                       .verificationTypeReply = read.Member("r_verification_type", lastBadge),
                       .voiceObjectId = read.Text("voice_id"),
                       .voiceBucketId = read.Text("voice_bucket"),
                       .voiceDuration = std::max(0, read.Number("voice_duration", 0)),
                       .stickerPackId = read.Number("sticker_pack_id", -1),
                       .stickerItemId = read.Number("sticker_item_id", -1),
                       .isDozuRizMessage = read.Has("dozuriz_message_type"),
                       .dozuRizMessageType = LinkKind(read.Text("dozuriz_message_type")),
                       .dozuRizButtonText = read.Name("dozuriz_message_button"),
                       .dozuRizMessage = read.Words("dozuriz_message_text"),
                       .dozuRizPayload = read.Text("dozuriz_message_payload")};
  if (property.isReply && property.r_msg.empty()) property.r_msg = "Sticker";
  return property;
}

MessageData::MessageData(const chat::ChannelMessage& message) : MessageData(Take(message)) {
  // The property channelName can differ from this, since ChatInput writes the window's channel
  // there even when it sends to the channel of a tier. Moderators' answers in the chat for levels
  // go to the channel kept here.
  channel = message.channelName;
}
MessageData::MessageData(const chat::PrivateMessage& message) : MessageData(Take(message)) { isPrivate = true; }

std::string MessageData::Quote() const {
  // Removal is tested first, so that an answer can't repeat what a moderator took away. Recordings
  // and stickers are sent with a placeholder as their text, so they are quoted by a word or an
  // emoji instead.
  if (isRemoved) return RemovalNotice();
  if (property.HasVoice()) return "Voice";
  if (property.HasSticker()) {
    const std::string said = StickerHelper::EmojiOf(property.stickerPackId, property.stickerItemId);
    return said.empty() ? "Sticker" : said;
  }
  return property.reaction > 0 ? "Sticker" : message;
}

}  // namespace veloria
