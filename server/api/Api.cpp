#include "server/api/Api.h"

#include "base/LastingFault.h"
#include "base/Log.h"
#include "base/SeldomLog.h"
#include "base/Unicode.h"
#include "server/configuration/Limits.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

// How many seconds an answer is kept in case the game repeats its request. A game that was closed before the answer
// came may be started again much later.
constexpr std::int64_t replayLife = 90 * 24 * 3600;
// The longest answer, in bytes, that is kept in case the game repeats its request. Requests with longer answers only
// read data, so they can simply be run again.
constexpr std::size_t longestReplay = 4096;

// The longest request that is accepted, in bytes: far more than the game ever sends, and still read within a few
// milliseconds.
constexpr std::size_t longestRequest = 1024 * 1024;
constexpr JsonLimits formLimits{.depth = 1, .values = 200};
constexpr JsonLimits recordLimits{.depth = 64, .values = 20'000};

// Reads the form fields, a flat record of texts. Requests without fields may come without a body.
Json ReadFields(const Route& route, const HttpRequest& request) {
  if (request.body.size() > longestRequest) throw Refusal(413, "request_too_large");
  if (request.body.empty() || request.method == Method::Get || request.method == Method::Delete) return Json::Record();
  Json fields = Json::Parse(request.body, formLimits);
  for (const auto& [name, value] : fields.Members()) {
    if (value.IsNull()) continue;
    if (!value.IsText()) throw Error("A form field is no text");
    const bool isRecord = std::ranges::find(route.records, name) != route.records.end();
    if (value.As<std::string>().size() > (isRecord ? limits::record : limits::field)) {
      throw Refusal(413, "request_too_large");
    }
  }
  return fields;
}

Json ReadRecords(const Route& route, const Json& fields) {
  Json records;
  for (const char* name : route.records) {
    const std::string text = fields.GetChecked(name, "");
    Json record = text.empty() ? Json(Json::Record()) : Json::Parse(text, recordLimits);
    if (!record.IsRecord()) throw Error("A form field is no record");
    records.Set(name, std::move(record));
  }
  return records;
}

// Refuses requests without a token. Requests that need no signed-in player must have the token that all copies of the
// game share.
void CheckToken(const Core& core, Access access, const std::string& token) {
  if (token.empty()) throw Refusal(401, "token_missing");
  if (access != Access::Player && token != core.configuration.ProductToken()) throw Refusal(401, "unknown_product");
}

}  // namespace

Api::Api(Core& core) : core_(core) {
  core_.database.Query(
      "CREATE TABLE IF NOT EXISTS replies (request TEXT PRIMARY KEY, data TEXT NOT NULL, sent_at INTEGER NOT NULL,"
      " player TEXT NOT NULL DEFAULT '')");
  core_.database.Query("CREATE INDEX IF NOT EXISTS replies_by_age ON replies (sent_at)");
  core_.database.Query("CREATE INDEX IF NOT EXISTS replies_of_player ON replies (player)");
}

std::string Call::Shown(std::string_view name, std::size_t longest) const {
  std::string text = Field(name);
  if (Utf16Length(text) > longest) throw Refusal(413, "text_too_long");
  return text;
}

void Api::Add(std::initializer_list<Route> routes) {
  for (const Route& route : routes) routes_.emplace(route.path, route);
}

