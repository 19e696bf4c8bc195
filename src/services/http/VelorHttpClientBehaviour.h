#pragma once

#include <memory>

#include "engine/Component.h"
#include "services/http/NativeHttp.h"

namespace veloria {

// Where requests are under way. It sits on the kept object "VelorHttpClient", and everything ends with it or with the
// application.
class VelorHttpClientBehaviour : public Component {
 public:
  // The living one, or a new one; null once the application has quit.
  static VelorHttpClientBehaviour* Ensure();

  void Awake() override;
  void OnQuit() override { Shutdown(); }
  void OnDestroy() override { Shutdown(); }

  void Send(http::Request request, OnOutcome onOutcome, std::function<void(const http::Progress&)> onProgress = {});
  // For exchanges that must not show in the log, such as signed addresses, and for pauses.
  http::Client& Current() { return *current_; }

 private:
  void SendCurrent(http::Request request, OnOutcome onOutcome, std::function<void(const http::Progress&)> onProgress,
                   bool usedFallback);
  void Shutdown();

  std::unique_ptr<http::Client> current_;
  std::unique_ptr<NativeHttp> native_;
};

}  // namespace veloria
