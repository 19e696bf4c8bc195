#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// The kinds of notices that moderators can pin above the public chat. Only one notice of each kind is shown at a time.
enum class PinType {
  None,
  Text,
  Voice,
  VelorOffer,
  Vote,
  CountDown,
  LiveGame,
  Video,
  VelorOfferTwo,
  DozuRizMessage,
  VelorOfferThree,
  VelorOfferFour,
  VelorOfferFive,
  Souvenirs
};

// A notice that is pinned above the public chat. `content` has different members for each kind of notice, but always
// "created_at", by which a notice is recognised when it is sent again.
struct PinData {
  PinType type = PinType::None;
  std::string message;
  bool isActive = true;
  Json content;

  // These functions read a pinned notice that came with a chat message or in the server's list of notices. They throw
  // Error if it can't be read.
  static PinData Read(const std::string& text) { return Read(Json::Parse(text)); }
  static PinData Read(const Json& envelope);
  // Creates a notice to be pinned, with the current time as its date.
  static PinData Make(PinType type, Json::Record content);

  // The content of the notice that is pinned above the chat, encoded as Base64 for sending.
  std::string Payload() const;
  std::string Write() const;
  std::string CreatedAt() const { return content.GetOr("created_at", std::string()); }
};

}  // namespace veloria