HttpResponse Api::Answer(const std::string& path, const HttpRequest& request) {
  try {
    const Route& route = Find(path, request.method);
    CheckToken(core_, route.access, request.Header("x-access-token"));
    Call call{.core = core_, .http = request, .fields = ReadFields(route, request)};
    call.records = ReadRecords(route, call.fields);
    if (route.access == Access::Public) return Wrap(200, std::get<Handler>(route.handler)(call));
    Reply reply;
    try {
      reply = Run(route, call);
    } catch (...) {
      for (const auto& [rate, whom] : call.required) core_.allowances.GiveBack(*rate, whom, core_.Now());
      throw;
    }
    return reply.isWrapped ? HttpResponse{.body = std::move(reply.data)} : Wrap(reply.status, reply);
  } catch (const Refusal& refusal) {
    return Wrap(refusal.status, {refusal.what()});
  } catch (const StoreError& error) {
    log::WriteLastingFault(log::Level::Error, "Request " + path + " failed: " + error.what());
    return Wrap(500, {"server_error"});
  } catch (const JsonTooLarge& error) {
    log::WriteSeldom(log::Level::Warning, "Request " + path.substr(0, 100) + " was refused: " + error.what());
    return Wrap(413, {"request_too_large"});
  } catch (const Error& error) {
    // The log gets only the beginning of the error message, which may hold a player's own words.
    const std::string fault = std::string(error.what()).substr(0, 100);
    log::WriteSeldom(log::Level::Warning, "Request " + path.substr(0, 100) + " was malformed: " + fault);
    return Wrap(400, {"invalid_input"});
  }
}

HttpResponse Api::Wrap(int status, const Reply& reply) {
  const auto textOrNull = [](const std::string& text) { return text.empty() ? Json() : Json(text); };
  const Json body =
      Json::Record{{"data", reply.data}, {"redirect_uri", nullptr},          {"response_type", std::to_string(status)},
                   {"scope", nullptr},   {"token", textOrNull(reply.token)}, {"jwt", textOrNull(reply.jwt)}};
  return {.status = status, .body = body.Write()};
}

const Route& Api::Find(const std::string& path, Method method) const {
  const auto [first, last] = routes_.equal_range(path);
  for (auto route = first; route != last; ++route) {
    if (route->second.method == method) return route->second;
  }
  throw first == last ? Refusal(404, "not_found") : Refusal(405, "wrong_method");
}

Reply Api::Run(const Route& route, Call& call) {
  std::string key;
  std::optional<Reply> reply;
  const auto admit = [&] {
    key = Admit(route, call);
    const Json earlier =
        key.empty() ? Json() : core_.database.First("SELECT data FROM replies WHERE request = ?", {key});
    if (!earlier.IsNull()) reply = {earlier["data"].As<std::string>()};
  };
  Rest work;
  if (const auto* const ask = std::get_if<AskingHandler>(&route.handler)) {
    core_.database.Reading(admit);
    if (reply) return *reply;
    work = (*ask)(call);
  }
  const auto run = [&] {
    if (!work) admit();
    if (reply) return;
    reply = work ? work() : std::get<Handler>(route.handler)(call);
    KeepReply(key, call.player, *reply);
  };
  route.method == Method::Get ? core_.database.Reading(run) : core_.database.Transaction(run);
  return *reply;
}

std::string Api::Admit(const Route& route, Call& call) {
  if (route.access == Access::Player) call.player = players::OfToken(core_, call.http.Header("x-access-token"));
  if (route.method == Method::Get || call.player.empty()) return {};
  // Every request that may change something counts towards the player's limit, even if it fails, since it takes the
  // others' time as well.
  if (!call.CountAction(limits::changes)) throw Refusal(429, "too_many_changes");
  const std::string key = call.http.Header("idempotency-key");
  return key.empty() ? "" : core_.secrets.Fingerprint(key + '\n' + route.path + '\n' + call.player);
}

void Api::KeepReply(const std::string& key, const std::string& player, const Reply& reply) {
  // Only successful answers are kept for a repeated request: if the first try has failed, the request is run anew.
  if (key.empty() || reply.status != 200 || reply.data.size() > longestReplay) return;
  const std::int64_t now = core_.Now();
  core_.database.Query(
      "DELETE FROM replies WHERE rowid IN (SELECT rowid FROM replies WHERE sent_at < ? LIMIT ?) OR rowid ="
      " (SELECT rowid FROM replies WHERE player = ? ORDER BY rowid DESC LIMIT 1 OFFSET ?)",
      {now - replayLife, limits::clearedAtOnce, player, limits::replies - 1});
  core_.database.Query("INSERT INTO replies (request, data, sent_at, player) VALUES (?, ?, ?, ?)",
                       {key, reply.data, now, player});
}

}  // namespace veloria::server
