#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace veloria {

// What the game remembers on this device: an integer, a 32-bit float or a text by key. Kept in memory and written soon
// after a change, so that a killed process loses at most its last moment, never the file. Main thread only.
class Preferences {
 public:
  // Reads the store of this folder; a damaged file is put aside and the store starts empty.
  static void Open(const std::string& folder);

  // Reads of another kind than the stored one convert where the text allows it, else give the fallback.
  static int GetInt(std::string_view key, int fallback = 0);
  static float GetFloat(std::string_view key, float fallback = 0);
  static std::string GetString(std::string_view key, std::string_view fallback = "");
  // Writing another kind replaces the value.
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string_view value);
  // A text that costs much to make is made when somebody reads it, or when the file is written.
  static void SetStringLater(std::string_view key, std::function<std::string()> make);
  static bool IsYetToBeMade(std::string_view key);
  static bool Has(std::string_view key);
  static void Delete(std::string_view key);
  static void DeleteAll();

  // Changes that only make sense together, such as a price and what was bought for it. Nothing is written as long as
  // one of these lives, whoever asks for it; the end of the last one writes everything at once.
  //
  //   const Preferences::Hold hold;
  class Hold {
   public:
    Hold();
    ~Hold();
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;
  };

  // Writes at once what has changed. False when the disk refuses.
  static bool Save();
  // Runs a step that others will see, such as a request, as soon as all that led to it is written: now, or at the end
  // of the present hold.
  static void WhenSaved(std::function<void()> step);
  // Called once a frame: writes what has waited for a moment. What a full disk refuses is written as soon as there is
  // room again.
  static void SaveSoon(double now);
  // Called every minute in which the disk still refuses: what the player wins now is lost with this run. Gives false
  // when he can't be told yet.
  static inline std::function<bool()> warn;
};

// Secrets such as the session's token: a file of their own that only this user can read. Never logged, never mirrored.
class Credentials {
 public:
  static std::string Get(std::string_view key);
  static void Set(std::string_view key, std::string_view value);
  static void Delete(std::string_view key);
};

}  // namespace veloria
