/*
 * Leads each request through the same checks before an ad network sees it, and carries the reports
 * back. `Request` finds the zone, enters the call in `running_`, starts the time limit and hands
 * over to the adapter's `Begin`. The adapter later ends the call with `Release` and reports
 * through `Tell`, `TellImpression` or `Fail`. If it takes too long, `OnTimeOut` does this instead.
 * `running_` holds at most one call for each zone.
 */
#include "ads/plugin/providers/AdProvider.h"

namespace veloria {

namespace {

// Finds the id under which an ad network knows a place in the game that can show adverts. `id` is the game's own name
// for that place. Returns an empty text if the network doesn't know the place.
std::string FindZone(const VelorAdsSettings& settings, AdItemCategoryType kind, const std::string& id,
                     AdProviderType type) {
  const std::vector<AdItem>& items = settings.ItemsOf(kind);
  const auto item = std::ranges::find(items, id, &AdItem::id);
  if (item == items.end()) return "";
  const auto row = std::ranges::find(item->adItemProviders, type, &AdItemProvider::providerType);
  return row == item->adItemProviders.end() ? "" : row->androidId;
}

}  // namespace

void AdProvider::Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult,
                         OnAdError onError) {
  const std::string& item = requestInfo.ItemId;
  const std::string zone = FindZone(ads_.Settings, kind, item, service_.providerType);
  const auto call =
      std::make_shared<Call>(kind, requestInfo, std::move(onResult), std::move(onError),
                             AdRequestResult{.AdProviderType = service_.providerType, .Id = zone, .ItemId = item});
  if (zone.empty()) return Fail(call, "adItemId " + item + " NotFound!");
  if (!Serves(kind)) return Fail(call, "Native Banner Not Supported on Provider [" + Name() + "]");
  // Without a list every network is allowed; a list that is present but empty refuses them all.
  const auto& allowed = requestInfo.ProviderTypes;
  if (allowed && std::ranges::find(*allowed, service_.providerType) == allowed->end()) {
    return Fail(call, "adItemId " + item + " Provider [" + Name() + "] is not Valid!");
  }
  // Here neither callback is called: the earlier request goes on and reports to its own caller.
  if (running_.contains(zone)) return Warn(call, "adItemId " + item + " Is Running, so ignore it...");
  if (!IsReady()) return Fail(call, "Provider [" + Name() + "] is not initialized!");
  // The entry and the time limit must both be in place before `Begin`, because an answer may end
  // the call through `Release`, which removes them.
  running_[zone] = call;
  ads_.OnBeforeRequest.Invoke({zone, item, service_.providerType, kind});
  call->timeOut = ads_.StartTimeOut(service_.TimeOutOf(kind), [this, call] { OnTimeOut(call); });
  Begin(call);
}

void AdProvider::OnTimeOut(const CallRef& call) {
  // Freeing the zone comes first, so that adapters which check `IsRunning` ignore a late answer.
  // `Fail` comes last, because its callback may request the same zone again; a clean-up after that
  // could hit the new advert.
  Release(call);
  CleanUp(call);
  Fail(call, std::string(OperationOf(call->kind)) + " Timeout");
}

bool AdProvider::IsRunning(const CallRef& call) const {
  const auto found = running_.find(call->Zone());
  // The zone alone isn't enough: after a time-out a newer request may hold it, and the old call
  // must not pass for that one.
  return found != running_.end() && found->second == call;
}

void AdProvider::Release(const CallRef& call) {
  call->timeOut.Stop();
  // A call that has already ended must not free the zone of a newer one.
  if (IsRunning(call)) running_.erase(call->Zone());
}

void AdProvider::Tell(const CallRef& call, AdStatus status) const {
  // Works on a copy, so the status of one report doesn't stay in the data shared by the next.
  AdRequestResult result = call->result;
  result.AdStatus = status;
  if (call->onResult) call->onResult(result);
}

void AdProvider::TellImpression(const CallRef& call) const {
  ads_.OnImpression.Invoke({call->Zone(), call->info.ItemId, service_.providerType, call->kind});
  Tell(call, AdStatus::Impression);
}

void AdProvider::Fail(const CallRef& call, const std::string& error, std::optional<std::string> id) const {
  if (call->onError) {
    call->onError({call->info, call->kind, service_.providerType, id.value_or(call->Zone()), error});
  }
}

const char* AdProvider::OperationOf(AdItemCategoryType kind) {
  // The number of the kind is the index, so the order must match the enum. `at` throws
  // `std::out_of_range` for a number above 4.
  constexpr std::array names = {"", "RequestRewardedAd", "RequestNativeAd", "RequestBannerAd", "RequestInterstitialAd"};
  return names.at(static_cast<std::size_t>(kind));
}

void AdProvider::Warn(const CallRef& call, const std::string& text) const {
  ads_.Log.LogWarning(Name(), OperationOf(call->kind), text);
}

void AdProvider::WarnAndFail(const CallRef& call, const std::string& error) const {
  Warn(call, "ID: [" + call->Zone() + "] - ERR: [" + error + "]");
  Fail(call, error);
}

}  // namespace veloria
