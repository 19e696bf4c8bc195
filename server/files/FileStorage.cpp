/*
 * Stores players' files: the bytes lie in a folder for each player, while a database row holds the
 * owner, bucket, properties and lifetime. Answer() reads a request at once and returns the work on
 * the database as a function for AnswerEnveloped. Downloads take another path: they need no device
 * token, but an address that Ticket() has signed. Rows and files can drift apart when a
 * transaction fails, so files are removed as late as possible, and those without a row are swept
 * away at the next start.
 */
#include "server/files/FileStorage.h"

#include <fstream>

#include "base/DateTime.h"
#include "server/configuration/Limits.h"
#include "server/core/Envelope.h"
#include "server/core/Refusal.h"
#include "server/http/Multipart.h"
#include "server/players/DeviceTokens.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

constexpr std::size_t sizeLimit = 2 * 1024 * 1024;
constexpr std::int64_t smallestPlace = 4096;  // how many bytes even the smallest file takes on the disk
// In seconds. A longer ttl is silently cut to this year, whereas a ticket's ttl beyond
// longestTicket is refused.
constexpr std::int64_t longestLife = 365 * 24 * 3600;
constexpr std::int64_t longestTicket = 7 * 24 * 3600;

// The database holds seconds, but DateTime counts milliseconds.
std::string Date(const Json& time) {
  return DateTime(time.As<std::int64_t>() * 1000).FormatUtc("yyyy-MM-ddTHH:mm:ssZ");
}

// The row must have all columns of the table. The ttl is worked out from the stored times, so an
// uploader who asked for two years reads 31536000 here, the year that was granted.
Json Describe(const Json& row) {
  return Json::Record{{"_id", row["id"]},
                      {"obj_id", row["id"]},
                      {"obj_size", row["size"]},
                      {"obj_bucket", row["bucket"]},
                      {"uploader_client", row["player"]},
                      {"product", "veloria"},
                      {"ttl", row["expires_at"].As<std::int64_t>() - row["created_at"].As<std::int64_t>()},
                      {"properties", Json::Parse(row["properties"].As<std::string>())},
                      {"expired_at", Date(row["expires_at"])},
                      {"created_at", Date(row["created_at"])}};
}

// Reads the properties that an uploader may add to a file, which are free texts.
Json PropertiesOf(const Json& fields) {
  // Create() and Find() both come through here. Missing properties become an empty record, which
  // as a search matches any file.
  const Json* properties = fields.Find("properties");
  if (!properties || properties->IsNull()) return Json::Record();
  if (!properties->IsRecord()) throw Refusal(400, "properties must be a record");
  if (properties->Write().size() > limits::text) throw Refusal(413, "properties are too long");
  return *properties;
}

// Properties that the file has beyond the wanted ones don't matter: {"a": "1"} finds a file with
// {"a": "1", "b": "2"}.
bool Matches(const Json& properties, const Json& wanted) {
  return std::all_of(wanted.Members().begin(), wanted.Members().end(), [&](const auto& pair) {
    const Json* value = properties.Find(pair.first);
    return value && *value == pair.second;
  });
}

}  // namespace

FileStorage::FileStorage(Core& core) : core_(core) {
  core_.database.Query(
      "CREATE TABLE IF NOT EXISTS files (id TEXT PRIMARY KEY, bucket TEXT NOT NULL, size INTEGER NOT NULL,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, properties TEXT NOT NULL,"
      " created_at INTEGER NOT NULL, expires_at INTEGER NOT NULL)");
  core_.database.Query("CREATE INDEX IF NOT EXISTS files_by_age ON files (expires_at)");
  core_.database.Query("CREATE INDEX IF NOT EXISTS files_of_player ON files (player, bucket)");
  if (!core_.database.First("SELECT 1 FROM sqlite_master WHERE name = 'file_bytes'").IsNull()) TakeOver();
  RemoveStrays();
}

// Moves players' files out of the database, where earlier versions kept them, into a folder.
void FileStorage::TakeOver() {
  // Write() throws if the disk refuses a file, so the table is dropped only after all of them are
  // written. A start that fails halfway leaves the table in place, and the next one writes the
  // same files over again.
  for (const Json& row : core_.database.Query("SELECT * FROM file_bytes")) Write(row, row["bytes"].As<std::string>());
  core_.database.Query("DROP TABLE file_bytes");
}

// A file is left without a row when Create() fails after writing it, or when Remove() couldn't
// delete it. Folders that aren't named after an existing player are left alone.
void FileStorage::RemoveStrays() {
  // Does nothing in a new database, which has no table of players yet, and therefore no files to clean up.
  if (core_.database.First("SELECT 1 FROM sqlite_master WHERE name = 'players'").IsNull()) return;
  std::error_code ignored;  // ignores errors, since the folder of the players' files may not exist yet
  for (const auto& folder : std::filesystem::directory_iterator(core_.folder / "files", ignored)) {
    if (!players::Exists(core_, folder.path().filename().string())) continue;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
      const Json row = core_.database.First("SELECT 1 FROM files WHERE id = ?", {file.path().filename().string()});
      if (row.IsNull()) std::filesystem::remove(file, ignored);
    }
  }
}

