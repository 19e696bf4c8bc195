#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

enum class Purpose { Register, Recover };

// The codes that prove a phone number. No text message leaves this machine: the code stands in the services' log.
void PrepareCodes(Core& core);

struct SentCode {
  bool isNew = false;  // false when the earlier code still holds
  std::int64_t expiresAt = 0;
};
SentCode SendCode(Core& core, const std::string& player, Purpose purpose, const std::string& number);

enum class CodeCheck { Right, Wrong, Expired };
// A right code is used up. After too many wrong ones it no longer holds.
CodeCheck CheckCode(Core& core, const std::string& player, Purpose purpose, const std::string& number,
                    const std::string& code);

// Eleven digits that begin with 09.
bool IsPhoneNumber(const std::string& text);

}  // namespace veloria::server::players
