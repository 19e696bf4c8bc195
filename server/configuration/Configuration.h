#pragma once

#include <atomic>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "base/Json.h"
#include "models/clans/ClanRules.h"

namespace veloria::configuration {

// The folder `server/data` of the source tree, or of an installed copy.
std::filesystem::path Folder();

// A time in the form "MM/dd/yyyy HH:mm:ss" in UTC, which the game reads.
std::string DateText(std::int64_t time);
// A time as ISO 8601, where the game reads that: "2026-12-24T18:30:00+00:00".
std::string MomentText(std::int64_t time);

// The settings, catalogues and start-up addresses of the game, read from that folder. The services send them; the game
// has its own copy for a start without services. The constructor checks every record, and throws Error with file and
// record of the first bad one.
class Configuration {
 public:
  // The files about residents are only read if there are to be any (`hasPeople`).
  explicit Configuration(const std::filesystem::path& folder = Folder(), bool hasPeople = false);

  // One of the folder's other files, such as "cinema.json".
  const Json& File(const std::string& name) const { return files_.at(name); }
  // The rules for all clans.
  const ClanRules& Clans() const { return clans_; }

  // The start-up table: server addresses and retry settings, all of them texts.
  const Json& Startup() const { return startup_; }

  // The app configuration in the form in which it is sent and stored, for a time in seconds since 1970.
  Json Application(std::int64_t now) const;

  // How often settings, or the copies that are for sale, have changed.
  int Changes() const { return changes_; }

  // The challenge of that week, in a list as it is sent.
  Json Challenges(std::int64_t now) const;

  // One setting of the app configuration's `data`; null when it is missing.
  Json Setting(std::string_view key) const;
  // Changes a setting until the services end.
  void Set(const std::string& key, Json value);

  // Makes a player a moderator until the services end.
  void Appoint(const std::string& player);

  // Also offers the tables of the match server, which has this port.
  void AddMatchServer(int port);

  // One record of the game data, in the form in which it is sent. Throws Error when there is none.
  const Json& GameData(std::string_view name) const;
  // One record of the game data; null when there is none.
  const Json* FindGameData(std::string_view name) const;

  // Whether a record has a step with this name; the next function takes one copy of what the step sells, as long as
  // there are any.
  bool HasStep(std::string_view record, std::string_view step) const;
  void TakeCopy(const std::string& record, const std::string& step);

  // The avatars that no shop sells.
  const std::vector<int>& UniqueAvatars() const { return uniqueAvatars_; }

  // The rewards of the leaderboards, by place.
  const Json& Leaderboards() const { return leaderboards_; }

  // One of the texts that players have to accept: "game_rules", "clan_rules" or "daro_rize_rules".
  const std::string& Rules(const std::string& name) const { return rules_.at(name); }

  // A text in which refused words are replaced by lines.
  std::string Polite(const std::string& text) const;
  bool IsRude(const std::string& text) const { return Polite(text) != text; }

  // The token with which the game makes requests that need no player.
  const std::string& ProductToken() const { return productToken_; }

 private:
  std::string GameDataText() const;

  std::map<std::string, Json> files_;
  ClanRules clans_;
  Json startup_;
  Json application_;
  std::atomic<int> changes_ = 0;
  std::map<std::string, std::map<std::string, int>> taken_;  // sold copies, by record and step
  std::vector<int> uniqueAvatars_;
  Json offers_;
  Json leaderboards_;
  Json matchMaps_;                            // the maps of the match server
  std::vector<std::u32string> refusedWords_;  // in the folded form in which texts are compared
  std::map<std::string, std::string> rules_;
  std::string productToken_;
};

}  // namespace veloria::configuration
