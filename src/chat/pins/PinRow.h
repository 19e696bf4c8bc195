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

// One pin on the screen: who pinned what and when, and a button that leads somewhere. Parts that this kind of pin
// doesn't have are hidden.
class PinRow : public Component {
 public:
  // Shows a pin in this row. False when the pin can't be shown now.
  virtual bool SetData(const PinData& pin);
  virtual void Act();  // called when the pin's button is tapped
  // Called before the row of this pin is removed.
  virtual void Close();

  static void Describe(Type& type);

 protected:
  void ShowHead(const PinData& pin);
  // Reads a text from a pin's content; empty when the content doesn't have it.
  static std::string TextOf(const Json& content, const char* key);

  Ref<Translation> words_;

 private:
  bool ShowLink(const Json& content);
  // Shows who has opened a table, and for which game.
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
