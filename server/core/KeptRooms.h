#pragma once

#include <functional>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/Log.h"
#include "net/transport/Loop.h"
#include "server/store/Database.h"

namespace veloria::server {

// Writes what game rooms leave behind, on a thread of its own, so that no game waits for the disk. What a room brings
// to players, such as prizes, comes into their database. The room itself is kept in another file while people are in
// it, so that its game goes on after the services have died. Its state is only written when everything that it has
// brought before is safe.
class KeptRooms {
 public:
  struct Entry {
    std::string state;                 // everything of the room that must last; only the room can read it
    std::vector<std::string> players;  // those who have a seat in the room, or have paid for it
    // The version of the room's players' games, and that of what is kept: others couldn't go on with these services.
    std::string version;
    bool goesOn = true;
  };

  // `players` is the database for what rooms bring. `now` tells the server's time, in seconds since 1970.
  KeptRooms(const std::filesystem::path& folder, Database& players, std::function<std::int64_t()> now);
  // Writes everything that still waits.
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
  // Does something that a room brings to players, as one transaction. If the disk refuses that, it is done later,
  // before anything else that this room brings. `room` is empty if nothing depends on the errand.
  void Bring(const std::string& room, std::function<void()> errand);
  // Does something whose result a room waits for, as one transaction. If that fails, the result is `Answer()`.
  template <typename Answer>
  std::future<Answer> Ask(std::function<Answer()> errand);
  // Writes the new state of these rooms; those without one have ended.
  void Write(std::map<std::string, std::optional<Entry>> changes);
  // Writes the new state of a room. The result is ready when it is safe.
  std::future<void> Write(const std::string& room, Entry state);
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
  struct Errand {
    std::string room;            // empty if nothing else waits for this errand
    std::function<bool()> work;  // gives false if the disk has refused it
  };
  struct Change {
    std::optional<Entry> state;
    std::vector<std::promise<void>> isWritten;
  };
  using Changes = std::map<std::string, Change>;

  // Opens the file of the services that ran before, and reads their rooms.
  void Read(const std::filesystem::path& database);
  void Add(Errand errand);
  // Whether an earlier errand of this room still has to be done.
  bool IsHeldUp(const std::string& room) const;
  // Does everything that waits: first the errands, and then the changes of the rooms.
  void DoAll();
  void TryAgain();
  bool WriteStates(Changes& changes);
  // Lets changes wait that can't be written yet. What has changed meanwhile counts more.
  void PutBack(Changes late);

  const std::function<std::int64_t()> now_;
  std::unique_ptr<Life, void (*)(Life*)> life_;
  Database& players_;
  std::unique_ptr<Database> database_;
  std::map<std::string, Entry> former_;
  std::mutex passing_;
  std::vector<Errand> errands_;  // those that nobody has tried yet
  Changes changes_;              // those that aren't written yet
  // --- Only used by the thread that writes ---
  std::vector<Errand> refused_;
  bool isRetrying_ = false;
  net::Loop loop_;
  net::Timer retry_{loop_, [this] { TryAgain(); }};
};

template <typename Answer>
std::future<Answer> KeptRooms::Ask(std::function<Answer()> errand) {
  const auto told = std::make_shared<std::promise<Answer>>();
  Add({{}, [this, told, errand = std::move(errand)] {
         Answer answer{};
         const auto work = [&] { players_.Transaction([&] { answer = errand(); }); };
         // The room hears of it only after the end of the transaction, which can still fail.
         told->set_value(log::Guard("What a room asks", work) ? std::move(answer) : Answer());
         return true;
       }});
  return told->get_future();
}

}  // namespace veloria::server
