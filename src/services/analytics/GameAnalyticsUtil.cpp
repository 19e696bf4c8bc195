/*
 * Builds a JSON record for each kind of event and passes it through `Send`, which adds the app
 * store before `EventLog` writes it. Enum values are written as names rather than numbers, so the
 * log can be read without the enums. `EventUtil` reports the same name twice, here as a "design"
 * record and through `AppMetricaManager` as an "event" record, and both end in the same log.
 */
#include "services/analytics/GameAnalyticsUtil.h"

#include "engine/platform/Application.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/analytics/EventLog.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

// The names of the currencies, beginning with that of number 1.
constexpr std::array currencies = {"Coin", "Ticket", "Lucky", "VIP", "VIPM", "Cosmetic"};

// The name that this analytics service uses for the app store from which this version of the game comes. Returns null
// if the service doesn't know the store.
Json Market() {
  constexpr std::pair<std::string_view, const char*> markets[] = {
      {"velorPay", "Direct"}, {"cafebazaar", "CafeBazzar"}, {"myket", "Myket"}, {"sibApp", "SibApp"}};
  // The package id decides before the channel is looked up, so this package is reported as
  // "GooglePlay" whatever its channel is.
  if (Application::PackageId() == std::string_view("com.veloria.qvl")) return "GooglePlay";
  const auto market =
      std::ranges::find(markets, Application::StoreChannel(), [](const auto& entry) { return entry.first; });
  return market == std::end(markets) ? Json() : Json(market->second);
}

// Every record gets the "market" key here, with null for an unknown store, so new kinds of events
// should go through this function too.
void Send(Json event) {
  event.Set("market", Market());
  EventLog::Write(std::move(event));
}

}  // namespace

void GameAnalyticsUtil::NewDesignEvent(std::string_view name) {
  Send(Json::Record{{"kind", "design"}, {"name", name}});
}

void GameAnalyticsUtil::NewProgressionEvent(ProgressionStatus status, std::string_view name, std::string_view map,
                                            std::string_view mode) {
  Json event = Json::Record{{"kind", "progression"}, {"status", NameOf(status)}, {"name", name}, {"map", map}};
  // An empty mode leaves the key out, whereas "map" is written even if it is empty.
  if (!mode.empty()) event.Set("mode", mode);
  Send(std::move(event));
}

void GameAnalyticsUtil::NewErrorEvent(ErrorSeverity severity, std::string_view message) {
  Send(Json::Record{{"kind", "error"}, {"severity", NameOf(severity)}, {"message", message}});
}

void GameAnalyticsUtil::NewResourceEvent(FlowType flow, GameAnalyticsCurrencyType currency, float amount,
                                         std::string_view itemType, std::string_view itemId) {
  const bool isTicket = currency == GameAnalyticsCurrencyType::Ticket;
  // A ticket amount above the maximum is dropped without a record; an amount equal to it is still
  // written. Other currencies have no such limit.
  if (isTicket && amount > static_cast<float>(GameSettings::MaxTicket())) return;
  // The currency enum begins at 1 and the array at 0, hence the subtraction: `Lucky` is 3 and
  // takes index 2. A new currency needs an entry at the same place in both, because `at` throws
  // for a number beyond the array.
  Send(Json::Record{{"kind", "resource"},
                    {"flow", NameOf(flow)},
                    {"currency", currencies.at(static_cast<std::size_t>(currency) - 1)},
                    {"amount", amount},
                    {"item_type", itemType},
                    {"item_id", itemId}});
}

void GameAnalyticsUtil::NewAdEvent(GameAnalyticsAdAction action, GameAnalyticsAdType type, std::string_view network,
                                   std::string_view placement) {
  Send(Json::Record{{"kind", "ad"},
                    {"action", NameOf(action)},
                    {"type", NameOf(type)},
                    {"network", network},
                    {"placement", placement}});
}

void EventUtil::SendEvent(std::string_view eventName) {
  GameAnalyticsUtil::NewDesignEvent(eventName);
  AppMetricaManager::ReportEvent(eventName, AppMetricaManager::StoreChannel());
}

}  // namespace veloria
