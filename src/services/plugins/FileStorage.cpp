/*
 * Talks to the file storage: it checks arguments, sends requests and turns the JSON answers into
 * structs. Init gets the client token, which the other service requests then carry, so its answer
 * must have come before they start. These requests go through Send, which also notes the server's
 * time. Downloading takes two steps: GetObjectFile fetches a temporary address, and
 * DownloadObjectFile loads the bytes from it without a token and with its own repeats.
 */
#include "services/plugins/FileStorage.h"

#include "base/Log.h"
#include "base/Random.h"
#include "services/backend/Social.h"
#include "services/backend/VelorServices.h"
#include "services/http/StatusName.h"
#include "services/http/VelorHttpClientBehaviour.h"

namespace veloria {

namespace {

using Storage = RevavIzodaroFileStorage;

constexpr std::size_t payloadLimit = 2 * 1024 * 1024;
constexpr int longestTicket = 7 * 24 * 3600;
// The 64-bit type makes the conversion from days run in 64 bits: 30 days give 2,592,000 seconds.
constexpr std::int64_t secondsOfDay = 24 * 3600;
// The repeats after the first attempt, so a request or a download is tried at most three times.
constexpr int maxRetries = 2;
// The time limit for requests to the file storage that don't transfer a large file.
constexpr http::Duration longestTransfer{10'000};
// The slowest speed at which an upload may run, in bytes per millisecond.
constexpr int leastSpeed = 8;

// Set by the answer to Init and cleared by Dispose. Requests copy it when they start, so a later
// change doesn't affect those under way.
std::string clientToken;
// In milliseconds since 1970 (UTC); 0 means that no successful answer has come yet.
std::int64_t lastServerTime = 0;

// Throws straight to the caller, before anything is sent; `onError` isn't called for a wrong
// argument.
void Demand(bool isGood, const char* message) {
  if (isGood) return;
  log::Error(std::string("RevavIzodaroFileStorage: ") + message);
  throw RevavIzodaroFileStorageException(message);
}

// Gives null instead of a record if there are no properties.
Json ToJson(const Storage::Properties& properties) {
  if (properties.empty()) return nullptr;
  Json json;
  for (const auto& [key, value] : properties) json.Set(key, value);
  return json;
}

// The initializers must keep the order in which the struct declares its members. Properties are
// left out there and filled in afterwards.
RevavIzodaroFileStorageObjectInfo ReadInfo(const Json& json) {
  RevavIzodaroFileStorageObjectInfo info{.Id = json.GetChecked("_id", ""),
                                         .ObjectId = json.GetChecked("obj_id", ""),
                                         .ObjectSize = json.GetChecked("obj_size", std::int64_t{0}),
                                         .ObjectBucket = json.GetChecked("obj_bucket", ""),
                                         .CreatorId = json.GetChecked("uploader_client", ""),
                                         .ProductId = json.GetChecked("product", ""),
                                         .ObjectTtl = json.GetChecked("ttl", std::int64_t{0}),
                                         .ExpiredAt = json.GetChecked("expired_at", ""),
                                         .CreatedAt = json.GetChecked("created_at", "")};
  // The properties may be null instead of a record, as ToJson writes them for an empty map.
  if (const Json* properties = json.Find("properties"); properties && properties->IsRecord()) {
    for (const auto& [key, value] : properties->Members()) info.Properties[key] = value.As<std::string>();
  }
  return info;
}

// The values are matched by position, so their order must be that of the struct's members. Two
// swapped texts would still compile.
RevavIzodaroFileStorageObjectFile ReadFileTicket(const Json& json) {
  return {json.GetChecked("id", ""),          json.GetChecked("size", std::int64_t{0}),
          json.GetChecked("bucket_name", ""), json.GetChecked("uploader_client", ""),
          json.GetChecked("url", ""),         json.GetChecked("ttl", std::int64_t{0})};
}

// Sends a request with the given token, which is a parameter because Init uses another one than
// the rest. `onDone` gets the "result" part of the answer. If it throws, SendEnveloped reports
// that to `onError`.
template <typename OnDone>
void Send(const char* name, http::Request request, const std::string& token, Storage::OnError onError, OnDone onDone) {
  request.headers = {{"x-access-token", token}};
  // Gives large uploads more time: a body of 1,048,576 bytes adds 131,072 ms to the basic 10,000
  // ms, about 141 seconds in all. Without a body it stays at 10 seconds. The body must be complete
  // by now.
  request.timeout = longestTransfer + http::Duration(request.body.size() / leastSpeed);
  SendEnveloped(
      std::string("RevavIzodaroFileStorage.") + name, std::move(request), maxRetries,
      [onDone = std::move(onDone)](const EnvelopeResult& reply) {
        // Stored before `onDone` runs, so GetLastServerTime already gives the new time there.
        lastServerTime = reply.serverTime;
        onDone(reply.result);
      },
      std::move(onError));
}

// Fills an HTTP request for uploading a file. Its body has two parts: a JSON description, and the content of the file.
void SetMultipart(http::Request& request, const std::string& description, const std::string& bytes) {
  // These eight bytes begin every PNG file. Any other content is sent as plain binary data.
  const bool isPicture = bytes.starts_with("\x89PNG\r\n\x1a\n");
  // The boundary must not occur in the content, or the part would end too early; a random id makes
  // that very unlikely.
  const std::string boundary = NewRandomId();
  request.contentType = "multipart/form-data; boundary=" + boundary;
  // An empty line ends the headers of each part, and the two dashes after the last boundary end
  // the body. The line breaks must be \r\n. Zero bytes in the content are kept, because the
  // strings are joined by their length.
  request.body =
      "--" + boundary + "\r\nContent-Disposition: form-data; name=\"requestBody\"\r\n\r\n" + description + "\r\n--" +
      boundary + "\r\nContent-Disposition: form-data; name=\"filePayload\"; filename=\"filePayload" +
      (isPicture ? ".png\"\r\nContent-Type: image/png" : ".dat\"\r\nContent-Type: application/octet-stream") +
      "\r\n\r\n" + bytes + "\r\n--" + boundary + "--\r\n";
}

}  // namespace

std::string Storage::serverUrl;

// Registers this device for 1 to 365 days. This request carries the product's token from the
// settings, as there is no client token yet.
void Storage::Init(const std::string& clientId, int expiredAtInDay, std::function<void(const std::string&)> onDone,
                   OnError onError) {
  Demand(!clientId.empty(), "clientId Cant Be NullOrEmpty");
  Demand(expiredAtInDay >= 1 && expiredAtInDay <= 365, "expiredAtInDay Is Invalid");
  const Json body =
      Json::Record{{"client_id", clientId}, {"device_id", Social::UniqueIdentifier()}, {"expired_at", expiredAtInDay}};
  Send("Init", {.method = http::Method::Post, .url = serverUrl + "/v1/client/register", .body = body.Write()},
       VelorServices::Setting().productToken, std::move(onError), [onDone = std::move(onDone)](const Json& result) {
         // The token is stored first, so `onDone` can already send other requests.
         clientToken = result.As<std::string>();
         if (onDone) onDone(clientToken);
       });
}

void Storage::CreateObject(const std::string& objectPayload, const std::string& bucketName,
                           const Properties& properties, int ttlInDay, OnInfo onDone, OnError onError) {
  // A payload of exactly 2,097,152 bytes is refused, too. Only the content counts here, not the
  // description or the multipart headers.
  Demand(objectPayload.size() < payloadLimit, "objectPayload Is Too Large");
  Demand(!bucketName.empty(), "bucketName Cant Be NullOrEmpty");
  Demand(ttlInDay > 0, "ttlInDay Is Invalid");
  const Json description =
      Json::Record{{"bucket_name", bucketName}, {"properties", ToJson(properties)}, {"ttl", ttlInDay * secondsOfDay}};
  http::Request request{.method = http::Method::Post, .url = serverUrl + "/v1/client/object/new"};
  // Sets the content type and the body, which Send needs for its time limit.
  SetMultipart(request, description.Write(), objectPayload);
  Send("CreateObject", std::move(request), clientToken, std::move(onError),
       [onDone = std::move(onDone)](const Json& result) {
         if (onDone) onDone(ReadInfo(result));
       });
}

void Storage::GetObjectInfo(const std::string& objectId, OnInfo onDone, OnError onError) {
  Demand(!objectId.empty(), "objectId Cant Be NullOrEmpty");
  Send("GetObjectInfo", {.url = serverUrl + "/v1/client/object/info?id=" + http::Escape(objectId)}, clientToken,
       std::move(onError), [onDone = std::move(onDone)](const Json& result) {
         if (onDone) onDone(ReadInfo(result));
       });
}

// Gets only a temporary address and the facts about the file; DownloadObjectFile then loads the
// content. The address can be asked for 1 second up to 7 days, which is 604,800 seconds.
void Storage::GetObjectFile(const std::string& objectId, const std::string& bucketName, int ttlInSecond, OnFile onDone,
                            OnError onError) {
  Demand(!objectId.empty(), "objectId Cant Be NullOrEmpty");
  Demand(!bucketName.empty(), "bucketName Cant Be NullOrEmpty");
  Demand(ttlInSecond >= 1 && ttlInSecond <= longestTicket, "ttlInSecond Is Invalid");
  Send("GetObjectFile",
       {.url = serverUrl + "/v1/client/object/get?id=" + http::Escape(objectId) +
               "&bucketName=" + http::Escape(bucketName) + "&ttl=" + std::to_string(ttlInSecond)},
       clientToken, std::move(onError), [onDone = std::move(onDone)](const Json& result) {
         if (onDone) onDone(ReadFileTicket(result));
       });
}

void Storage::FindObjects(const std::string& bucketName, const Properties& properties, int skip, int limit,
                          OnFound onDone, OnError onError) {
  Demand(!bucketName.empty(), "bucketName Cant Be NullOrEmpty");
  // `skip` may be 0, but `limit` must be at least 1.
  Demand(skip >= 0 && limit > 0, "skip or limit Is Invalid");
  const Json body =
      Json::Record{{"bucket_name", bucketName}, {"properties", ToJson(properties)}, {"skip", skip}, {"limit", limit}};
  Send("FindObjects", {.method = http::Method::Post, .url = serverUrl + "/v1/client/object/find", .body = body.Write()},
       clientToken, std::move(onError), [onDone = std::move(onDone)](const Json& result) {
         // The list is completed before `onDone` sees it. If an entry can't be read and throws,
         // `onError` is called instead, and no partial list is passed on.
         std::vector<RevavIzodaroFileStorageObjectInfo> found;
         for (const Json& info : result.Entries()) found.push_back(ReadInfo(info));
         if (onDone) onDone(found);
       });
}

void Storage::DownloadObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                 std::function<void(const std::string&)> onDone, OnProblem onError) {
  Demand(!file.URL.empty(), "file url Cant Be NullOrEmpty");
  // Reported here and not in Download, which runs again for every repeat.
  if (onProgress) onProgress(0);
  Download(file, 0, std::move(onProgress), std::move(onDone), std::move(onError));
}

// `retries` counts the repeats already made. Each repeat is a new call with the number raised by
// one, and it starts the file from the beginning.
void Storage::Download(const RevavIzodaroFileStorageObjectFile& file, int retries, OnProgress onProgress,
                       std::function<void(const std::string&)> onDone, OnProblem onError) {
  VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
  if (!behaviour) return;
  // The reply callback copies the ticket and the callbacks, because `file` is a reference that may
  // be gone when the reply arrives.
  behaviour->Current().Send(
      {.url = file.URL,
       .requestClass = http::RequestClass::FileDownload,
       .timeout = longestTransfer,
       .stallTimeout = longestTransfer},
      [=](const http::Reply& reply) {
        // Only a failed connection is repeated. A bad HTTP status, such as 404 for the address,
        // fails at once below.
        if (reply.error != http::ErrorType::None && retries < maxRetries) {
          log::Error("RevavIzodaroFileStorage.DownloadObjectFile: Request on Retry " + std::to_string(retries) +
                     " - Error: " + reply.message);
          return Download(file, retries + 1, onProgress, onDone, onError);
        }
        // Failures are thrown so that they share one handler with exceptions from `onDone`.
        // Therefore `onError` can follow after 100 percent was reported, for example if the bytes
        // can't be decoded.
        try {
          if (reply.error != http::ErrorType::None) throw Error(reply.message);
          if (reply.status != 200) throw Error(StatusName(reply.status));
          if (onProgress) onProgress(100);
          if (onDone) onDone(reply.body);
        } catch (const std::exception& error) {
          log::Error(std::string("RevavIzodaroFileStorage.DownloadObjectFile: ") + error.what());
          if (onError) onError(error.what());
        }
      },
      [onProgress](const http::Progress& progress) {
        // Skips reports without a known total size, which would divide by zero. Multiplying first
        // keeps the fraction: 512,000 of 2,048,000 bytes give 25, while dividing first would give
        // 0.
        if (onProgress && progress.totalBytes > 0) {
          onProgress(static_cast<int>(progress.currentBytes * 100 / progress.totalBytes));
        }
      });
}

// Decoding runs inside the download's `onDone`, so an exception from it reaches `onError`. Unlike
// in DownloadObjectFile, `onDone` must be set here, as it is called without a check.
void Storage::DownloadTextureObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                        std::function<void(const Picture&)> onDone, OnProblem onError) {
  DownloadObjectFile(
      file, std::move(onProgress), [onDone](const std::string& bytes) { onDone(Picture::Decode(bytes)); }, onError);
}

