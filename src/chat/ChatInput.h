#pragma once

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

// A message that is about to be sent.
struct ChatDraft {
  std::string text;
  int reaction = 0;
  int packId = -1;
  int itemId = -1;  // the number of a sticker in its pack
  std::string pinPayload;
  std::string unpinType;
  // whether the player has typed the message; after a sticker or ready phrase the words in the text field stay there
  bool isTyped = false;
};

// Where a message goes. That is decided when the button is pressed, whatever happens until the message is sent.
struct ChatRoute {
  std::vector<std::string> channels;
  std::string receiver;  // the player who gets a private message
  int ttl = 0;           // how many minutes the message is kept
  chat::Properties properties;
};

// The part of a chat with which the player writes: the text field, the message that is being answered, and the reason
// why they can't write.
class ChatInput : public Component {
 public:
  // --- Answering ---
  std::optional<MessageData> reply;
  bool privateFlag = false;  // whether the next message is private; with a friend it always is
  std::string chatPlayerId;  // the friend with whom the player talks in this chat; empty in other chats
  void Replay(const MessageData& message, bool isPrivate);
  void ReplyCancel();
  void OnTabChanged();
  // Forgets the words, the answered message and a recording, which were meant for the people of the last tab. Words for
  // one person are kept until the player turns to that person again.
  void Forget();
  void OnMessageRemoved(const std::string& messageId);

  // --- Sending ---
  // Sends the messages of a chat that doesn't use the chat service, such as that of a talk room.
  std::function<void(const std::string& text, const chat::Properties& properties)> publish;
  // Called when a message was sent to the chat service, which may still refuse it without an answer.
  std::function<void()> sent;
  void SendMsg();
  void Reaction(int reactionIndex) { Send({.reaction = reactionIndex}); }
  void SendSticker(int packId, int itemId) { Send({.packId = packId, .itemId = itemId}); }
  void SendPreDefineChat(const std::string& chat) { Send({.text = chat}); }
  void StartRecording();
  void ResetRecording();
  // Sends what was recorded to the chat in which the button was pressed.
  void SendVoiceChat();
  // Finds the channels or the person to whom a message goes. Gives nothing when the player may not write there now.
  std::optional<ChatRoute> RouteOf(const ChatDraft& draft) const;

  // --- Pickers ---
  void OpenStickerPanel();
  void TogglePreDefineChatPanel();
  void GoToSticker(int packId);  // opens the sticker picker at this pack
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
  std::string Receiver() const;  // the player who gets a private message; empty for other messages
  // Puts into the text field what the player has begun to write to the present receiver, and keeps the text for the
  // last one.
  void TurnToReceiver();
  // Whether the chat is connected. If not, the player is told that messages can't be sent now.
  bool HasLink() const;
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
  Ref<Object> words_;  // the text field
  Ref<Object> obstacle_;
  Ref<Translation> obstacleText_;
  Ref<Object> pickerButtons_;
  Ref<MicrophoneRecorder> recorder_;
  Ref<Object> bar_;
  Ref<Object> voiceRecordButton_;
  Ref<PackItems> replyFavoriteStickers_;
  Ref<Object> noFavorite_;  // shown instead of the favourites while the player has sent none
  Ref<Object> stickerPanel_;
  Ref<Object> preDefineChatPanel_;
  // the lights behind the buttons for stickers and phrases; only that of the open picker is shown
  Ref<Object> stickersLit_, phrasesLit_;
  // The only person for whom the typed words are meant; empty when they are for all.
  std::string writesTo_;
  std::map<std::string, std::string> begun_;  // what the player has begun to write, by the id of the receiver
  // Whether the text field gets the focus in the next frame, unless the player uses a finger.
  bool wantsFocus_ = false;
};

}  // namespace veloria
