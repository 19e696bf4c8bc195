/*
 * Covers both ends of a request: Prepare rewrites the address and headers before sending, Await
 * wraps the callback, and Deliver records the outcome before it hands over the reply.
 */
#include "net/http/Sending.h"

#include "base/Error.h"
#include "base/KnownHost.h"
#include "base/OutsideWork.h"
#include "base/QuietWarnings.h"
#include "base/WebAddress.h"
#include "net/http/Decoding.h"
#include "net/http/Outages.h"

namespace veloria::http {

const char* MethodName(Method method) {
  // The order must match the values of Method, which serve as the index.
  constexpr const char* names[] = {"GET", "PUT", "POST", "DELETE"};
  return names[static_cast<int>(method)];
}

void Prepare(Request& request) {
  request.url = KnownHost::Encrypt(std::move(request.url));
  if (!IsWebAddress(request.url)) throw Error("Not an HTTP address: " + request.url);
  Headers sent;
  for (const auto& [name, value] : request.headers) {
    // Content-Type is dropped here because it is added below from `contentType`, and only for PUT
    // and POST.
    if (name.empty() || value.empty() || IsSame(name, "Content-Type") || IsSame(name, "Accept-Encoding")) continue;
    if ((name + value).find_first_of("\r\n") != std::string::npos) throw Error("Line break in the header " + name);
    SetHeader(sent, name, value);
  }
  if (HasBody(request)) sent.emplace_back("Content-Type", request.contentType);
  request.headers = std::move(sent);
}

std::function<void(Reply)> Await(std::function<void(Reply)> onDone) {
  // Copies of the returned function share one OutsideWork, which lives until the last copy is
  // destroyed.
  return [onDone = std::move(onDone), awaited = std::make_shared<OutsideWork>()](Reply reply) {
    if (onDone) onDone(std::move(reply));
  };
}

void Deliver(const std::string& url, Reply reply, const std::function<void(Reply)>& onDone) {
  // This comes before `quiet` exists, so the outage warning is logged outside its scope, and
  // `onDone` already sees the updated outage state.
  Outages::NoteReply(url, reply);
  const log::QuietWarnings quiet(IsSilence(reply.error));
  onDone(std::move(reply));
}

}  // namespace veloria::http
