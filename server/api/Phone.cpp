#include "server/api/Accounts.h"
#include "server/api/Features.h"
#include "server/players/Codes.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

using players::CheckCode;
using players::CodeCheck;
using players::Purpose;
using players::SendCode;

std::string PhoneNumber(const Call& call, std::string_view field) {
  const std::string number = call.Field(field);
  if (!players::IsPhoneNumber(number)) throw Refusal(400, "invalid_phone_number");
  return number;
}

// The player who has registered this phone number; empty when nobody has.
std::string OwnerOf(Core& core, const std::string& number) {
  return core.database.First("SELECT id FROM players WHERE number = ?", {number}).GetChecked("id", "");
}

Reply Status(const std::string& status, const players::SentCode& code = {}) {
  Json data = Json::Record{{"status", status}, {"recovery", false}};
  if (code.expiresAt != 0) {
    data.Set("expire_time", code.expiresAt);
    // Lets the game tell players where to look, since these services send no text messages.
    data.Set("is_at_host", true);
  }
  return {data.Write()};
}

// Checks the code that was sent to a player's new phone number, and stores the number if the code is right.
CodeCheck ConfirmNumber(const Call& call, const std::string& number) {
  const CodeCheck check = CheckCode(call.core, call.player, Purpose::Register, number, call.Field("code"));
  if (check != CodeCheck::Right) return check;
  if (!OwnerOf(call.core, number).empty()) throw Refusal(409, "phone_number_in_use");
  call.core.database.Query("UPDATE players SET number = ? WHERE id = ?", {number, call.player});
  return check;
}

Reply SendSms(const Call& call) {
  const std::string number = PhoneNumber(call, "phone_number");
  const std::string owner = OwnerOf(call.core, number);
  if (owner == call.player) return Status("registered before");
  if (!owner.empty()) return Status("Other Device");
  const players::SentCode code = SendCode(call.core, call.player, Purpose::Register, number);
  return Status(code.isNew ? "code sent" : "code sent before", code);
}

Reply VerifySmsCode(const Call& call) {
  const Json sent = call.core.database.First("SELECT number FROM codes WHERE player = ? AND purpose = ?",
                                             {call.player, static_cast<int>(Purpose::Register)});
  return {ConfirmNumber(call, sent.GetChecked("number", "")) == CodeCheck::Right ? "ok" : "wrong code"};
}

Reply CreateRecoveryCode(const Call& call) {
  const std::string number = PhoneNumber(call, "client_num");
  if (OwnerOf(call.core, number).empty()) return Status("not found");
  const players::SentCode code = SendCode(call.core, call.player, Purpose::Recover, number);
  return Status(code.isNew ? "code sent" : "code sent before", code);
}

Reply CheckRecoveryCode(const Call& call) {
  const std::string number = PhoneNumber(call, "client_num");
  const std::string owner = OwnerOf(call.core, number);
  const CodeCheck check = CheckCode(call.core, call.player, Purpose::Recover, number, call.Field("code"));
  if (check != CodeCheck::Right || owner.empty()) return {"wrong code"};
  MoveAccount(call, owner);
  return {"ok"};
}

// Sends a code to players who have only an e-mail address so far and want to register a phone number. The game expects
// other status words in this answer than for a usual registration, such as "code_sent" instead of "code sent".
Reply RequestPhoneForEmail(const Call& call) {
  const std::string number = PhoneNumber(call, "phone_number");
  if (!OwnerOf(call.core, number).empty()) throw Refusal(409, "phone_number_in_use");
  const players::SentCode code = SendCode(call.core, call.player, Purpose::Register, number);
  return Status(code.isNew ? "code_sent" : "code_sent_before", code);
}

Reply ConfirmPhoneForEmail(const Call& call) {
  switch (ConfirmNumber(call, PhoneNumber(call, "phone_number"))) {
    case CodeCheck::Right:
      return Status("ok");
    case CodeCheck::Wrong:
      return {.data = "invalid_code", .status = 400};
    default:
      return {.data = "code_expired", .status = 400};
  }
}

}  // namespace

void AddPhone(Api& api, Core& core) {
  players::PrepareCodes(core);
  api.Add({{"sendSms/", Method::Post, Access::Player, SendSms},
           {"verifySmsCode/", Method::Put, Access::Player, VerifySmsCode},
           {"create_recovery_code/", Method::Post, Access::Player, CreateRecoveryCode},
           {"check_recovery_code/", Method::Put, Access::Player, CheckRecoveryCode},
           {"change_email_to_phone/", Method::Post, Access::Player, RequestPhoneForEmail},
           {"change_email_to_phone/", Method::Put, Access::Player, ConfirmPhoneForEmail}});
}

}  // namespace veloria::server
