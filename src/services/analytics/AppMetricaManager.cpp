/*
 * Turns events, purchases and advert earnings into JSON records and passes each one to
 * `EventLog::Write`, which adds the time and stores it. The two methods for named events share the
 * helper `Report`, so their records have one layout, while the two for money build their own and
 * write amounts as whole millionths. The field "kind" tells the three layouts apart. Nothing is
 * kept between calls, so the methods can be called in any order.
 */
#include "services/analytics/AppMetricaManager.h"

#include "base/Numbers.h"
#include "engine/platform/Application.h"
#include "player/OwnId.h"
#include "services/analytics/EventLog.h"

namespace veloria {

namespace {

// Converts a price to millionths of its currency, without the small errors of binary fractions.
std::int64_t Micros(double price) {
  // With six decimals, taking out the point multiplies by a million: 4.99 becomes "4.990000", then
  // 4990000. A leading zero does no harm, because `std::stoll` reads base ten: 0.5 gives
  // "0500000", which is 500000.
  std::string digits = FormatNumber(price, 6, 6, false);
  std::erase(digits, '.');
  return std::stoll(digits);
}

Json OrNull(const AppMetricaManager::Text& text) { return text ? Json(*text) : Json(); }

// Writes all four payload fields even if a text is missing, so that readers of the log find the
// same keys in every "event" record.
void Report(std::string_view message, const AppMetricaManager::Text& market, const AppMetricaManager::Text& provider,
            const AppMetricaManager::Text& payload) {
  EventLog::Write(Json::Record{{"kind", "event"},
                               {"name", message},
                               {"payload", Json::Record{{"client_id", OwnId()},
                                                        {"purchase_type", OrNull(market)},
                                                        {"ad_provider", OrNull(provider)},
                                                        {"payload", OrNull(payload)}}}});
}

}  // namespace

std::string_view AppMetricaManager::StoreChannel() { return Application::StoreChannel(); }

void AppMetricaManager::ReportEvent(std::string_view message, Text marketType, Text payload) {
  Report(message, marketType, {}, payload);
}

void AppMetricaManager::ReportAdEvent(std::string_view message, std::string_view provider, std::string_view id) {
  // The advert's id takes the place of the payload, and the store channel that of the purchase
  // type.
  Report(message, StoreChannel(), provider, id);
}

void AppMetricaManager::ReportRevenue(std::string_view productId, double price, std::string_view transactionId,
                                      std::string_view signature, int quantity, std::string_view payload) {
  Json event = Json::Record{{"kind", "revenue"}, {"product", productId}, {"micros", Micros(price)},
                            {"currency", "USD"}, {"quantity", quantity}, {"payload", payload}};
  // One of the two texts is enough for a receipt; the other is then written as an empty text.
  // Without both, the record has no "receipt" key.
  if (!transactionId.empty() || !signature.empty()) {
    event.Set("receipt", Json::Record{{"transaction", transactionId}, {"signature", signature}});
  }
  EventLog::Write(std::move(event));
}

void AppMetricaManager::ReportAdRevenue(std::string_view adNetwork, std::string_view adType,
                                        const std::map<std::string, std::string>& payload, double revenue,
                                        std::string_view currency) {
  EventLog::Write(Json::Record{{"kind", "ad_revenue"},
                               {"network", adNetwork},
                               {"type", adType},
                               {"micros", Micros(revenue)},
                               {"currency", currency},
                               {"payload", Json::Record(payload.begin(), payload.end())}});
}

void AppMetricaManager::CheckLevelReport(int level) {
  constexpr std::array reported = {3, 5, 7, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110};
  // Only an exact match counts, so level 10 is sent as "ReachLevel_10" and level 11 not at all.
  // Nothing remembers what was sent: a second call with the same level writes a second record.
  if (std::find(reported.begin(), reported.end(), level) == reported.end()) return;
  ReportEvent("ReachLevel_" + std::to_string(level), StoreChannel());
}

}  // namespace veloria
