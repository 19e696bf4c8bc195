#pragma once

#include <functional>
#include <optional>

#include "chat/ChatObstacle.h"
#include "chat/MessageData.h"
#include "engine/Component.h"

namespace veloria {

class Button;
class Chat;
class Image;
class InputField;
class MicrophoneRecorder;
class PackItems;
class Text;
class Translation;

// A chat message that the player is about to send.
struct ChatDraft {
  std::string text;
  int reaction = 0;
  int packId = -1;
  int itemId = -1;  // the number of the sticker in its sticker pack; -1 if the message is no sticker
  std::string pinPayload;
  std::string unpinType;
  // Whether the player has typed this message. Only then is the text field cleared after sending.
  bool isTyped = false;
};

// Where a chat message is sent: to one or more chat channels, or to a single player. This is decided when the player
// taps the send button, even if the message is sent later.
struct ChatRoute {
  std::vector<std::string> channels;
  std::string receiver;  // the id of the player who gets the chat message if it is private; otherwise empty
  int ttl = 0;           // how many minutes the chat message is kept
  chat::Properties properties;
};

// The lower part of a chat window, where the player writes: the text field, the message that they are answering, or the
// reason why they can't write.
class ChatInput : public Component {
 public:
  // --- Answering ---
  std::optional<MessageData> reply;
  // Whether the next chat message goes to one player only; always true in a chat with a friend.
  bool privateFlag = false;
  std::string chatPlayerId;  // the friend with whom the player talks in this chat; empty in other chats
  void Replay(const MessageData& message, bool isPrivate);
  void ReplyCancel();
  void OnTabChanged();
  // Clears the text field, the answer and the recording when the player changes to another tab of the chat. Text for a
  // single person is kept and appears again when the player next writes to them.
  void Clear();
  void OnMessageRemoved(const std::string& messageId);

  // --- Sending ---
  // Sends a message in a chat that doesn't use the chat server, such as that of a talk room. Not set in other chats.
  std::function<void(const std::string& text, const chat::Properties& properties)> publish;
  // Called after a message was sent to the chat server. The server may still refuse it.
  std::function<void()> sent;
  void SendMsg();
  void Reaction(int reactionIndex) { Send({.reaction = reactionIndex}); }
  void SendSticker(int packId, int itemId) { Send({.packId = packId, .itemId = itemId}); }
  void SendPreDefineChat(const std::string& chat) { Send({.text = chat}); }
  void StartRecording();
  void ResetRecording();
  void SendVoiceChat();
  // Finds the channels or the player to whom a chat message has to be sent. Returns nothing if the player may not write
  // there now.
  std::optional<ChatRoute> RouteOf(const ChatDraft& draft) const;

  // --- Pickers ---
  void OpenStickerPanel();
  void TogglePreDefineChatPanel();
  void GoToSticker(int packId);  // opens the sticker picker at the pack with this id
  void ClosePickers();
  // Closes the open picker for stickers or phrases, or else cancels the answer to a message; false when there is
  // neither.
  bool CloseOne();

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  std::optional<ChatObstacle> FindObstacle() const;
  std::string Receiver() const;  // the id of the player who gets the next message if it is private; otherwise empty
  // Keeps the unfinished text for the person to whom the player was writing, and shows the one that they have begun for
  // the person to whom they write now.
  void TurnToReceiver();
  // Whether the chat is connected. If not, the player is told that messages can't be sent now.
  bool CheckLink() const;
  void Send(ChatDraft draft);
  void SendNow(const ChatDraft& draft, ChatRoute route);
  std::vector<std::string> Channels() const;
  chat::Properties Sign(const ChatDraft& draft) const;
  static Routine Upload(std::vector<float> samples, int seconds, ChatRoute route);
  void Finish(const ChatDraft& draft);
  void ShowReply();
  void ShowObstacle();
  void Toggle(const Ref<Object>& picker);
  // shows this picker for stickers or phrases and hides the other one; null hides both
  void ShowPicker(const Ref<Object>& picker);
  Chat& Window() const;

  Ref<InputField> inputMsg_;
  Ref<Button> sendBtn_;
  Ref<Object> replyBar_;
  Ref<Text> nickNameReplayed_;
  Ref<Image> verifyReplyImage_;
  Ref<Text> msgReplayed_;
  Ref<Object> privateText_;
  Ref<Object> privateLook_;
  Ref<Object> words_;
  Ref<Object> obstacle_;
  Ref<Translation> obstacleText_;
  Ref<Object> pickerButtons_;
  Ref<MicrophoneRecorder> recorder_;
  Ref<Object> bar_;
  Ref<Object> voiceRecordButton_;
  Ref<PackItems> replyFavoriteStickers_;
  Ref<Object> noFavorite_;  // shown in the place of the favourite stickers while the player has none
  Ref<Object> stickerPanel_;
  Ref<Object> preDefineChatPanel_;
  // The lit backgrounds of the buttons for stickers and phrases; only the button of the open picker is lit.
  Ref<Object> stickersLit_, phrasesLit_;
  // The id of the player to whom the text in the text field is addressed; empty for a public message.
  std::string writesTo_;
  // Private messages that the player has begun to write, by the id of the receiver.
  std::map<std::string, std::string> begun_;
  // Whether to put the cursor into the text field in the next frame, unless the player uses a touch screen.
  bool wantsFocus_ = false;
};

}  // namespace veloria
