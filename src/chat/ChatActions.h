#pragma once

#include "chat/MessageData.h"
#include "engine/Component.h"

namespace veloria {

class Chat;
class Text;

// What can be done with another player's message: a panel that opens beside it.
class ChatActions : public Component {
 public:
  void Open(const MessageData& message);
  void Close() { GetObject().SetActive(false); }

  void Replay();
  void PrivateChat();
  void Report();
  void OpenLink();
  // The functions below are for moderators only.
  void Remove();
  void PinMessage() { Pin("pin"); }
  void PinVoteMessage() { Pin("pin vote"); }
  void PinVideoMessage() { Pin("pin video"); }

  // --- Messages that lead somewhere ---
  // Whether a message is an invitation to a table whose words the game has written itself.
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
  Ref<Text> speaker_, quote_;  // the texts that show the message's author and its first words
  Ref<Object> pinBtn_, pinVote_, pinVideo_;
  Ref<Object> removeBtn_;
  Ref<Object> reportGo_;
  Ref<Object> replyBtn_;
  Ref<Object> privateBtn_;
  Ref<Object> linkBtn_;
};

}  // namespace veloria
