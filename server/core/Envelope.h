#pragma once

#include <functional>

#include "server/core/Core.h"
#include "server/http/Message.h"

namespace veloria::server {

// The part of handling a request that needs the database. It runs as one transaction, after the request has been read.
using StoreWork = std::function<Json()>;

// Reads a record that strangers have sent, too. Refuses long ones, which cost much time.
Json ReadShort(const std::string& text);

// Reads a request to the file service or the push service, does its work as one transaction, and wraps the result or
// refusal in the form that these services share.
HttpResponse AnswerEnveloped(Core& core, const std::function<StoreWork()>& read);

}  // namespace veloria::server
