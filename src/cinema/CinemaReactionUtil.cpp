/*
 * Sends reactions to the server, and keeps a JSON list of ids in the preferences. The two are
 * independent: Act doesn't touch the list, and the history functions send nothing, so code that
 * needs both must call both. Each history function reads the whole stored list anew, inside a
 * guard that keeps a damaged one from stopping the game.
 */
#include "cinema/CinemaReactionUtil.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

constexpr const char* historyKey = "cinema_reaction_history";

// Reads the stored history of the player's reactions: a list of records, each with the id of a film or news item.
Json ReadHistory() {
  const std::string text = Preferences::GetString(historyKey);
  Json history = text.empty() ? Json(Json::List()) : Json::Parse(text);
  // The result isn't used; the call is there so that valid JSON that isn't a list fails here,
  // before a caller changes or stores it.
  history.Entries();
  return history;
}

auto IsOf(int contentId) {
  // A record without an id counts as having id 0.
  return [contentId](const Json& entry) { return entry.GetOr("id", 0) == contentId; };
}

}  // namespace

void CinemaReactionUtil::Act(const char* action, int contentId, const Post::Callback& onDone,
                             const Post::Callback& onError) {
  Social::DoVelorCinemaAction(action, contentId, -1, "", 0, onDone, onError);
}

void CinemaReactionUtil::SaveReactionInHistory(int contentId) {
  log::Guard("The cinema's history", [&] {
    // The id is added without a search for an earlier record; CinemaManager asks
    // IsSendReactionBefore first.
    Json history = ReadHistory();
    history.Add(Json::Record{{"id", contentId}});
    Preferences::SetString(historyKey, history.Write());
  });
}

void CinemaReactionUtil::RemoveReactionFromHistory(int contentId) {
  log::Guard("The cinema's history", [&] {
    Json::List entries = ReadHistory().Entries();
    const auto found = std::ranges::find_if(entries, IsOf(contentId));
    if (found == entries.end()) return;
    entries.erase(found);
    Preferences::SetString(historyKey, Json(std::move(entries)).Write());
  });
}

bool CinemaReactionUtil::IsSendReactionBefore(int contentId) {
  bool isKnown = false;
  log::Guard("The cinema's history", [&] {
    const Json history = ReadHistory();
    isKnown = std::ranges::any_of(history.Entries(), IsOf(contentId));
  });
  return isKnown;
}

}  // namespace veloria
