#include "server/clans/Membership.h"

#include "base/Folded.h"
#include "base/Replace.h"
#include "base/Trim.h"
#include "base/Unicode.h"
#include "server/clans/Seasons.h"
#include "server/core/Connected.h"
#include "server/core/Refusal.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"

namespace veloria::server::clans {

namespace {

constexpr const char* permissions[] = {mayOpenClose, mayChangeMinLevel, mayEditBio, mayAcceptRequests};

bool IsSeason(Core& core) { return SettleDue(core).stage == SeasonTime::Stage::Play; }

bool AreAdminsAllowed(const Json& clan, const char* permission) {
  const std::string text = clan["permissions"].As<std::string>();
  return !text.empty() && Json::Parse(text).GetOr(permission, 0) == 1;
}

// Returns a player's membership in their clan. Refuses the request unless the player is the clan's creator, or an admin
// to whom the clan has given this permission.
Member RequireRight(Core& core, const std::string& player, const char* permission) {
  Member member = Require(core, player);
  const bool isAllowed = member.isCreator || (member.isAdmin && AreAdminsAllowed(Row(core, member.clan), permission));
  if (!isAllowed) throw Refusal(403, "no permission");
  return member;
}

Member RequireCreator(Core& core, const std::string& player) {
  Member member = Require(core, player);
  if (!member.isCreator) throw Refusal(403, "no creator");
  return member;
}

// Returns the clan of two players if `player` may expel `other` or change their role; refuses the request otherwise.
// Creators may do so with everybody else, admins only with plain members.
std::string RequireAbove(Core& core, const std::string& player, const std::string& other) {
  const Member leader = Require(core, player);
  const Member member = Of(core, other);
  if (member.clan != leader.clan) throw Refusal(404, "no member");
  if (player == other || !leader.Leads() || (!leader.isCreator && member.Leads())) throw Refusal(403, "no permission");
  return leader.clan;
}

// Refuses a text for a clan's page if the player may not write or the text isn't allowed.
void CheckWritten(Core& core, const std::string& player, const std::string& text, int longest) {
  players::RefuseSilenced(core, player);
  if (ToUtf32(text).size() > static_cast<std::size_t>(longest)) throw Refusal(400, "too long");
  if (core.configuration.IsRude(text)) throw Refusal(400, "is_profanity");
}

}  // namespace

std::string Create(Core& core, const std::string& player, const std::string& name, int flag) {
  if (!Of(core, player).clan.empty()) return "you create a clan before";
  if (IsSeason(core)) return "create close";
  CheckWritten(core, player, name, Rules(core).longestName);
  const std::string shown(Trim(name));
  if (Folded(shown).empty() || flag < 0 || flag >= Rules(core).flagCount) throw Refusal(400, "invalid clan");
  return Found(core, player, shown, flag) ? "clan created" : "duplicate name";
}

bool Found(Core& core, const std::string& creator, const std::string& name, int flag) {
  // Refuses a name that is too similar to that of another clan. Clans that had similar names already may keep them.
  const std::string folded = Folded(name);
  if (!core.database.First("SELECT 1 FROM clans WHERE folded_name = ?", {folded}).IsNull()) return false;
  // A new clan counts as having got its prize already: the prizes that are being shared now were won before it existed.
  const Json clan = core.database.First(
      "INSERT OR IGNORE INTO clans (name, flag, is_paid, folded_name) VALUES (?, ?, 1, ?) RETURNING id",
      {name, flag, folded});
  if (clan.IsNull()) return false;
  for (int kind = 0; kind < goalCount; ++kind) {
    core.database.Query("INSERT INTO clan_stones (clan, kind) VALUES (?, ?)", {clan["id"], kind});
  }
  core.database.Query("INSERT INTO clan_members (player, clan, is_creator, joined) VALUES (?, ?, 1, ?)",
                      {creator, clan["id"], core.NowMilliseconds()});
  return true;
}

std::string Ask(Core& core, const std::string& player, const std::string& clan) {
  constexpr std::int64_t day = 24 * 3600;
  const Json row = Row(core, clan);
  const std::string id = row["id"].As<std::string>();
  if (!Of(core, player).clan.empty()) throw Refusal(409, "member of a clan");
  if (!row["is_open"].As<bool>()) throw Refusal(409, "clan is closed");
  const Json exposed = players::PublicProfileOf(core, player);
  if (players::Number(exposed, "boarder", 1) < row["min_level"].As<int>()) throw Refusal(403, "level too low");
  // Tells the clan of a player's request to be let in at most once a day, however often they ask.
  const bool isNew = !core.database
                          .Query(
                              "INSERT INTO clan_requests (clan, player, asked_at) VALUES (?, ?, ?3)"
                              " ON CONFLICT DO UPDATE SET asked_at = ?3 WHERE asked_at <= ?3 - ?4 RETURNING clan",
                              {id, player, core.Now(), day})
                          .empty();
  if (!isNew) return "send";
  const std::string name = players::Text(exposed, "name");
  for (const std::string& member : MembersOf(core, id)) {
    const Member reader = Of(core, member);
    if (!reader.isCreator && !(reader.isAdmin && AreAdminsAllowed(row, mayAcceptRequests))) continue;
    push::Deliver(core, member,
                  {.type = "member_accept",
                   .title = {.fa = "درخواست عضویت", .en = "A request to join"},
                   .text = {.fa = name + " می‌خواهد عضو اکیپ شما شود",
                            .en = name + " wants to join your clan"},
                   .link = player,
                   .sender = player});
  }
  return "send";
}

void Withdraw(Core& core, const std::string& player) {
  core.database.Query(
      "DELETE FROM inbox WHERE type = 'member_accept' AND gift = '' AND sender = ?1 AND player IN"
      " (SELECT clan_members.player FROM clan_requests JOIN clan_members USING (clan) WHERE clan_requests.player = ?1)",
      {player});
}

std::string Admit(Core& core, const std::string& player, const std::string& applicant) {
  const std::string clan = RequireRight(core, player, mayAcceptRequests).clan;
  players::RequirePlayer(core, applicant);
  if (!Of(core, applicant).clan.empty()) return "you have a clan";
  if (IsSeason(core)) return "sub close";
  if (core.database.First("SELECT 1 FROM clan_requests WHERE clan = ? AND player = ?", {clan, applicant}).IsNull()) {
    throw Refusal(409, "has not asked");
  }
  if (!HasPlace(core, clan)) throw Refusal(409, "clan is full");
  Welcome(core, applicant, clan);
  return "clan joined";
}

void Welcome(Core& core, const std::string& applicant, const std::string& clan) {
  Join(core, applicant, clan);
  const std::string name = Row(core, clan)["name"].As<std::string>();
  push::Deliver(core, applicant,
                {.type = "msg",
                 .title = {.fa = "به اکیپ خوش آمدید!", .en = "Welcome to the clan!"},
                 .text = {.fa = "شما حالا عضو اکیپ «" + name + "» هستید.", .en = "You are a member of the clan now."}});
}

void Join(Core& core, const std::string& player, const std::string& clan) {
  core.database.Query("INSERT INTO clan_members (player, clan, joined) VALUES (?, ?, ?)",
                      {player, clan, core.NowMilliseconds()});
  core.database.Query("DELETE FROM clan_requests WHERE player = ?", {player});
}

std::string Remove(Core& core, const std::string& player, const std::string& member) {
  const std::string clan = player == member ? Require(core, player).clan : RequireAbove(core, player, member);
  const SeasonTime::Stage stage = SettleDue(core).stage;
  // The last member of a clan that has won a prize can't leave until the time for sharing prizes is over: otherwise the
  // clan would end, and the next clan in the ranking would get the same prize, too.
  const bool isKept = stage == SeasonTime::Stage::Share && Row(core, clan)["score"].As<int>() > 0;
  if (stage == SeasonTime::Stage::Play || (isKept && CountMembers(core, clan) == 1)) return "remove close";
  const bool hasLed = Of(core, member).isCreator;
  const std::string name = Row(core, clan)["name"].As<std::string>();
  core.database.Query("DELETE FROM clan_members WHERE player = ?", {member});
  if (hasLed) TellOfPrizes(core, clan);
  if (player != member) {
    push::Deliver(
        core, member,
        {.type = "msg",
         .title = {.fa = "شما از اکیپ اخراج شدید", .en = "You were removed from your clan"},
         .text = {.fa = "شما دیگر عضو اکیپ «" + name + "» نیستید.", .en = "You are no longer a member of the clan."}});
  }
  if (core.connected) core.connected->Exclude(member, clan + "-chat");
  return "leave clan";
}

void SetRole(Core& core, const std::string& player, const std::string& member, Role role, bool isGiven) {
  RequireAbove(core, player, member);
  core.database.Query(role == Role::Admin ? "UPDATE clan_members SET is_admin = ? WHERE player = ?"
                                          : "UPDATE clan_members SET is_dueller = ? WHERE player = ?",
                      {isGiven, member});
}

void SetPermissions(Core& core, const std::string& player, const Json& wanted) {
  const std::string clan = RequireCreator(core, player).clan;
  Json allowed = Json::Record();
  for (const char* name : permissions) allowed.Set(name, wanted[name].As<int>() == 1 ? 1 : 0);
  core.database.Query("UPDATE clans SET permissions = ? WHERE id = ?", {allowed.Write(), clan});
}

void SetBio(Core& core, const std::string& player, const std::string& bio) {
  const std::string clan = RequireRight(core, player, mayEditBio).clan;
  CheckWritten(core, player, bio, Rules(core).longestBio);
  core.database.Query("UPDATE clans SET bio = ? WHERE id = ?", {bio, clan});
}

void SetRules(Core& core, const std::string& player, const std::string& rules) {
  const std::string clan = RequireCreator(core, player).clan;
  // The game sends the rules of a clan with "@$$@" between the lines. Turns that into line breaks before the text is
  // checked, since the player hasn't written these signs.
  const std::string text = ReplaceAll(rules, "@$$@", "\n");
  CheckWritten(core, player, text, Rules(core).longestRules);
  core.database.Query("UPDATE clans SET rules = ? WHERE id = ?", {ReplaceAll(text, "\n", "@$$@"), clan});
}

void SetMinLevel(Core& core, const std::string& player, int level) {
  constexpr int highest = 1000;
  const std::string clan = RequireRight(core, player, mayChangeMinLevel).clan;
  if (level < 1 || level > highest) throw Refusal(400, "invalid level");
  core.database.Query("UPDATE clans SET min_level = ? WHERE id = ?", {level, clan});
}

void SwitchState(Core& core, const std::string& player) {
  const std::string clan = RequireRight(core, player, mayOpenClose).clan;
  core.database.Query("UPDATE clans SET is_open = NOT is_open WHERE id = ?", {clan});
}

}  // namespace veloria::server::clans
