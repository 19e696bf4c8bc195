#pragma once

#include <functional>
#include <memory>

#include "engine/Component.h"
#include "services/http/NativeHttp.h"

namespace veloria {

// Holds all running requests. The component belongs to the object "VelorHttpClient", which stays when scenes change.
// When that object is destroyed or the application quits, all requests end.
class VelorHttpClientBehaviour : public Component {
 public:
  // Returns the object that holds all running requests, and creates it if necessary. Returns null once the application
  // has quit.
  static VelorHttpClientBehaviour* Ensure();

  void Awake() override;
  void OnQuit() override { Shutdown(); }
  void OnDestroy() override { Shutdown(); }

  void Send(http::Request request, OnOutcome onOutcome, std::function<void(const http::Progress&)> onProgress = {});
  // The HTTP client that writes no log, for example for requests whose address contains a secret. It can also call a
  // function after a pause.
  http::Client& Current() { return *current_; }

 private:
  void SendCurrent(http::Request request, OnOutcome onOutcome, std::function<void(const http::Progress&)> onProgress,
                   bool usedFallback);
  void Shutdown();

  std::unique_ptr<http::Client> current_;
  std::unique_ptr<NativeHttp> native_;
};

}  // namespace veloria
