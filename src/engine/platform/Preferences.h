#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace veloria {

class Json;

// What the game remembers on this device: integers, 32-bit floats and texts, each with a key. They are kept in memory
// and written soon after a change. So a killed process loses only the changes of its last moment, and never the file.
// Only the main thread may use this class.
class Preferences {
 public:
  // Reads the preferences of a folder. A damaged file is put aside, and the preferences start empty.
  static void Open(const std::string& folder);

  // These functions read a stored value. If it has another type, it is converted if its text allows that. Otherwise the
  // result is `fallback`.
  static int GetInt(std::string_view key, int fallback = 0);
  static std::string GetString(std::string_view key, std::string_view fallback = "");
  // These functions read a value that is stored as JSON. A record that is missing or damaged is empty. `ForEach` reads
  // the entries of a list, up to the first at which `read` throws. What can't be read is logged.
  static Json GetRecord(std::string_view key);
  static void ForEach(std::string_view key, const std::function<void(const Json& entry)>& read);
  // These functions store a value. An earlier value with the same key is replaced, even if it has another type.
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string_view value);
  // Stores a text that is costly to make. It is made only when somebody reads it, or when the file is written.
  static void SetStringLater(std::string_view key, std::function<std::string()> make);
  static bool IsYetToBeMade(std::string_view key);
  static bool Has(std::string_view key);
  static void Delete(std::string_view key);
  static void DeleteAll();

  // Makes sure that changes which belong together are written together, such as a payment and what was bought with it.
  // As long as an object of this class exists, nothing is written. When the last one is destroyed, everything is
  // written at once.
  //
  //   const Preferences::Hold hold;
  class Hold {
   public:
    Hold();
    ~Hold();
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;
  };

  // Writes all changes to the disk at once. Gives false if that fails.
  static bool Save();
  // Runs a function at once or, if a `Hold` object delays the writing of changes, after the last such object is gone
  // and has written them. Meant for functions with effects outside this device, such as sending a request.
  static void WhenSaved(std::function<void()> step);
  // Must be called once a frame. Writes recent changes to the disk after a short delay. If the disk is full, they are
  // written as soon as there is room again.
  static void SaveSoon(double now);
  // Called every minute while the preferences can't be written to the disk. Warns the player that their new winnings
  // will be lost, and returns false if the player can't be told yet.
  static inline std::function<bool()> warn;
};

// Stores secrets, such as the session's token, in a separate file that only this user can read. Secrets are never
// logged, and never copied to other records. Each one comes from the present host or from home, and is empty anywhere
// else: a host who got another one's token could play there as this player.
class Credentials {
 public:
  static std::string Get(std::string_view key);
  static void Set(std::string_view key, std::string_view value);
};

}  // namespace veloria
