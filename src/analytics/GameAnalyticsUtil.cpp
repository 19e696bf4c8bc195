/*
 * Builds a JSON record for each event, with its sort under "kind", and passes it to Send(), which
 * adds the market and writes it to the EventLog. Enumeration values are written as names, which
 * NameOf() finds by their position in the lists below. EventUtil sends the same event name on to
 * AppMetricaManager as well.
 */
#include "analytics/GameAnalyticsUtil.h"

#include "analytics/AppMetricaManager.h"
#include "analytics/EventLog.h"
#include "engine/platform/Application.h"
#include "settings/GameSettings.h"

namespace veloria {

namespace {

// Only its position ties a name to its enumerator, so each list must keep the order of its
// enumeration in the header. A name inserted in just one of the two would shift all later ones.
constexpr std::array currencies = {"Coin", "Ticket", "Lucky", "VIP", "VIPM", "Cosmetic"};
constexpr std::array flows = {"Source", "Sink"};
constexpr std::array statuses = {"Start", "Complete", "Fail"};
constexpr std::array severities = {"Debug", "Info", "Warning", "Error", "Critical"};
constexpr std::array adActions = {"Clicked", "Show", "FailedShow", "RewardReceived", "Request"};
constexpr std::array adTypes = {"RewardedVideo", "Interstitial", "Banner"};

// Returns the name of an enumeration value from a list of names. The enumerations here start at 1, the lists at 0.
template <typename Enum, std::size_t count>
const char* NameOf(Enum value, const std::array<const char*, count>& names) {
  // Coin is 1 and takes entry 0. A value of 0 would wrap round to a huge index, for which at()
  // throws, as it does for values beyond the list.
  return names.at(static_cast<std::size_t>(value) - 1);
}

// The name that this analytics service uses for the app store from which this version of the game comes. Returns null
// if the service doesn't know the store.
Json Market() {
  constexpr std::pair<std::string_view, const char*> markets[] = {
      {"velorPay", "Direct"}, {"cafebazaar", "CafeBazzar"}, {"myket", "Myket"}, {"sibApp", "SibApp"}};
  // The package decides before the store channel does, so this package reports "GooglePlay"
  // whatever its channel is.
  if (Application::PackageId() == std::string_view("com.veloria.qvl")) return "GooglePlay";
  const auto market =
      std::ranges::find(markets, Application::StoreChannel(), [](const auto& entry) { return entry.first; });
  return market == std::end(markets) ? Json() : Json(market->second);
}

void Send(Json event) {
  // The member is set even for an unknown store; its value is then null.
  event.Set("market", Market());
  EventLog::Write(std::move(event));
}

}  // namespace

void GameAnalyticsUtil::NewDesignEvent(std::string_view name) {
  Send(Json::Record{{"kind", "design"}, {"name", name}});
}

void GameAnalyticsUtil::NewProgressionEvent(ProgressionStatus status, std::string_view name, std::string_view map,
                                            std::string_view mode) {
  Json event =
      Json::Record{{"kind", "progression"}, {"status", NameOf(status, statuses)}, {"name", name}, {"map", map}};
  // Without a mode the record has no such member at all, rather than an empty text.
  if (!mode.empty()) event.Set("mode", mode);
  Send(std::move(event));
}

void GameAnalyticsUtil::NewErrorEvent(ErrorSeverity severity, std::string_view message) {
  Send(Json::Record{{"kind", "error"}, {"severity", NameOf(severity, severities)}, {"message", message}});
}

void GameAnalyticsUtil::NewResourceEvent(FlowType flow, GameAnalyticsCurrencyType currency, float amount,
                                         std::string_view itemType, std::string_view itemId) {
  const bool isTicket = currency == GameAnalyticsCurrencyType::Ticket;
  // Larger ticket amounts are dropped whole, not cut down to the limit. If the limit were 1000,
  // 1000 would be reported and 1001 not. Other currencies have no limit here.
  if (isTicket && amount > static_cast<float>(GameSettings::MaxTicket())) return;
  Send(Json::Record{{"kind", "resource"},
                    {"flow", NameOf(flow, flows)},
                    {"currency", NameOf(currency, currencies)},
                    {"amount", amount},
                    {"item_type", itemType},
                    {"item_id", itemId}});
}

void GameAnalyticsUtil::NewAdEvent(GameAnalyticsAdAction action, GameAnalyticsAdType type, std::string_view network,
                                   std::string_view placement) {
  Send(Json::Record{{"kind", "ad"},
                    {"action", NameOf(action, adActions)},
                    {"type", NameOf(type, adTypes)},
                    {"network", network},
                    {"placement", placement}});
}

void EventUtil::SendEvent(std::string_view eventName) {
  GameAnalyticsUtil::NewDesignEvent(eventName);
  // The second service gets the channel as AppMetricaManager names it, not the name that Market()
  // chooses.
  AppMetricaManager::ReportEvent(eventName, AppMetricaManager::StoreChannel());
}

}  // namespace veloria
