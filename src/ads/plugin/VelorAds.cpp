/*
 * Picks the ad network that serves a request and turns to the next one when it fails. Configure
 * builds the providers and has to run before Request, which starts with the lowest priority
 * number. Ask connects a provider's answers to OnRequestAdResult and OnRequestAdError, and the
 * latter calls Ask again with the next higher number. The failures are counted in retries_ by item
 * id, until a result or the final error clears the count.
 */
#include "ads/plugin/VelorAds.h"

namespace veloria {

namespace {

constexpr std::string_view name = "VelorAds";
constexpr const char* notConfigured = "VelorAds Not Configured Yet";

// Takes the callback by value, because the routine goes on after the function that started it has
// returned.
Routine Wait(int seconds, std::function<void()> onDone) {
  co_await Seconds(static_cast<float>(seconds));
  onDone();
}

// Replaces the error's text but leaves its other fields, so the game still sees which network
// failed last.
void End(AdError error, const std::string& text, const OnAdError& onError) {
  error.Error = text;
  if (onError) onError(error);
}

}  // namespace

VelorAds::VelorAds(VelorAdsSettings settings, MakeProvider makeProvider, Component& clock)
    : Settings(std::move(settings)), Log(Settings.logType), makeProvider_(std::move(makeProvider)), clock_(clock) {}

void VelorAds::Configure() {
  if (isConfigured_) return Log.LogWarning(name, "Configure", "VelorAds Configured Before");
  // Leaves isConfigured_ false, so later requests fail with notConfigured. If there are services
  // but all are disabled, requests fail with "All Providers Not Available" instead.
  if (Settings.adProviders.empty()) return Log.LogError(name, "Configure", "No Ad Provider Configured In Setting");
  for (const AdService& service : Settings.adProviders) {
    const std::string type = NameOf(service.providerType);
    // Looks only at providers that were really made, so a disabled entry doesn't block a later
    // enabled one of the same type. Of two enabled entries the first wins.
    const bool isKnown = std::ranges::any_of(
        providers_, [&](const auto& other) { return other->GetService().providerType == service.providerType; });
    if (!service.isEnabled) {
      Log.LogWarning(name, "Configure", "Ad Provider [" + type + "] is Disabled");
    } else if (service.providerType == AdProviderType::Disabled) {
      Log.LogWarning(name, "Configure", "VelorAds Is Disabled");
    } else if (!isKnown) {
      if (auto provider = makeProvider_(*this, service)) {
        providers_.push_back(std::move(provider));
      } else {
        Log.LogError(name, "Configure", "Provider " + type + " Not Found");
      }
    }
  }
  isConfigured_ = true;
}

RoutineHandle VelorAds::StartTimeOut(int seconds, std::function<void()> onTimeOut) {
  return clock_->StartRoutine(Wait(seconds, std::move(onTimeOut)));
}

void VelorAds::Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult,
                       OnAdError onError) {
  const AdError error{.RequestInfo = requestInfo, .AdItemCategoryType = kind};
  if (!isConfigured_) return End(error, notConfigured, onError);
  IAdServiceProvider* first = NextProvider(nullptr);
  if (!first) return End(error, "All Providers Not Available", onError);
  // The caller's callbacks are shared, since they must last through every network that is tried.
  Ask(*first, requestInfo, std::make_shared<Caller>(kind, std::move(onResult), std::move(onError)));
}

void VelorAds::Ask(IAdServiceProvider& provider, const AdRequestInfo& requestInfo,
                   std::shared_ptr<const Caller> caller) {
  provider.Request(
      caller->kind, requestInfo, [this, caller](const AdRequestResult& result) { OnRequestAdResult(result, *caller); },
      // Some ad networks report the same failure twice. Only the first report may lead to a request to the next
      // network.
      [this, &provider, caller, hasFailed = false](const AdError& error) mutable {
        if (!std::exchange(hasFailed, true)) OnRequestAdError(provider, error, caller);
      });
}

void VelorAds::OnRequestAdResult(const AdRequestResult& result, const Caller& caller) {
  retries_.erase(result.ItemId);
  if (caller.onResult) caller.onResult(result);
}

void VelorAds::OnRequestAdError(IAdServiceProvider& failing, AdError error, std::shared_ptr<const Caller> caller) {
  const std::string item = error.RequestInfo.ItemId;
  // With maxRetry 2 and four networks, the first two failures lead to the second and third
  // network. The third failure makes this 3 and ends the request, so the fourth network isn't
  // asked.
  const int retry = ++retries_[item];
  IAdServiceProvider* next = NextProvider(&failing);
  if (retry > Settings.maxRetry || !next) {
    retries_.erase(item);
    return End(std::move(error), retry > Settings.maxRetry ? "Max Retry Exceed" : "All Providers Not Available",
               caller->onError);
  }
  Log.LogWarning(name, "OnRequestAdError",
                 "Request Ad [" + item + "] Failed, Error : [" + error.Error + "] So Retry [" + std::to_string(retry) +
                     "] With New Provider [" + NameOf(next->GetService().providerType) + "]");
  Ask(*next, error.RequestInfo, std::move(caller));
}

IAdServiceProvider* VelorAds::NextProvider(const IAdServiceProvider* current) const {
  IAdServiceProvider* next = nullptr;
  for (const auto& provider : providers_) {
    const int priority = provider->GetService().priority;
    // Priorities must rise strictly, so a chain of retries can't return to a network and must end.
    // For priorities 1, 5 and 3 the order is 1, 3, 5, then null.
    if (current && priority <= current->GetService().priority) continue;
    if (!next || priority < next->GetService().priority) next = provider.get();
  }
  return next;
}

IAdServiceProvider& VelorAds::Provider(const AdRequestResult& result, const char* callingMethod) const {
  for (const auto& provider : providers_) {
    if (provider->GetService().providerType == result.AdProviderType) return *provider;
  }
  // Callers get a reference, so a missing provider can't be reported as null.
  throw Log.LogException(VelorAdsException(isConfigured_ ? "Provider NotFound" : notConfigured), name, callingMethod);
}

}  // namespace veloria
