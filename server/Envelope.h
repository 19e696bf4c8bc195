#pragma once

#include <functional>

#include "server/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// What remains to be done in the store when a request has been read.
using StoreWork = std::function<Json()>;

// Reads a request of the file or push service, does its work as one transaction, and wraps the result or refusal in the
// form that these services share.
HttpResponse AnswerEnveloped(Core& core, const std::function<StoreWork()>& read);

}  // namespace veloria::server
