#include "server/api/Features.h"

namespace veloria::server {

namespace {

Reply GetConfiguration(const Call& call) { return {call.core.configuration.Application(call.core.Now()).Write()}; }

Reply ServerTime(const Call& call) { return {configuration::DateText(call.core.Now())}; }

}  // namespace

void AddConfiguration(Api& api, Core&) {
  api.Add({{"sync/", Method::Get, Access::Product, GetConfiguration},
           {"serverTime/", Method::Get, Access::Product, ServerTime}});
}

}  // namespace veloria::server
