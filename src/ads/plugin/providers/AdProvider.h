#pragma once

#include <map>

#include "ads/plugin/VelorAds.h"

namespace veloria {

// What all networks have in common: whether they may serve a request, its time-out, and how its news are told.
class AdProvider : public IAdServiceProvider {
 public:
  AdProvider(VelorAds& ads, AdService service) : ads_(ads), service_(std::move(service)) {}

  void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError) final;
  void DestroyBannerAd(const AdRequestResult& result) override {}
  void DestroyNativeAd(const AdRequestResult& result) override {}
  const AdService& GetService() const final { return service_; }

 protected:
  // One request, for as long as the network may still tell something about it.
  struct Call {
    AdItemCategoryType kind;
    AdRequestInfo info;
    OnAdResult onResult;
    OnAdError onError;
    AdRequestResult result;  // every piece of news is a copy of it
    RoutineHandle timeOut;

    const std::string& Zone() const { return result.Id; }
    bool IsFilm() const { return kind == AdItemCategoryType::RewardVideo || kind == AdItemCategoryType::Interstitial; }
  };
  using CallRef = std::shared_ptr<Call>;

  virtual bool Serves(AdItemCategoryType kind) const { return true; }
  virtual bool IsReady() const { return true; }
  // Asks the network for the ad. From here on the zone is busy, until `Release`.
  virtual void Begin(const CallRef& call) = 0;
  // The network took too long: removes what it may have brought.
  virtual void CleanUp(const CallRef& call) {}

  // Whether the zone still waits for this very request.
  bool IsRunning(const CallRef& call) const;
  // The zone is free for the next request, and nobody waits any longer.
  void Release(const CallRef& call);

  void Tell(const CallRef& call, AdStatus status) const;
  void TellImpression(const CallRef& call) const;
  // `id` names what has failed, when it isn't the zone.
  void Fail(const CallRef& call, const std::string& error, std::optional<std::string> id = {}) const;

  std::string Name() const { return std::string(AdsUtil::NameOf(service_.providerType)); }
  static const char* OperationOf(AdItemCategoryType kind);
  void Warn(const CallRef& call, const std::string& text) const;
  // "ID: [zone] - ERR: [error]", then the failure itself.
  void WarnAndFail(const CallRef& call, const std::string& error) const;

  VelorAds& ads_;

 private:
  void OnTimeOut(const CallRef& call);

  const AdService service_;
  std::map<std::string, CallRef> running_;  // by zone
};

}  // namespace veloria
