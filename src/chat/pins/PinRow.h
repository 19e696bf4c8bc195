#pragma once

#include "chat/MessageData.h"
#include "chat/pins/PinData.h"
#include "engine/Component.h"

namespace veloria {

class BasePlayer;
class Image;
class PinVotes;
class RemoteImage;
class Text;
class Translation;
class VoiceMessage;

// Shows one pinned notice above the chat: its author, time and text, and a button that opens something.
class PinRow : public Component {
 public:
  // Shows a pinned notice in this row. Returns false when the notice can't be shown now.
  virtual bool SetData(const PinData& pin);
  virtual void Act();  // called when the player taps the button of the notice that is pinned above the chat
  // Called before this notice is removed from the screen.
  virtual void Close();

  static void Describe(Type& type);

 protected:
  void ShowHead(const PinData& pin);
  // Reads a text from the notice's data; empty if it is missing.
  static std::string TextOf(const Json& content, const char* key);

  Ref<Translation> words_;

 private:
  bool ShowLink(const Json& content);
  // Shows an invitation to a table: who invites, and to which game.
  bool ShowInvitation();
  void ShowVoice(const Json& content);
  void ShowSouvenirs(const Json& content);

  MsgProperty link_;
  Ref<Text> nickName_;
  Ref<Image> verifyImage_;
  Ref<Text> time_;
  Ref<VoiceMessage> voice_;
  Ref<RemoteImage> newsImage_;
  Ref<Object> button_;
  Ref<Text> buttonText_;
  Ref<PinVotes> votes_;
  Ref<Object> souvenirs_;
  Ref<Object> invitation_;
  Ref<BasePlayer> creator_;
  Ref<Image> game_;
};

}  // namespace veloria