HttpResponse FileStorage::Answer(const std::string& path, const HttpRequest& request) {
  if (path.starts_with("object/")) return Download(path.substr(7), request);
  return AnswerEnveloped(core_, [&]() -> StoreWork {
    const std::string token = request.Header("x-access-token");
    const bool isPost = request.method == Method::Post;
    if (path == "v1/client/register" && isPost) {
      if (token != core_.configuration.ProductToken()) throw Refusal(401, "Unknown product");
      return [this, device = ReadShort(request.body)] { return players::RegisterDevice(core_, "files", device); };
    }
    // Looks in the database, so it is called inside the returned work and not while the request is
    // being read.
    const auto player = [this, token] { return players::OfDeviceToken(core_, "files", token); };
    if (path == "v1/client/object/new" && isPost) {
      std::map<std::string, std::string> parts = ReadMultipart(request);
      if (!parts.contains("requestBody") || !parts.contains("filePayload")) throw Refusal(400, "A part is missing");
      // A payload of exactly 2097152 bytes is already refused.
      if (parts["filePayload"].size() >= sizeLimit) throw Refusal(413, "The file is too large");
      return [=, this, fields = ReadShort(parts["requestBody"]), bytes = std::move(parts["filePayload"])] {
        return Create(player(), fields, bytes);
      };
    }
    if (path == "v1/client/object/find" && isPost) {
      return [=, this, wanted = ReadShort(request.body)] { return Find(player(), wanted); };
    }
    const bool isTicket = path == "v1/client/object/get";
    if (isTicket || path == "v1/client/object/info") {
      // The request is captured by reference and must outlive this work. The caller isn't compared
      // with the file's owner, since knowing the id is enough here.
      return [=, this, &request] {
        player();
        return isTicket ? Ticket(request) : Information(request.Query("id"));
      };
    }
    throw Refusal(404, "Unknown request");
  });
}

Json FileStorage::Create(const std::string& player, const Json& fields, const std::string& bytes) {
  const std::string bucket = fields.GetChecked("bucket_name", "");
  // A missing ttl becomes 0 and is refused below together with negative ones.
  const std::int64_t life = fields.GetChecked("ttl", std::int64_t(0));
  if (bucket.empty() || life <= 0) throw Refusal(400, "bucket_name and ttl are needed");

  // 32 hexadecimal digits are 16 random bytes. The id also serves as the file's name on the disk.
  const std::string id = Secrets::NewToken().substr(0, 32);
  const std::int64_t now = core_.Now();
  // Deletes expired files first, even if the new one is then refused, since a full disk would otherwise stay full.
  const Json::List expired =
      core_.database.Query("DELETE FROM files WHERE expires_at <= ? RETURNING id, player", {now});
  // These files can go at once, unlike the replaced ones: if a refusal brings their rows back,
  // they are still expired, so Information() and Find() pass over them and the next upload deletes
  // them again.
  for (const Json& old : expired) Remove(old);
  if (std::filesystem::space(core_.folder).available < limits::freeSpace) throw Refusal(507, "The disk is nearly full");
  // This deletes only rows; the files follow at the end of this method.
  const Json::List replaced = MakePlace(player, std::ssize(bytes));
  core_.database.Query(
      "INSERT INTO files (id, bucket, size, player, properties, created_at, expires_at) VALUES (?, ?, ?, ?, ?, ?, ?)",
      {id, bucket, bytes.size(), player, PropertiesOf(fields).Write(), now, now + std::min(life, longestLife)});
  // If this throws, the row just inserted is undone with the transaction, and Write() has already
  // removed the incomplete file.
  Write(Json::Record{{"id", id}, {"player", player}}, bytes);
  // Deletes replaced files only after everything else has succeeded: after a failure the database restores its entries
  // for these files, but the files themselves would be lost.
  for (const Json& old : replaced) Remove(old);
  return Information(id);
}

// Deletes old voice messages if a new one needs their room: otherwise players who talk a lot would fall silent until
// their first messages expire. Reported messages are kept, whatever their owner does.
Json::List FileStorage::MakePlace(const std::string& player, std::int64_t size) {
  // Small files count with the place they take on the disk: one of 100 bytes counts as 4096.
  // Without any files the sum is NULL, which coalesce turns into 0.
  const Json kept = core_.database.First("SELECT coalesce(sum(max(size, ?)), 0) AS size FROM files WHERE player = ?",
                                         {smallestPlace, player});
  std::int64_t excess = kept["size"].As<std::int64_t>() + size - limits::files;
  Json::List removed;
  // With an excess of 10000, two messages of 4096 leave 1808, so a third has to go as well.
  while (excess > 0) {
    // The size is rounded up as in the sum above, so that the excess falls by just what the file
    // had added to it. rowid decides between messages of the same second.
    Json oldest = core_.database.First(
        "DELETE FROM files WHERE id = (SELECT id FROM files WHERE player = ? AND bucket = 'voice-messages'"
        " ORDER BY created_at, rowid LIMIT 1) RETURNING id, player, max(size, ?) AS size",
        {player, smallestPlace});
    // No voice message is left to give way. The refusal also undoes the deletions of this loop,
    // whose files are still on the disk.
    if (oldest.IsNull()) throw Refusal(403, "You have too many files");
    excess -= oldest["size"].As<std::int64_t>();
    removed.push_back(std::move(oldest));
  }
  return removed;
}

