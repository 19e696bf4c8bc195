#pragma once

#include <atomic>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "base/Json.h"
#include "models/clans/ClanRules.h"

namespace veloria::configuration {

// The folder with all configuration files: `server/data` in the source tree or in an installed copy.
std::filesystem::path Folder();

// A time in the form "MM/dd/yyyy HH:mm:ss" in UTC, which the game reads.
std::string DateText(std::int64_t time);
// Writes a time as ISO 8601, for those settings that the game reads in this form: "2026-12-24T18:30:00+00:00".
std::string MomentText(std::int64_t time);

// All settings, catalogues and start-up addresses of the game, read from the configuration folder. The server sends
// them to every game, which has its own copy in case it starts without a connection. The constructor checks every
// record, and throws Error with file and record of the first bad one.
class Configuration {
 public:
  // Reads all files from the folder; those about residents only if there are to be any (`hasPeople`). `ofOwner` is the
  // folder with what the owner of a house for strangers has set; at home there is none.
  explicit Configuration(const std::filesystem::path& folder = Folder(), bool hasPeople = false,
                         const std::filesystem::path& ofOwner = {});

  // The content of any other configuration file, such as "cinema.json".
  const Json& File(const std::string& name) const { return files_.at(name); }
  // The rules for clans: levels, prices, prizes and the length of seasons.
  const ClanRules& Clans() const { return clans_; }

  // The start-up table: server addresses and retry settings, all of them texts.
  const Json& Startup() const { return startup_; }

  // The app configuration in the form in which it is sent and stored, for a time in seconds since 1970.
  Json Application(std::int64_t now) const;

  // A number that grows whenever a setting or the number of copies for sale changes.
  int Changes() const { return changes_; }

  // Returns the challenges of the week to which the time `now` belongs, in the form in which they are sent to the game.
  Json Challenges(std::int64_t now) const;

  // One setting of the app configuration's `data`; null when it is missing.
  Json Setting(std::string_view key) const;
  // Changes a setting; the change is lost when the services end.
  void Set(const std::string& key, Json value);

  // Makes a player a moderator until the server stops.
  void Appoint(const std::string& player);

  // Adds the maps that are played on the match server to those that the game offers; `port` is that server's port.
  void AddMatchServer(int port);

  // One record of the game data, in the form in which it is sent. Throws Error when there is none.
  const Json& GameData(std::string_view name) const;
  // Finds a record of the game data by its name; null when there is none.
  const Json* FindGameData(std::string_view name) const;

  // `HasStep` tells whether a record of the game data has an entry ("step") with this name. `CountSoldCopy` counts that
  // one more copy was sold of the limited item that an entry describes.
  bool HasStep(std::string_view record, std::string_view step) const;
  void CountSoldCopy(const std::string& record, const std::string& step);

  // The ids of all avatars that no shop sells.
  const std::vector<int>& UniqueAvatars() const { return uniqueAvatars_; }

  // The rewards of the leaderboards, by rank.
  const Json& Leaderboards() const { return leaderboards_; }

  // One of the texts with rules that players have to accept: "game_rules", "clan_rules" or, for talk rooms,
  // "daro_rize_rules".
  const std::string& Rules(const std::string& name) const { return rules_.at(name); }

  // Replaces forbidden words in a text by underscores.
  std::string Censored(const std::string& text) const;
  bool IsRude(const std::string& text) const { return Censored(text) != text; }

  // The token with which the game makes requests that need no player.
  const std::string& ProductToken() const { return productToken_; }

 private:
  void ReadGameData(const std::filesystem::path& folder);
  // Reads the weekly challenges, whose tasks may name any table, and before them the tables of the match server.
  void ReadChallenges(const std::filesystem::path& folder);

  std::string GameDataText() const;

  std::map<std::string, Json> files_;
  ClanRules clans_;
  Json startup_;
  Json application_;
  std::atomic<int> changes_ = 0;
  // How many copies of each limited item were sold, by the name of its record in the game data and by its own name
  // there.
  std::map<std::string, std::map<std::string, int>> taken_;
  std::vector<int> uniqueAvatars_;
  Json offers_;
  Json leaderboards_;
  Json matchMaps_;  // the kinds of game tables for the match server, where each player's device runs the game itself
  // Forbidden words, reduced to plain letters as texts are before they are compared.
  std::vector<std::u32string> refusedWords_;
  std::map<std::string, std::string> rules_;
  std::string productToken_;
};

}  // namespace veloria::configuration
