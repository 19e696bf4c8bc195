#pragma once

#include "chat/MessageData.h"
#include "engine/Component.h"

namespace veloria {

class Chat;
class Text;

// The menu of a chat message, with buttons to answer the message, to report it, or to remove it.
class ChatActions : public Component {
 public:
  void Open(const MessageData& message);
  void Close() { GetObject().SetActive(false); }

  void Replay();
  void PrivateChat();
  void Report();
  void OpenAddress();
  // The functions below remove or pin a chat message. Only players who may moderate the chat see the buttons for them.
  void Remove();
  void PinMessage() { Pin("pin"); }
  void PinVoteMessage() { Pin("pin vote"); }
  void PinVideoMessage() { Pin("pin video"); }

  // --- Messages that lead somewhere ---
  // Whether a message is an invitation to a table. The text of such a message is written by the server, and not by a
  // player.
  static bool IsInvitation(const MsgProperty& message);
  static std::string LinkText(const MsgProperty& message);
  static std::string ButtonText(const MsgProperty& message);
  static bool LeadsSomewhere(const MsgProperty& message);
  void FollowLink(const MsgProperty& message);

  static void Describe(Type& type);

 private:
  Chat& Window() const;
  void Pin(const char* command);

  MessageData message_;
  Ref<Text> speaker_, quote_;  // in the menu of a chat message: the name of its author, and its first words
  Ref<Object> pinBtn_, pinVote_, pinVideo_;
  Ref<Object> removeBtn_;
  Ref<Object> reportGo_;
  Ref<Object> replyButton_;
  Ref<Object> privateButton_;
  Ref<Object> linkButton_;
};

}  // namespace veloria
