/*
 * Keeps running games on disk so that they can go on after a restart, and stores what they bring
 * to players. Bring and Write only put work into `errands_` and `changes_`, under the lock
 * `passing_`, and post DoAll to the loop, which does the work and tries again later what the disk
 * has refused. The constructor reads the rooms of the former run; GoesOn and Players tell about
 * them until Begin empties that list.
 */
#include "server/core/KeptRooms.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>

#include "base/LastingFault.h"

namespace veloria::server {

namespace {

// For how many seconds a seat is kept for a player who is away, whether or not the services live meanwhile.
constexpr std::int64_t longestAbsence = 600;
constexpr int mostDeaths = 2;
constexpr std::size_t longestId = 63;
// How long to wait before something is written again that the disk has refused.
constexpr std::chrono::seconds pause{1};

void Prepare(Database& database) {
  database.Query(
      "CREATE TABLE IF NOT EXISTS rooms (room TEXT PRIMARY KEY, state TEXT NOT NULL, players TEXT NOT NULL,"
      " version TEXT NOT NULL, deaths INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID");
}

}  // namespace

// A file in memory that stays as it is when the services die.
struct KeptRooms::Life {
  std::int64_t lastSign;
  char room[longestId + 1];  // the room on which the services work; empty for none
};

KeptRooms::KeptRooms(const std::filesystem::path& folder, Database& players, std::function<std::int64_t()> now)
    : now_(std::move(now)), life_(nullptr, [](Life* life) { munmap(life, sizeof *life); }), players_(players) {
  const std::string file = folder / "life";
  const int opened = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  // A new file is filled with zeros: no sign of life and no marked room.
  void* const shared = opened >= 0 && ftruncate(opened, sizeof(Life)) == 0
                           ? mmap(nullptr, sizeof(Life), PROT_READ | PROT_WRITE, MAP_SHARED, opened, 0)
                           : MAP_FAILED;
  if (opened >= 0) close(opened);
  if (shared == MAP_FAILED) throw Error("Cannot write " + file);
  life_.reset(static_cast<Life*>(shared));

  // Read needs this zero to end the text. Work never overwrites it, since it copies 63 characters
  // at most.
  life_->room[longestId] = 0;
  const std::filesystem::path database = folder / "rooms.db";
  // A damaged file, or one of another version, costs its rooms, but doesn't keep the services from starting.
  if (!log::Guard("The running games are lost", [&] { Read(database); })) {
    // Read may have failed halfway, and the database must be closed before its files are removed.
    former_.clear();
    database_.reset();
    for (const char* const part : {"", "-wal", "-shm"}) std::filesystem::remove(database.string() + part);
    database_ = std::make_unique<Database>(database, Prepare);
  }
  // Read has counted this death by now; if the mark stayed, the next start could count it again.
  life_->room[0] = 0;
}

void KeptRooms::Read(const std::filesystem::path& database) {
  database_ = std::make_unique<Database>(database, Prepare);
  // A mark is left only if the services died during a Work, so the death is counted against that
  // room.
  database_->Query("UPDATE rooms SET deaths = deaths + 1 WHERE room = ?", {std::string(life_->room)});
  // Exactly 600 seconds are still in time: after a last sign at 1000, rooms can go on at 1600, but
  // not at 1601.
  const bool isLate = now_() > life_->lastSign + longestAbsence;
  for (const Json& row : database_->Query("SELECT * FROM rooms")) {
    Entry entry{.state = row["state"].As<std::string>(),
                .version = row["version"].As<std::string>(),
                .goesOn = !isLate && row["deaths"].As<int>() < mostDeaths};
    for (const Json& player : Json::Parse(row["players"].As<std::string>()).Entries()) {
      entry.players.push_back(player.As<std::string>());
    }
    former_.emplace(row["room"].As<std::string>(), std::move(entry));
  }
}

KeptRooms::~KeptRooms() {
  // A last try for what was refused or still waits. What fails now is lost, since it exists only
  // in memory.
  loop_.Run([this] { TryAgain(); });
  loop_.Stop();
}

bool KeptRooms::GoesOn(const std::string& room) const {
  const auto found = former_.find(room);
  return found != former_.end() && found->second.goesOn;
}

std::vector<std::string> KeptRooms::Players(bool ofThoseThatGoOn) const {
  std::vector<std::string> players;
  for (const auto& [room, entry] : former_) {
    if (entry.goesOn == ofThoseThatGoOn) std::ranges::copy(entry.players, std::back_inserter(players));
  }
  return players;
}

void KeptRooms::Begin() {
  std::map<std::string, std::optional<Entry>> lost;
  for (const auto& [room, entry] : std::exchange(former_, {})) {
    // An entry without a state makes WriteStates delete the room.
    if (!entry.goesOn) lost[room];
  }
  Write(std::move(lost));
}

void KeptRooms::Bring(const std::string& room, std::function<void()> errand) {
  Add({room, [this, errand = std::move(errand)] {
         try {
           players_.Transaction(errand);
         } catch (const StoreError& error) {
           log::WriteLastingFault(log::Level::Error, std::string("What a game has brought must wait: ") + error.what());
           // False makes DoAll keep the errand for another try; after other exceptions it counts
           // as done and is dropped.
           return false;
         } catch (const std::exception& error) {
           log::Error(std::string("What a game has brought came to nothing: ") + error.what());
         }
         return true;
       }});
}

void KeptRooms::Add(Errand errand) {
  {
    const std::lock_guard lock(passing_);
    errands_.push_back(std::move(errand));
  }
  loop_.Post([this] { DoAll(); });
}

void KeptRooms::Write(std::map<std::string, std::optional<Entry>> changes) {
  if (changes.empty()) return;
  {
    const std::lock_guard lock(passing_);
    // Replaces only the state, so that promises from an earlier Write stay and are kept once this
    // newer state is written.
    for (auto& [room, state] : changes) changes_[room].state = std::move(state);
  }
  loop_.Post([this] { DoAll(); });
}

std::future<void> KeptRooms::Write(const std::string& room, Entry state) {
  std::future<void> isWritten;
  {
    const std::lock_guard lock(passing_);
    Change& change = changes_[room];
    change.state = std::move(state);
    isWritten = change.isWritten.emplace_back().get_future();
  }
  loop_.Post([this] { DoAll(); });
  return isWritten;
}

// Must be called again and again while the services live: after more than 600 seconds without a
// sign, the next start gives up all rooms.
void KeptRooms::NoteLife() { life_->lastSign = now_(); }

bool KeptRooms::IsHeldUp(const std::string& room) const {
  return std::ranges::any_of(refused_, [&](const Errand& errand) { return !room.empty() && errand.room == room; });
}

void KeptRooms::DoAll() {
  std::vector<Errand> errands;
  Changes changes;
  {
    const std::lock_guard lock(passing_);
    errands.swap(errands_);
    changes.swap(changes_);
  }
  for (Errand& errand : errands) {
    // Keeps the errands of a room in order: if A fails, a later B of the same room isn't tried but
    // waits behind it. Errands without a room don't hold up others.
    if (IsHeldUp(errand.room) || !errand.work()) refused_.push_back(std::move(errand));
  }
  Changes late;
  // A room's state must wait for its refused errands. If it were stored first and the services
  // died, the game would go on after a point whose errands are lost.
  for (const Errand& errand : refused_) {
    if (auto held = changes.extract(errand.room)) late.insert(std::move(held));
  }
  // The disk may be full. A game that has ended must not go on later, so nothing is forgotten.
  if (!WriteStates(changes)) late.merge(changes);
  if (refused_.empty() && late.empty()) return;
  PutBack(std::move(late));
  if (!std::exchange(isRetrying_, true)) retry_.Once(pause);
}

void KeptRooms::TryAgain() {
  isRetrying_ = false;
  {
    const std::lock_guard lock(passing_);
    // Refused errands go before those added since, which keeps their order.
    errands_.insert(errands_.begin(), std::move_iterator(refused_.begin()), std::move_iterator(refused_.end()));
  }
  refused_.clear();
  DoAll();
}

// Writes all changes or none. On failure `changes` stays whole, so that DoAll can put it back, and
// no promise is kept yet.
bool KeptRooms::WriteStates(Changes& changes) {
  if (changes.empty()) return true;
  const auto write = [&] {
    for (const auto& [room, change] : changes) {
      if (!change.state) {
        database_->Query("DELETE FROM rooms WHERE room = ?", {room});
        continue;
      }
      Json players = Json::List();
      for (const std::string& player : change.state->players) players.Add(player);
      // An update leaves `deaths` alone, so a room can't lose its count by writing new states.
      database_->Query(
          "INSERT INTO rooms (room, state, players, version) VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET"
          " state = excluded.state, players = excluded.players, version = excluded.version",
          {room, change.state->state, players.Write(), change.state->version});
    }
  };
  if (!log::Guard("Keeping the running games", [&] { database_->Transaction(write); }, log::WriteLastingFault))
    return false;
  for (auto& [room, change] : changes) {
    for (std::promise<void>& told : change.isWritten) told.set_value();
  }
  return true;
}

void KeptRooms::PutBack(Changes late) {
  const std::lock_guard lock(passing_);
  for (auto& [room, change] : late) {
    // If a newer change is already waiting, try_emplace leaves `change` unmoved: the newer state
    // wins and takes over the older promises.
    const auto [newer, isLatest] = changes_.try_emplace(room, std::move(change));
    if (!isLatest) std::ranges::move(change.isWritten, std::back_inserter(newer->second.isWritten));
  }
}

// Marks the room in the shared file while this object lives. A Work within another finds the mark
// taken and leaves it alone; without `kept` nothing is marked.
KeptRooms::Work::Work(KeptRooms* kept, const std::string& room)
    : mark_(kept && kept->life_->room[0] == 0 ? kept->life_->room : nullptr) {
  if (mark_) std::strncpy(mark_, room.c_str(), longestId);
}

KeptRooms::Work::~Work() {
  // This also runs when an exception ends the work, so an error that is caught doesn't count as a
  // death.
  if (mark_) mark_[0] = 0;
}

}  // namespace veloria::server
