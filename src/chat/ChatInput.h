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

// What is about to be sent.
struct ChatDraft {
  std::string text;
  int reaction = 0;
  int packId = -1;
  int itemId = -1;  // with the pack: a sticker
  std::string pinPayload;
  std::string unpinType;
  bool isTyped = false;  // else what he is typing stays
};

// Where a message goes. It is settled at the press of the button, whatever happens until it is sent.
struct ChatRoute {
  std::vector<std::string> channels;
  std::string receiver;  // of a private message
  int ttl = 0;           // minutes
  chat::Properties properties;
};

// Writes for the player: the line to type in, the message that is answered, and whatever keeps him from writing.
class ChatInput : public Component {
 public:
  // --- Answering ---
  std::optional<MessageData> reply;
  bool privateFlag = false;  // the next message is private; always with a friend
  std::string chatPlayerId;  // the friend of a friend's chat
  void Replay(const MessageData& message, bool isPrivate);
  void ReplyCancel();
  void OnTabChanged();
  // Words, the answered message and a recording were meant for those who were talked to until now. Words for one person
  // wait until the player turns to him again.
  void Forget();
  void OnMessageRemoved(const std::string& messageId);

  // --- Sending ---
  // Where the messages of a chat go that isn't one of the chat service's.
  std::function<void(const std::string& text, const chat::Properties& properties)> publish;
  // Something was sent. The service says nothing to what it refuses.
  std::function<void()> sent;
  void SendMsg();
  void Reaction(int reactionIndex) { Send({.reaction = reactionIndex}); }
  void SendSticker(int packId, int itemId) { Send({.packId = packId, .itemId = itemId}); }
  void SendPreDefineChat(const std::string& chat) { Send({.text = chat}); }
  void StartRecording();
  void ResetRecording();
  // What was recorded, into the chat in which the button was pressed.
  void SendVoiceChat();
  // Nothing when the player may not write there now.
  std::optional<ChatRoute> RouteOf(const ChatDraft& draft) const;

  // --- Pickers ---
  void OpenStickerPanel();
  void TogglePreDefineChatPanel();
  void GoToSticker(int packId);  // the picker, at this pack
  void ClosePickers();
  // Closes a picker, or else the answer; false when neither is open.
  bool CloseOne();

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  std::optional<ChatObstacle> FindObstacle() const;
  std::string Receiver() const;  // of a private message; else empty
  // Nobody is offered what was begun for somebody else.
  void TurnToReceiver();
  // Tells when nothing can be sent.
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
  void ShowPicker(const Ref<Object>& picker);  // or none
  Chat& Window() const;

  Ref<InputField> inputMsg_;
  Ref<Button> sendBtn_;
  Ref<Object> replyBar_;
  Ref<Text> nickNameReplayed_;
  Ref<Image> verifyReplyImage_;
  Ref<Text> msgReplayed_;
  Ref<Object> privateText_;
  Ref<Object> privateLook_;
  Ref<Object> words_;  // what is typed
  Ref<Object> obstacle_;
  Ref<Translation> obstacleText_;
  Ref<Object> pickerButtons_;
  Ref<MicrophoneRecorder> recorder_;
  Ref<Object> bar_;
  Ref<Object> voiceRecordButton_;
  Ref<PackItems> replyFavoriteStickers_;
  Ref<Object> noFavorite_;  // in their place, as long as he has sent none
  Ref<Object> stickerPanel_;
  Ref<Object> preDefineChatPanel_;
  Ref<Object> stickersLit_, phrasesLit_;      // behind the button of the open one
  std::string writesTo_;                      // for whom alone the typed words are; empty: for all
  std::map<std::string, std::string> begun_;  // words by the person who was to read them
  bool isNew_ = false;                        // just opened
};

}  // namespace veloria
