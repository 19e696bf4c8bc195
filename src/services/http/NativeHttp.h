#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "services/http/Outcome.h"

namespace veloria {

// What a platform's own HTTP library offers. It takes requests as JSON and answers with JSON, on any thread.
class NativeHttpPlugin {
 public:
  struct Listener {
    std::function<void(const std::string& responseJson)> onComplete;  // once, for success and failure alike
    std::function<void(const std::string& progressJson)> onProgress;  // downloads only
  };
  virtual ~NativeHttpPlugin() = default;
  virtual void RequestText(const std::string& requestJson, Listener listener) = 0;
  // Leaves the bytes in a file, which the game reads and deletes.
  virtual void DownloadBytes(const std::string& requestJson, Listener listener) = 0;
};

// Hands requests to the platform's library and brings its answers to the main thread.
class NativeHttp {
 public:
  explicit NativeHttp(MainThreadQueue& queue);
  ~NativeHttp();

  // A library that is missing or fails answers with a PluginFailure, also at once.
  void Send(const http::Request& request, OnOutcome onOutcome, std::function<void(const http::Progress&)> onProgress);

 private:
  struct Pending {
    bool isDownload = false;
    OnOutcome onOutcome;
    std::function<void(const http::Progress&)> onProgress;
  };
  void Complete(const std::string& json, std::optional<std::string> file);
  void Report(const std::string& json);

  // Listeners share it: the library may keep them for longer than this object lives.
  std::shared_ptr<MainThreadQueue::Link> link_;
  std::map<std::string, Pending> pending_;
  static int lastRequestId;
};

}  // namespace veloria
