/*
 * Keeps in a table which chats are closed: a row means closed, no row means open. Writing is
 * checked against this table through IsOpenTo, while MarkClosed carries the same state into the
 * configuration that games read. PrepareClosing must run before the rest, since it creates the
 * table.
 */
#include "server/chat/Closing.h"

#include "server/clans/Clans.h"
#include "server/configuration/Steps.h"
#include "server/players/Players.h"

namespace veloria::server::chat {

namespace {

// The two names of a chat that moderators can close: the one that they write in their command, and the one in the
// configuration record "chat_configs".
struct Chat {
  const char* name;
  const char* step;
};
constexpr Chat chats[] = {{"public", "Public"}, {"tiers", "Tiers"}};

bool IsClosedChat(Core& core, const std::string& chat) {
  return !core.database.First("SELECT 1 FROM closed_chats WHERE chat = ?", {chat}).IsNull();
}

// Returns a pointer into the given list, or null when no record has this name. It is valid only
// until the list is moved or resized.
Json* ByName(Json::List& records, std::string_view key, std::string_view name) {
  const auto found =
      std::find_if(records.begin(), records.end(), [&](const Json& one) { return one[key] == Json(name); });
  return found == records.end() ? nullptr : &*found;
}

bool IsClosed(Core& core, const std::string& channel) {
  // The public channel depends on its own entry alone, even if the tiers are closed.
  if (channel == publicChannel) return IsClosedChat(core, "public");
  return IsClosedChat(core, "tiers") && IsTier(core, channel);
}

void Close(Json& step) {
  // Changes a copy of the list and then puts it back. A step without an "is_closed" item keeps its
  // content.
  Json::List items = step["win_conditions"].Entries();
  if (Json* item = ByName(items, "item", "is_closed")) item->Set("item_count", "1");
  step.Set("win_conditions", std::move(items));
}

}  // namespace

void PrepareClosing(Core& core) {
  core.database.Query("CREATE TABLE IF NOT EXISTS closed_chats (chat TEXT PRIMARY KEY)");
}

void SetClosed(Core& core, const std::string& chat, bool isClosed) {
  // Both commands can be repeated: closing a closed chat or opening an open one changes nothing.
  core.database.Query(
      isClosed ? "INSERT OR IGNORE INTO closed_chats (chat) VALUES (?)" : "DELETE FROM closed_chats WHERE chat = ?",
      {chat});
}

std::string Closed(Core& core) {
  return core.database.First("SELECT group_concat(chat) AS chats FROM closed_chats").GetChecked("chats", "");
}

bool IsTier(const Core& core, const std::string& channel) {
  for (const Json& tier : core.configuration.GameData("chat_tiers")["steps"].Entries()) {
    if (configuration::Condition(tier, "server_id", std::string()) == channel) return true;
  }
  return false;
}

bool IsOpenTo(Core& core, const std::string& player, const std::string& channel) {
  // Moderators pass a closed chat, but the clan's rule holds for them too.
  return (!IsClosed(core, channel) || players::IsModerator(core, player)) && clans::MayUse(core, player, channel);
}

void MarkClosed(Core& core, Json& application) {
  if (core.database.First("SELECT 1 FROM closed_chats").IsNull()) return;
  // The game data is a JSON text inside the JSON record, so it must be parsed, changed and written
  // back as text.
  Json::List records = Json::Parse(application["game_data"].As<std::string>()).Entries();
  Json* configurations = ByName(records, "name", "chat_configs");
  if (!configurations) return;
  Json::List steps = (*configurations)["steps"].Entries();
  for (const Chat& chat : chats) {
    Json* step = ByName(steps, "name", chat.step);
    if (step && IsClosedChat(core, chat.name)) Close(*step);
  }
  // Moves the steps back only after the loop, since the pointers from ByName point into this list.
  configurations->Set("steps", std::move(steps));
  application.Set("game_data", Json(std::move(records)).Write());
}

}  // namespace veloria::server::chat
