/*
 * Passes requests to the registered handler. While there is none, RequestText calls `onError`
 * itself, before it returns.
 */
#include "net/http/VelorHttpClientBridge.h"

namespace veloria {

// Being constant-initialized, the pointer is null before any dynamic initializer runs, so a
// handler set by one isn't overwritten.
constinit VelorHttpClientBridge::Handler VelorHttpClientBridge::RequestTextHandler = nullptr;

void VelorHttpClientBridge::RequestText(const std::string& method, const std::string& url, const http::Headers& headers,
                                        const std::string& bodyJson, Duration timeout, OnText onDone, OnError onError) {
  if (RequestTextHandler) {
    RequestTextHandler(method, url, headers, bodyJson, timeout, std::move(onDone), std::move(onError));
  } else if (onError) {
    onError({.errorType = ErrorType::PluginFailure,
             .message = "VelorHttpClient bridge is not registered.",
             .backend = "Bridge"});
  }
}

}  // namespace veloria
