#include "server/api/Moderation.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Unicode.h"
#include "server/api/Features.h"
#include "server/api/Notes.h"
#include "server/chat/Closing.h"
#include "server/chat/Invitation.h"
#include "server/clans/Clans.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"
#include "server/push/Push.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

namespace {

// Sends moderators a letter about a reported player. So many in an hour are enough: a stranger could report everybody.
void TellModerators(const Call& call, const std::string& reported) {
  if (!call.core.allowances.CountAction(limits::lettersOfReports, "", call.core.Now())) return;
  const std::string name = players::ShownName(call.core, reported);
  const std::string words = call.Field("msg") + "\n" + call.Field("note") + "\n" + reported;
  const Json moderators = call.core.configuration.Setting("chat_admins");
  for (const Json& moderator : moderators.Entries()) {
    const std::string id = moderator.As<std::string>();
    if (id == reported || !players::Exists(call.core, id)) continue;
    push::Deliver(call.core, id,
                  {.type = "report",
                   .title = {.fa = name + " گزارش شد", .en = name + " was reported"},
                   .text = Words::Same(words)});
  }
}

// Stores a player's report about another player for the moderators. The reported player's profile shows how many
// reports there are; each reporter counts once for each subject.
Reply Report(const Call& call) {
  constexpr std::string_view subjects[] = {"profile", "low_net", "chat", "voice", "cinema_news"};
  const std::string reported = call.Field("client_reported");
  const std::string subject = call.Field("action");
  if (subject == "rate") {  // reports with the subject "rate" are messages to the makers of the game
    WriteNote(call, call.fields);
    return {"ok"};
  }
  if (std::ranges::find(subjects, subject) == std::end(subjects)) throw Refusal(400, "invalid_input");
  players::RequirePlayer(call.core, reported);
  call.Require(limits::reports);
  if (Utf16Length(call.fields.Write()) > limits::text) throw Refusal(413, "text_too_long");
  const Json isNew = call.core.database.First(
      "INSERT INTO reports (reporter, reported, sent_at, fields) SELECT ?1, ?2, ?3, ?4"
      " WHERE NOT EXISTS (SELECT 1 FROM reports WHERE reporter = ?1 AND reported = ?2 AND fields = ?4) RETURNING 1",
      {call.player, reported, call.core.Now(), call.fields.Write()});
  if (!isNew.IsNull() && subject != "low_net") TellModerators(call, reported);
  return {"ok"};
}

// Turns a moderator's command into a ban: "mute_chat" closes the chat to the player, for example, and "ban" their
// account. Any other text closes the account, too, and is shown to the player as the reason.
players::Ban BanFor(const std::string& word) {
  const players::Ban account{word, {.fa = "اکانت شما به دلیل تخلف مسدود شد", .en = "Your account is banned"}};
  const players::Ban chat{word,
                          {.fa = "به علت تخلف در چت، چت شما بسته می‌شود",
                           .en = "Due to a violation in the chat, your chat is disabled"}};
  if (word == "ban" || word == "online_ban") return account;
  if (word == "mute_chat" || word == "disable_chat" || word == "mute_full") return chat;
  return {"ban", Words::Same(word)};
}

Reply BanAccount(const Call& call) {
  players::RequireModerator(call.core, call.player);
  const std::string banned = call.Field("client_id");
  players::RequirePlayer(call.core, banned);
  const std::int64_t days = call.Number("duration");
  if (days < 0 || days > forGood) throw Refusal(400, "invalid_input");
  Punish(call.core, call.player, banned, call.Field("reason"), days);
  return {"ok"};
}

Reply CloseChat(const Call& call) {
  players::RequireModerator(call.core, call.player);
  const std::string chat = call.Field("chat_type");
  if (chat != "public" && chat != "tiers") throw Refusal(400, "invalid_input");
  chat::SetClosed(call.core, chat, call.Number("is_closed") == 1);
  return {"ok"};
}

// If the player has written into their clan's chat, the other members' games show that somebody waits there.
void CallClan(const Call& call, const Json::List& channels) {
  const std::string clan = clans::Of(call.core, call.player).clan;
  if (clan.empty() || std::ranges::find(channels, Json(clan + "-chat")) == channels.end()) return;
  const std::string name = players::ShownName(call.core, call.player);
  const Json orders =
      Json::Record{{"type", "clan_call"}, {"sender_id", call.player}, {"room_id", call.Field("room_id")}};
  for (const std::string& member : clans::MembersOf(call.core, clan)) {
    if (member == call.player || players::HasBlocked(call.core, member, call.player)) continue;
    push::Send(
        call.core, member, {.fa = "دعوت از اکیپ", .en = "A call from your clan"},
        {.fa = name + " در گفتگوی اکیپ همه را دعوت کرده است", .en = name + " calls everybody in the clan's chat"},
        orders);
  }
}

// Invites others to the player's table by a message in up to three chat channels.
Reply Announce(const Call& call, const std::optional<net::RoomInfo>& room) {
  constexpr std::size_t mostChannels = 3;
  const Json::List channels = Json::Parse(call.Field("channels")).Entries();
  if (channels.empty() || channels.size() > mostChannels) throw Refusal(400, "invalid_input");
  // A player who is banned from the chat can't invite others to their table through it either.
  if (players::BanOf(call.core, call.player)) throw Refusal(403, "chat_muted");
  if (!room) throw Refusal(404, "not_found");
  const Json exposed = players::PublicProfileOf(call.core, call.player);
  std::optional<net::ChannelMessage> message = Invitation(*room, exposed, call.Field("password"));
  if (!message) throw Refusal(404, "not_found");
  // Refuses the invitation if the player can write in none of the chat channels: a message that nobody would read must
  // not count towards their limit. One open channel is enough.
  const auto isOpen = [&](const Json& one) { return chat::IsOpenTo(call.core, call.player, one.As<std::string>()); };
  if (std::ranges::none_of(channels, isOpen)) throw Refusal(403, "chat_closed");
  for (std::size_t i = 0; i < channels.size(); ++i) call.Require(limits::words);
  for (const Json& channel : channels) {
    message->channelName = channel.As<std::string>();
    (*message->properties)["channelName"] = *message->channelName;
    RealTime::Of(call.core).Publish(call.player, *message);
  }
  // The table waits a while for players who read the invitation. Players can't use that to delay a game again and
  // again, nor to flood their clan with notices.
  if (call.CountAction(limits::awaited)) {
    CallClan(call, channels);
    RealTime::Of(call.core).NoteInvitation(call.player, "", true);
  }
  return {"ok"};
}

Rest AnnounceRoom(const Call& call) {
  return [&call, room = RealTime::Of(call.core).FindRoom(call.Field("room_id"), call.player)] {
    return Announce(call, room);
  };
}

}  // namespace