void Storage::DownloadAudioClipObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                          std::function<void(const Sound&)> onDone, OnProblem onError) {
  DownloadObjectFile(
      file, std::move(onProgress), [onDone](const std::string& bytes) { onDone(Sound(SoundClip::Decode(bytes))); },
      onError);
}

// The opened pack is a temporary object that ends with the call of `onDone`, so a receiver that
// needs it longer must not keep the reference.
void Storage::DownloadAssetBundleObjectFile(const RevavIzodaroFileStorageObjectFile& file, OnProgress onProgress,
                                            std::function<void(const packs::PackFile&)> onDone, OnProblem onError) {
  DownloadObjectFile(
      file, std::move(onProgress), [onDone](const std::string& bytes) { onDone(packs::PackFile::Read(bytes)); },
      onError);
}

// The stored time doesn't run on between answers: a minute after the last one, this still gives
// the time of that answer.
DateTime Storage::GetLastServerTime() { return lastServerTime == 0 ? DateTime::Now() : DateTime(lastServerTime); }

// Clears the values kept here and sends nothing to the service. `serverUrl` stays, so Init can be
// called again without setting it. Until then GetLastServerTime falls back on the device's clock.
void Storage::Dispose() {
  clientToken.clear();
  lastServerTime = 0;
}

}  // namespace veloria
