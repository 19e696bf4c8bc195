#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// What can be pinned above the public chat; there is one of each kind at most.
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

// One pin. Its content travels as Base64 within the envelope; which members it has depends on the kind, but all have
// "created_at", by which the same pin is known again.
struct PinData {
  PinType type = PinType::None;
  std::string message;
  bool isActive = true;
  Json content;

  // From the text that comes with a message, or one entry of the server's list. Throw Error when it can't be read.
  static PinData Read(const std::string& text) { return Read(Json::Parse(text)); }
  static PinData Read(const Json& envelope);
  // A new one, made now.
  static PinData Make(PinType type, Json::Record content);

  std::string Payload() const;  // the content as it travels
  std::string Write() const;
  std::string CreatedAt() const { return content.GetOr("created_at", std::string()); }
};

}  // namespace veloria
