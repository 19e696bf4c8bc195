#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "services/http/Outcome.h"

namespace veloria {

// The functions of a platform's own HTTP library. It gets requests as JSON, and answers with JSON on any thread.
class NativeHttpPlugin {
 public:
  struct Listener {
    // Called once when the request has ended, whether it has succeeded or failed.
    std::function<void(const std::string& responseJson)> onComplete;
    // Called while a file is being downloaded, to tell how much has arrived.
    std::function<void(const std::string& progressJson)> onProgress;
  };
  virtual ~NativeHttpPlugin() = default;
  virtual void RequestText(const std::string& requestJson, Listener listener) = 0;
  // Downloads into a file, which the game then reads and deletes.
  virtual void DownloadBytes(const std::string& requestJson, Listener listener) = 0;
};

// Passes requests to the platform's library, and its answers to the main thread.
class NativeHttp {
 public:
  explicit NativeHttp(MainThreadQueue& queue);
  ~NativeHttp();

  // Sends a request through the platform's own HTTP library. If the library is missing or fails, `onOutcome` gets the
  // error PluginFailure, perhaps before this function returns.
  void Send(const http::Request& request, OnOutcome onOutcome, std::function<void(const http::Progress&)> onProgress);

 private:
  struct Pending {
    bool isDownload = false;
    OnOutcome onOutcome;
    std::function<void(const http::Progress&)> onProgress;
  };
  void Complete(const std::string& json, std::optional<std::string> file);
  void Report(const std::string& json);

  // The callbacks of running requests reach this object only through this pointer, because the platform's library may
  // keep them longer than the object exists.
  std::shared_ptr<MainThreadQueue::Link> link_;
  std::map<std::string, Pending> pending_;
  static int lastRequestId;
};

}  // namespace veloria
