#pragma once

#include <map>

#include "ads/plugin/VelorAds.h"

namespace veloria {

// The common part of all ad networks: checks whether the network may serve a request, watches the time, and reports
// events.
class AdProvider : public IAdServiceProvider {
 public:
  AdProvider(VelorAds& ads, AdService service) : ads_(ads), service_(std::move(service)) {}

  void Request(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnAdResult onResult, OnAdError onError) final;
  void DestroyBannerAd(const AdRequestResult& result) override {}
  void DestroyNativeAd(const AdRequestResult& result) override {}
  const AdService& GetService() const final { return service_; }

 protected:
  // A request for an advert, kept for as long as the ad network may still report something about it.
  struct Call {
    AdItemCategoryType kind;
    AdRequestInfo info;
    OnAdResult onResult;
    OnAdError onError;
    // The data that all reports about this advert have in common; each report adds its own status.
    AdRequestResult result;
    RoutineHandle timeOut;

    const std::string& Zone() const { return result.Id; }
    bool IsFilm() const { return kind == AdItemCategoryType::RewardVideo || kind == AdItemCategoryType::Interstitial; }
  };
  using CallRef = std::shared_ptr<Call>;

  virtual bool Serves(AdItemCategoryType kind) const { return true; }
  virtual bool IsReady() const { return true; }
  // Asks the ad network for the advert. Until `Release` is called, no other advert can be requested for the same place
  // (zone).
  virtual void Begin(const CallRef& call) = 0;
  // Called when the ad network has taken too long to answer. Removes the advert if it was loaded after all.
  virtual void CleanUp(const CallRef& call) {}

  // Whether the advert's place (zone) is still busy with this request.
  bool IsRunning(const CallRef& call) const;
  // Ends a request for an advert: frees the advert's zone for the next request, and stops the time limit.
  void Release(const CallRef& call);

  void Tell(const CallRef& call, AdStatus status) const;
  void TellImpression(const CallRef& call) const;
  // Reports that an advert couldn't be loaded or shown. `id` names the advert; without it the report names the advert's
  // place (zone).
  void Fail(const CallRef& call, const std::string& error, std::optional<std::string> id = {}) const;

  std::string Name() const { return NameOf(service_.providerType); }
  static const char* OperationOf(AdItemCategoryType kind);
  void Warn(const CallRef& call, const std::string& text) const;
  // Writes into the log that an advert couldn't be loaded or shown, and reports the failure to the game.
  void WarnAndFail(const CallRef& call, const std::string& error) const;

  VelorAds& ads_;

 private:
  void OnTimeOut(const CallRef& call);

  const AdService service_;
  // Unfinished requests for adverts, by the ad network's name for the advert's place (its zone).
  std::map<std::string, CallRef> running_;
};

}  // namespace veloria
