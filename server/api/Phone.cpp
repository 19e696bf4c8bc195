#include <sstream>

#include "server/api/Features.h"
#include "server/auctions/Auctions.h"
#include "server/clans/Clans.h"
#include "server/clans/Membership.h"
#include "server/clans/Seasons.h"
#include "server/players/Codes.h"
#include "server/players/Exposed.h"
#include "server/players/Invitations.h"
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

// Deletes a player's account with everything that belongs to it, such as bids and requests to clans. If the player has
// led a clan that still has a prize to share out, its new leader is told of that.
void EndAccount(const Call& call) {
  clans::SettleDue(call.core);
  const clans::Member member = clans::Of(call.core, call.player);
  clans::Withdraw(call.core, call.player);
  auctions::Withdraw(call.core, call.player);
  players::Delete(call.core, call.player);
  if (member.isCreator) clans::TellOfPrizes(call.core, member.clan);
}

// Gives another account to the device of the player who asks.
void MoveAccount(const Call& call, const std::string& account) {
  // Refuses to move a banned account to this device. Otherwise a banned player could leave the ban on a borrowed
  // device, and start anew on their own. Only the owner of the account is told of the ban.
  if (players::IsBanned(call.core, account)) throw Refusal(409, "account_banned");
  players::MoveDevice(call.core, call.player, account);
  players::MoveLinks(call.core, call.player, account);
  // Deletes the device's former account if it has no phone number: nobody could ever sign in to it again, and a clan
  // that it leads would have no leader.
  const bool isLost = account != call.player && players::Row(call.core, call.player)["number"].IsNull();
  if (isLost) EndAccount(call);
}

Reply CheckRecoveryCode(const Call& call) {
  const std::string number = PhoneNumber(call, "client_num");
  const std::string owner = OwnerOf(call.core, number);
  const CodeCheck check = CheckCode(call.core, call.player, Purpose::Recover, number, call.Field("code"));
  if (check != CodeCheck::Right || owner.empty()) return {"wrong code"};
  MoveAccount(call, owner);
  return {"ok"};
}

// What proves that a link to an account comes from its device. It no longer does once the account has moved.
std::string SealOfLink(const Call& call, const std::string& account, const std::string& until) {
  const std::string device = players::Row(call.core, account)["device"].Write();
  return call.core.secrets.Fingerprint("link to " + account + ' ' + until + ' ' + device).substr(0, 32);
}

// Answers with the code for a link that takes the player's account along to another browser or device.
Reply MakeAccountLink(const Call& call) {
  constexpr std::int64_t validFor = 600;  // in seconds
  const std::string until = std::to_string(call.core.Now() + validFor);
  return {call.player + "-" + until + "-" + SealOfLink(call, call.player, until)};
}

// The account to which the code of a link leads; empty if the code isn't valid, or leads to the player's own account.
std::string AccountOfLink(const Call& call, const std::string& text) {
  std::istringstream code(text);
  std::string account, until, seal;
  std::getline(std::getline(std::getline(code, account, '-'), until, '-'), seal);
  const bool isRight = players::Exists(call.core, account) && account != call.player &&
                       seal == SealOfLink(call, account, until) && std::stoll(until) >= call.core.Now();
  return isRight ? account : "";
}

// Tells whose account a link would bring, before the player decides.
Reply NameAccountLink(const Call& call) {
  const std::string account = AccountOfLink(call, call.Field("code"));
  if (account.empty()) throw Refusal(404, "wrong code");
  return {players::ShownName(call.core, account)};
}

Reply UseAccountLink(const Call& call) {
  const std::string account = AccountOfLink(call, call.Field("code"));
  if (account.empty()) return {"wrong code"};
  MoveAccount(call, account);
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

Reply DeleteAccount(const Call& call) {
  EndAccount(call);
  return {"ok"};
}

}  // namespace

void AddPhone(Api& api, Core& core) {
  players::PrepareCodes(core);
  api.Add({{"sendSms/", Method::Post, Access::Player, SendSms},
           {"verifySmsCode/", Method::Put, Access::Player, VerifySmsCode},
           {"create_recovery_code/", Method::Post, Access::Player, CreateRecoveryCode},
           {"check_recovery_code/", Method::Put, Access::Player, CheckRecoveryCode},
           {"account_link/", Method::Post, Access::Player, MakeAccountLink},
           {"account_link_owner/", Method::Post, Access::Player, NameAccountLink},
           {"account_link/", Method::Put, Access::Player, UseAccountLink},
           {"change_email_to_phone/", Method::Post, Access::Player, RequestPhoneForEmail},
           {"change_email_to_phone/", Method::Put, Access::Player, ConfirmPhoneForEmail},
           {"delete_account/", Method::Delete, Access::Player, DeleteAccount}});
}

}  // namespace veloria::server
