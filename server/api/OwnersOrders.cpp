/*
 * Carries out orders that arrive as HTTP requests with the owner's key, and answers in plain text.
 * ObeyOwner checks the key, runs Obey inside a database transaction, and turns a Refusal into a
 * status and a text. Obey either lists the latest reports or changes the standing of the player
 * whose id is the request's body; bans go through Punish, as those of moderators do.
 */
#include "server/api/OwnersOrders.h"

#include "base/DateTime.h"
#include "base/OneLine.h"
#include "server/api/Moderation.h"
#include "server/core/Refusal.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/realtime/RealTime.h"

namespace veloria::server {

namespace {

// The database holds seconds and DateTime takes milliseconds, so a stored 60 becomes 60000.
std::string Moment(const Json& time) { return DateTime(time.As<std::int64_t>() * 1000).Format("yyyy-MM-dd HH:mm"); }

// Names a player as the other orders need it: with their id.
std::string Named(Core& core, const std::string& player) {
  return OneLine(players::ShownName(core, player)) + " " + player;
}

// Describes one report in a few lines: about whom, what they have said, and who tells it.
std::string Describe(Core& core, const Json& report) {
  const std::string player = report["reported"].As<std::string>();
  const Json fields = Json::Parse(report["fields"].As<std::string>());
  std::string lines = Moment(report["sent_at"]) + "  " + Named(core, player) + ", here since " +
                      Moment(players::Row(core, player)["registered_at"]) +
                      (players::IsBanned(core, player) ? ", banned" : "") + "\n";
  // These words count as proven if the reported player has sent a message that equals them once
  // its line breaks are removed: "go" and "away" on two lines match "goaway".
  const std::string words = fields.GetChecked("msg", "");
  // Anybody could report words that nobody has said. Games send them without line breaks.
  const bool isProven = !core.database
                             .First(
                                 "SELECT 1 FROM chat_messages WHERE sender = ? AND"
                                 " replace(replace(message, char(10), ''), char(13), '') = ?",
                                 {player, words})
                             .IsNull();
  lines += "  " + OneLine(fields.GetChecked("action", "") + ": " + words) +
           (isProven ? "  (this stands in the chat)" : "") + "\n";
  const std::string note = fields.GetChecked("note", "");
  if (!note.empty()) lines += "  note: " + OneLine(note) + "\n";
  const Json voice =
      core.database.First("SELECT id, player FROM files WHERE id = ?", {fields.GetChecked("file_id", "")});
  // The path is built from the row in files, not from the report's own text, so an id without a
  // row adds no line.
  if (!voice.IsNull()) {
    const std::filesystem::path file =
        players::FolderOf(core, voice["player"].As<std::string>()) / voice["id"].As<std::string>();
    lines += "  what was heard, as MP3: " + std::filesystem::absolute(file).string() + "\n";
  }
  return lines + "  told by " + Named(core, report["reporter"].As<std::string>()) + "\n";
}

// Lists the latest reports, the newest one last. Those about a slow connection blame nobody.
std::string ListReports(Core& core) {
  constexpr int most = 100;
  // The inner query takes the newest rows, the outer one turns them round: of rowids 1 to 250, it
  // gives 151 to 250, with 250 last.
  const Json::List reports = core.database.Query(
      "SELECT * FROM (SELECT rowid AS place, * FROM reports WHERE json_extract(fields, '$.action') != 'low_net'"
      " ORDER BY rowid DESC LIMIT ?) ORDER BY place",
      {most});
  std::string text;
  for (const Json& report : reports) text += Describe(core, report);
  return text.empty() ? "Nobody was reported.\n" : text;
}

std::string Obey(Core& core, const std::string& order, const std::string& player) {
  if (order == "reports") return ListReports(core);
  // The list of reports needs no player and is handled before this check; the orders below rely on
  // it.
  players::RequirePlayer(core, player);
  if (order == "ban") {
    // forGood is 36500 days, more than the 365 from which Punish also looks for another leader for
    // a banned player's clan.
    Punish(core, "The owner", player, "ban", forGood);
    RealTime::Of(core).EraseWords(player);
    return Named(core, player) + " is banned, and their public messages are gone.\n";
  }
  if (order == "unban") {
    // With 0 days, Punish sets the ban's end to the present moment.
    Punish(core, "The owner", player, "ban", 0);
    return Named(core, player) + " may come back.\n";
  }
  if (order != "moderator") throw Refusal(404, "There is no such order");
  if (!players::IsModerator(core, player)) core.configuration.Appoint(player);
  return Named(core, player) + " is a moderator.\n";
}

}  // namespace

std::string OwnersKey(const Secrets& secrets) { return secrets.Fingerprint("the owner's orders"); }

HttpResponse ObeyOwner(Core& core, const std::string& order, const HttpRequest& request) {
  if (request.Header("x-owner") != OwnersKey(core.secrets)) return {.status = 403};
  HttpResponse answer{.type = "text/plain"};
  try {
    // The body is filled only if Obey returns; a Refusal leaves the transaction first and is
    // answered below.
    core.database.Transaction([&] { answer.body = Obey(core, order, request.body); });
  } catch (const Refusal& refusal) {
    answer.status = refusal.status;
    answer.body = refusal.status == 404 ? "There is no player " + OneLine(request.body) + ".\n" : refusal.what();
  }
  return answer;
}

}  // namespace veloria::server