// An expired file counts as missing, although its row stays until the next upload by anyone.
Json FileStorage::Information(const std::string& id) {
  const Json row = core_.database.First(
      "SELECT id, bucket, size, player, properties, created_at, expires_at FROM files WHERE id = ? AND expires_at > ?",
      {id, core_.Now()});
  if (row.IsNull()) throw Refusal(404, "There is no such file");
  return Describe(row);
}

// Makes an address from which anyone can download a player's file for a limited time.
Json FileStorage::Ticket(const HttpRequest& request) {
  const Json file = Information(request.Query("id"));
  // A wrong bucket gets the same answer as an unknown id.
  if (file["obj_bucket"] != Json(request.Query("bucketName"))) throw Refusal(404, "There is no such file");
  // atoll gives 0 for a missing or unreadable ttl, which the next line refuses.
  const std::int64_t life = std::atoll(request.Query("ttl").c_str());
  if (life < 1 || life > longestTicket) throw Refusal(400, "ttl must be 1 second to 7 days");
  const std::string id = file["obj_id"].As<std::string>();
  // The end is a point in time, not a duration: at 1000 a ttl of 60 gives 1060, and Download()
  // refuses from 1060 on.
  const std::string end = std::to_string(core_.Now() + life);
  return Json::Record{{"id", id},
                      {"size", file["obj_size"]},
                      {"bucket_name", file["obj_bucket"]},
                      {"uploader_client", file["uploader_client"]},
                      {"url", core_.configuration.Startup()["VNFS_URL"].As<std::string>() + "/object/" + id +
                                  "?end=" + end + "&signature=" + Signature(id, end)},
                      {"ttl", life}};
}

// Finds a file. Players find their own files; others need the file's id, which somebody must have sent them.
Json FileStorage::Find(const std::string& player, const Json& wanted) {
  Json found = Json::List();
  const Json properties = PropertiesOf(wanted);
  std::size_t skip = wanted.GetChecked("skip", 0u);
  const std::size_t limit = wanted.GetChecked("limit", 0u);
  for (const Json& row :
       core_.database.Query("SELECT id, bucket, size, player, properties, created_at, expires_at FROM files"
                            " WHERE player = ? AND bucket = ? AND expires_at > ? ORDER BY created_at",
                            {player, wanted.GetChecked("bucket_name", ""), core_.Now()})) {
    const Json file = Describe(row);
    if (!Matches(file["properties"], properties)) continue;
    // Skipping and limiting happen here and not in the query, because they count only files whose
    // properties match. Of three matches, skip 1 and limit 1 give the second. Without a limit the
    // list stays empty.
    if (skip > 0) {
      --skip;
    } else if (found.Size() < limit) {
      found.Add(file);
    }
  }
  return found;
}

HttpResponse FileStorage::Download(const std::string& id, const HttpRequest& request) {
  const std::string end = request.Query("end");
  // The signature covers both the id and the end, so an address with a later end no longer fits.
  // Both checks come before the database is asked.
  if (request.Query("signature") != Signature(id, end) || std::atoll(end.c_str()) <= core_.Now()) {
    return {.status = 403};
  }
  Json row;
  core_.database.Reading([&] { row = core_.database.First("SELECT id, player FROM files WHERE id = ?", {id}); });
  if (row.IsNull()) return {.status = 404};
  return {.type = "application/octet-stream", .file = PlaceOf(row)};
}

// Needs only the id and player of a row, which is why the deleting queries return both.
std::filesystem::path FileStorage::PlaceOf(const Json& row) const {
  return players::FolderOf(core_, row["player"].As<std::string>()) / row["id"].As<std::string>();
}

void FileStorage::Write(const Json& row, const std::string& bytes) const {
  const std::filesystem::path place = PlaceOf(row);
  std::filesystem::create_directories(place.parent_path());
  // Without flush(), bytes still in the buffer would be written by the destructor, where a full
  // disk goes unnoticed.
  if ((std::ofstream(place, std::ios::binary) << bytes).flush()) return;
  Remove(row);
  throw StoreError("Can't write " + place.string());
}

// A file that is already gone is no error, so removing twice does no harm.
void FileStorage::Remove(const Json& row) const {
  std::error_code ignored;
  std::filesystem::remove(PlaceOf(row), ignored);
}

// The first word sets these fingerprints apart from others made with the same key, such as that of
// Secrets::Host(). Changing this text voids the addresses already given out.
std::string FileStorage::Signature(const std::string& id, const std::string& end) const {
  return core_.secrets.Fingerprint("download " + id + " " + end);
}

}  // namespace veloria::server
