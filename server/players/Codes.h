#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

enum class Purpose { Register, Recover };

// Prepares the codes with which players prove a phone number. No text message leaves this machine: the code stands in
// the services' log.
void PrepareCodes(Core& core);

struct SentCode {
  bool isNew = false;  // whether a new code was made; false when the earlier code is still valid
  std::int64_t expiresAt = 0;
};
SentCode SendCode(Core& core, const std::string& player, Purpose purpose, const std::string& number);

enum class CodeCheck { Right, Wrong, Expired };
// Checks a code. A right code is used up; after too many wrong ones it is no longer valid.
CodeCheck CheckCode(Core& core, const std::string& player, Purpose purpose, const std::string& number,
                    const std::string& code);

// Whether a text consists of eleven digits that begin with 09.
bool IsPhoneNumber(const std::string& text);

}  // namespace veloria::server::players
