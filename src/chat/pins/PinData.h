#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// The kinds of pins above the public chat; there is one of each kind at most.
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

// One pin. Its content is sent as Base64 within the envelope; which members the content has depends on the kind, but
// all have "created_at", by which the same pin is recognised.
struct PinData {
  PinType type = PinType::None;
  std::string message;
  bool isActive = true;
  Json content;

  // These functions read a pin from the text that comes with a message, or from an entry of the server's list. They
  // throw Error when that is impossible.
  static PinData Read(const std::string& text) { return Read(Json::Parse(text)); }
  static PinData Read(const Json& envelope);
  // Makes a new pin, created now.
  static PinData Make(PinType type, Json::Record content);

  std::string Payload() const;  // the content in the form in which it is sent
  std::string Write() const;
  std::string CreatedAt() const { return content.GetOr("created_at", std::string()); }
};

}  // namespace veloria
