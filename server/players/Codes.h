#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

enum class Purpose { Register, Recover };

// Prepares the codes with which players prove that a phone number is theirs. The server sends no text messages; it
// writes the codes into its log.
void PrepareCodes(Core& core);

struct SentCode {
  // Whether a new code was made to confirm the phone number; false when the earlier code is still valid.
  bool isNew = false;
  std::int64_t expiresAt = 0;
};
SentCode SendCode(Core& core, const std::string& player, Purpose purpose, const std::string& number);

enum class CodeCheck { Right, Wrong, Expired };
// Checks a code. A right code is used up; after too many wrong ones it is no longer valid.
CodeCheck CheckCode(Core& core, const std::string& player, Purpose purpose, const std::string& number,
                    const std::string& code);

// Whether a text is a mobile phone number as people in Iran write it: eleven digits that begin with 09.
bool IsPhoneNumber(const std::string& text);

}  // namespace veloria::server::players
