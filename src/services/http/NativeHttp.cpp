/*
 * Hands requests to the platform's HTTP library as JSON and brings the answers back to the main
 * thread. `Send` stores the callbacks in `pending_` under a new id, which the library repeats in
 * its answers. `Complete` and `Report` use that id to find the callbacks again. `pending_` and the
 * id counter have no lock, so `Send` must run on the same thread as the queue's tasks.
 */
#include "services/http/NativeHttp.h"

#include <strings.h>

#include <filesystem>

#include "base/Error.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Files.h"
#include "services/http/VelorHttpClient.h"

namespace veloria {

namespace {

// Both lists are indexed with enum numbers, so they must keep the order of the HTTP methods and of
// the request classes.
constexpr const char* methodNames[] = {"GET", "PUT", "POST", "DELETE"};
constexpr const char* classNames[] = {"ApiText", "FileDownload", "TextureDownload"};

std::string RequestJson(const std::string& id, const http::Request& request) {
  Json headers = Json::List();
  for (const auto& [name, value] : request.headers) {
    if (!name.empty() && !value.empty()) headers.Add(Json::Record{{"key", name}, {"value", value}});
  }
  // A time of zero or less is sent as 1 ms.
  const auto milliseconds = [](http::Duration time) { return std::max<std::int64_t>(1, time.count()); };
  // A download has no limit for its whole duration, so the stall limit is sent in that place. With
  // a timeout of 5 s and a stall timeout of 20 s, a download sends 20000, 5000 and 20000, and a
  // text request sends 5000 three times.
  const http::Duration whole = request.IsDownload() ? request.stallTimeout : request.timeout;
  return Json(Json::Record{{"requestId", id},
                           {"method", methodNames[static_cast<int>(request.method)]},
                           {"url", request.url},
                           {"requestClass", classNames[static_cast<int>(request.requestClass)]},
                           {"timeoutMs", milliseconds(whole)},
                           {"connectTimeoutMs", milliseconds(request.timeout)},
                           {"stallTimeoutMs", milliseconds(whole)},
                           {"headers", headers},
                           {"bodyJson", request.body}})
      .Write();
}

// Tries each number up to `Unknown`, which must therefore stay the last value of the enum. Case is
// ignored, and a name that matches nothing gives `Unknown`.
http::ErrorType ParseErrorType(const std::string& name) {
  for (int type = 0; type <= static_cast<int>(http::ErrorType::Unknown); ++type) {
    const auto candidate = static_cast<http::ErrorType>(type);
    if (strcasecmp(name.c_str(), NameOf(candidate).c_str()) == 0) return candidate;
  }
  return http::ErrorType::Unknown;
}

// Reads the file of a finished download and deletes it. This runs on the library's thread, because the file may be
// large.
std::optional<std::string> TakeFile(const std::string& responseJson) {
  // If the answer can't be parsed, the path stays empty and there is no file to take.
  std::string path;
  log::Guard("VelorHttpClient native response",
             [&] { path = Json::Parse(responseJson).GetChecked("tempFilePath", ""); });
  if (path.empty()) return std::nullopt;
  std::optional<std::string> bytes = ReadFile(path);
  std::error_code error;
  std::filesystem::remove(path, error);
  // The bytes have already been read, so a file that can't be deleted only causes a warning.
  if (error) log::Warning("VelorHttpClient could not delete temp response file: " + error.message());
  return bytes;
}

}  // namespace

// Shared by all objects of this class, so that no two requests get the same id.
int NativeHttp::lastRequestId = 0;

NativeHttp::NativeHttp(MainThreadQueue& queue) : link_(std::make_shared<MainThreadQueue::Link>(queue)) {}
// The library may still answer after this; the closed link keeps such answers away from the
// destroyed object.
NativeHttp::~NativeHttp() { link_->Close(); }

void NativeHttp::Send(const http::Request& request, OnOutcome onOutcome,
                      std::function<void(const http::Progress&)> onProgress) {
  const std::string id = std::to_string(++lastRequestId);
  const bool isDownload = request.IsDownload();
  // Stored before the library is called, because the answer may come at once.
  pending_[id] = {isDownload, std::move(onOutcome), std::move(onProgress)};
  NativeHttpPlugin::Listener listener;
  listener.onComplete = [this, link = link_, isDownload](const std::string& json) {
    // `TakeFile` runs while the task is being built, thus still on the library's thread. Only
    // `Complete` runs on the main thread.
    link->Post([this, json, file = isDownload ? TakeFile(json) : std::nullopt] { Complete(json, file); });
  };
  if (isDownload) {
    listener.onProgress = [this, link = link_](const std::string& json) { link->Post([this, json] { Report(json); }); };
  }
  try {
    // A missing library takes the same way as one that throws: through the handler below, as
    // PluginFailure.
    if (!VelorHttpClient::nativePlugin) throw Error("there is none on this platform");
    if (isDownload) {
      VelorHttpClient::nativePlugin->DownloadBytes(RequestJson(id, request), std::move(listener));
    } else {
      VelorHttpClient::nativePlugin->RequestText(RequestJson(id, request), std::move(listener));
    }
  } catch (const std::exception& error) {
    log::Warning(std::string("VelorHttpClient native ") + (isDownload ? "download" : "text") +
                 " plugin failure: " + error.what());
    // The entry is removed first, so that `Complete` ignores an answer that still arrives for this
    // id.
    const auto pending = pending_.extract(id);
    Outcome outcome;
    outcome.error = http::ErrorType::PluginFailure;
    outcome.message = error.what();
    pending.mapped().onOutcome(std::move(outcome));
  }
}

void NativeHttp::Complete(const std::string& json, std::optional<std::string> file) {
  Json response;
  std::string id;
  try {
    response = Json::Parse(json);
    id = response.GetChecked("requestId", "");
    if (id.empty()) throw Error("Native response has no requestId.");
  } catch (const Error& error) {
    log::Warning(std::string("VelorHttpClient native callback parse failure: ") + error.what());
    return;
  }
  // Taking the entry out before its callback runs means that a second answer with the same id
  // finds nothing and is dropped.
  const auto pending = pending_.extract(id);
  if (pending.empty()) return;

  Outcome outcome;
  outcome.status = response.GetChecked("statusCode", 0);
  outcome.elapsedMs = response.GetChecked("elapsedMs", std::int64_t{0});
  outcome.backend = response.GetChecked("backend", "");
  outcome.body = file ? std::move(*file) : response.GetChecked("bodyText", "");
  outcome.receivedBytes = static_cast<std::int64_t>(outcome.body.size());
  if (!response.GetChecked("success", false)) {
    outcome.error = ParseErrorType(response.GetChecked("errorType", ""));
    outcome.message = response.GetChecked("errorMessage", "");
  } else if (!file && pending.mapped().isDownload) {
    log::Warning("VelorHttpClient native temp file read failure, falling back: the download left no readable file");
    outcome.error = http::ErrorType::PluginFailure;
  }
  pending.mapped().onOutcome(std::move(outcome));
}

void NativeHttp::Report(const std::string& json) {
  try {
    const Json progress = Json::Parse(json);
    const auto pending = pending_.find(progress.GetChecked("requestId", ""));
    if (pending == pending_.end() || !pending->second.onProgress) return;
    // A copy, so that the function outlives the call even if its entry is removed meanwhile.
    // Progress that arrives after the end of the request finds no entry and is ignored.
    const auto onProgress = pending->second.onProgress;
    onProgress(
        {progress.GetChecked("currentBytes", std::int64_t{0}), progress.GetChecked("totalBytes", std::int64_t{0})});
  } catch (const Error& error) {
    log::Warning(std::string("VelorHttpClient native progress failure: ") + error.what());
  }
}

}  // namespace veloria
