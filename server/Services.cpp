#include "server/Services.h"

#include "server/api/Features.h"

namespace veloria::server {

namespace {

constexpr int standardPort = 8640;

// The start-up table in the form of the remote configuration service.
HttpResponse Startup(const Core& core, const HttpRequest& request) {
  if (request.method != Method::Get) return {.status = 405};
  const Json reply = Json::Record{
      {"status", true}, {"data", Json::Record{{"version", "1"}, {"properties", core.configuration.Startup()}}}};
  return {.body = reply.Write()};
}

}  // namespace

Services::Services(const Options& options)
    : testable_(options.testable), core_(options.data, options.configuration, options.clockOffset), api_(core_) {
  AddFeatures(api_, core_);
  http_ =
      std::make_unique<HttpServer>(options.address, options.port, [this](auto& request) { return Answer(request); });

  const bool everywhere = options.address == "0.0.0.0" || options.address == "::";
  const std::string base =
      "http://" + (everywhere ? "127.0.0.1" : options.address) + ":" + std::to_string(http_->Port());
  addresses_.AddPort(standardPort, http_->Port());
  addresses_.AddName("config", base + "/config");
  addresses_.AddName("api", base + "/api/");
  addresses_.AddName("files", base + "/files");
  addresses_.AddName("packs", base + "/packs/");
}

Services::~Services() {
  tests_.End();
  http_.reset();
}

HttpResponse Services::Answer(const HttpRequest& request) {
  const RunningKeys::Hold hold(running_, request.Header("idempotency-key"));
  if (!hold.Free()) return Api::Wrap(202, {"already_processing"});
  const std::optional<TestAnswer> planned = tests_.Take(request.path);
  HttpResponse response =
      planned && planned->status ? HttpResponse{.status = *planned->status, .body = planned->body} : Serve(request);
  if (planned) tests_.Wait(planned->delay);
  return response;
}

HttpResponse Services::Serve(const HttpRequest& request) {
  const std::string& path = request.path;
  HttpResponse response{.status = 404};
  if (path.starts_with("/api/")) {
    response = api_.Answer(path.substr(5), request);
  } else if (path == "/config/v1/client/get") {
    response = Startup(core_, request);
  } else if (path == "/test/answers" && testable_) {
    return PlanTestAnswer(request);
  }
  response.body = addresses_.Localize(std::move(response.body), request.Header("host"));
  return response;
}

HttpResponse Services::PlanTestAnswer(const HttpRequest& request) {
  const Json plan = Json::Parse(request.body);
  TestAnswer answer{.path = plan["path"].As<std::string>(),
                    .body = plan.Get("body", ""),
                    .delay = std::chrono::milliseconds(plan.Get("delay_ms", 0)),
                    .times = plan.Get("times", 1)};
  if (plan.Has("status")) answer.status = plan["status"].As<int>();
  tests_.Add(std::move(answer));
  return {};
}

}  // namespace veloria::server
