#include "services/plugins/Network.h"

#include "engine/platform/Application.h"
#include "services/http/StatusName.h"
#include "services/http/VelorHttpClientBehaviour.h"

namespace veloria {

std::string Network::Response::ToString() const {
  char duration[32];
  std::snprintf(duration, sizeof duration, "%g", static_cast<double>(Duration));
  return "[Post->" + Url + "] " + StatusName(StatusCode) + "(" + std::to_string(StatusCode) + ") -> " + ContentType +
         " " + duration + " seconds\n" + Body;
}

void Network::Post(std::function<void(const Response&)> callback, const std::string& url, const std::string& body,
                   const std::string& contentType) {
  Response response{.Url = url, .RequestContentType = contentType, .RequestBody = body};
  if (!Application::IsReachable()) {
    response.ContentType = contentType;
    callback(response);
    return;
  }
  VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
  if (!behaviour) return;
  behaviour->Current().Send({.method = http::Method::Post,
                             .url = url,
                             .body = body,
                             .contentType = contentType,
                             .timeout = http::Duration(3000)},
                            [callback = std::move(callback), response](const http::Reply& reply) mutable {
                              response.StatusCode = reply.status;
                              response.ContentType = reply.contentType;
                              response.Body = reply.body;
                              response.Exception = reply.message;
                              response.Duration = static_cast<float>(reply.elapsedMs) / 1000;
                              callback(response);
                            });
}

}  // namespace veloria