void Punish(Core& core, const std::string& by, const std::string& player, const std::string& word, std::int64_t days) {
  constexpr std::int64_t year = 365;
  players::Ban ban = BanFor(word);
  ban.until = core.Now() + days * 24 * 3600;
  players::SetBan(core, player, ban);
  if (ban.type == "mute_full") RealTime::Of(core).MuteVoice(player);
  // A clan whose leader is banned for a year or more gets another leader, since nobody can wait that long.
  if (days >= year && players::IsBanned(core, player)) clans::ReplaceLeader(core, player);
  log::Info(by + " banned " + player + " (" + ban.type + ") for " + std::to_string(days) + " days");
}

void AddModeration(Api& api, Core& core) {
  chat::PrepareClosing(core);
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS reports ("
      " reporter TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " reported TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
      " sent_at INTEGER NOT NULL, fields TEXT NOT NULL)");
  // Creates an index for counting reports, since they are counted each time somebody looks at a profile or a comment.
  core.database.Query(
      "CREATE INDEX IF NOT EXISTS reports_by_subject ON reports"
      " (reported, json_extract(fields, '$.msg'), json_extract(fields, '$.action'), reporter)");
  core.database.Query("CREATE INDEX IF NOT EXISTS reports_of_reporter ON reports (reporter)");
  api.Add({{"report/", Method::Post, Access::Player, Report},
           {"report_new/", Method::Post, Access::Player, Report},
           {"ban_account/", Method::Put, Access::Player, BanAccount},
           {"action_change_close_chat/", Method::Put, Access::Player, CloseChat},
           {"notify_game/", Method::Post, Access::Player, AnnounceRoom}});
}

}  // namespace veloria::server
