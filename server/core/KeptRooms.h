#pragma once

#include <condition_variable>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "server/store/Database.h"

namespace veloria::server {

// Keeps the rooms in which people are, in a file of its own, so that their games go on after the services have died. A
// thread writes the changes, so that no game waits for the disk.
class KeptRooms {
 public:
  struct Entry {
    std::string state;                 // everything of the room that must last; only the room can read it
    std::vector<std::string> players;  // those who have a seat in the room, or have paid for it
    // The version of the room's players' games, and that of what is kept: others couldn't go on with these services.
    std::string version;
    bool goesOn = true;
  };

  // `now` tells the server's time, in seconds since 1970.
  KeptRooms(const std::filesystem::path& folder, std::function<std::int64_t()> now);
  // Writes all changes that still wait.
  ~KeptRooms();

  // --- The start ---
  // The rooms of the services that ran before. Those that can't go on are marked so: the services were dead for too
  // long, or have died of this room twice.
  std::map<std::string, Entry>& Former() { return former_; }
  // Whether this room goes on.
  bool GoesOn(const std::string& room) const;
  // The players of the rooms that go on, or of those that don't.
  std::vector<std::string> Players(bool ofThoseThatGoOn) const;
  // Forgets the rooms that don't go on, after their players got back what they had paid.
  void Begin();

  // --- While the services run ---
  // Writes the new state of these rooms; those without one have ended.
  void Write(std::map<std::string, std::optional<Entry>> changes);
  // Waits until everything is written, or for this long.
  void Await(std::chrono::milliseconds longest);
  // Notes that the services still live.
  void NoteLife();

  // While this object exists, the services work on a room. If they die meanwhile, the room counts as the cause.
  class Work {
   public:
    Work(KeptRooms* kept, const std::string& room);
    ~Work();
    Work(const Work&) = delete;

   private:
    char* const mark_;
  };

 private:
  struct Life;

  // Opens the file of the services that ran before, and reads their rooms.
  void Read(const std::filesystem::path& database);
  void Run();

  const std::function<std::int64_t()> now_;
  std::unique_ptr<Life, void (*)(Life*)> life_;
  std::unique_ptr<Database> database_;
  std::map<std::string, Entry> former_;
  std::mutex passing_;
  std::condition_variable passed_;
  std::map<std::string, std::optional<Entry>> waiting_;  // changes that aren't written yet
  bool isWriting_ = false;
  bool isEnding_ = false;
  std::thread writer_;
};

}  // namespace veloria::server
