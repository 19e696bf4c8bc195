#pragma once

#include "net/http/Client.h"

// What the clients for desktops and for browsers have in common.

namespace veloria::http {

const char* MethodName(Method method);
inline bool HasBody(const Request& request) { return request.method == Method::Put || request.method == Method::Post; }

// Prepares the request's address and headers for sending. Throws Error if the request can't be sent at all.
void Prepare(Request& request);

// Makes whoever wants the reply known as somebody for whom a simulated clock waits.
std::function<void(Reply)> Await(std::function<void(Reply)> onDone);

// Reports the reply to a request for this address. Must be called on the main thread.
void Deliver(const std::string& url, Reply reply, const std::function<void(Reply)>& onDone);

}  // namespace veloria::http
