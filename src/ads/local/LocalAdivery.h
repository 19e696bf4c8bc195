#pragma once

#include <functional>
#include <map>
#include <set>

#include "ads/sdk/AdiverySdk.h"

namespace veloria {

class LocalAdHost;

// Simulates the Adivery ad network.
class LocalAdivery : public AdiverySdk {
 public:
  explicit LocalAdivery(LocalAdHost& host) : host_(host) {}
  ~LocalAdivery() override;

  void SetLogging(bool isOn) override {}
  void Configure(const std::string& appKey) override {}
  void AddListener(std::shared_ptr<Listener> listener) override { listeners_.push_back(std::move(listener)); }
  void RemoveListener(const std::shared_ptr<Listener>& listener) override { std::erase(listeners_, listener); }
  bool IsLoaded(const std::string& placement) override { return loaded_.contains(placement); }
  void Show(const std::string& placement) override;
  void PrepareRewardedAd(const std::string& placement) override { Prepare(placement, true); }
  void PrepareInterstitialAd(const std::string& placement) override { Prepare(placement, false); }
  std::shared_ptr<Banner> CreateBanner(const std::string& placement, bool isAtTop) override;
  std::shared_ptr<Native> CreateNative(const std::string& placement) override;

 private:
  void Prepare(const std::string& placement, bool isRewarded);
  template <typename... Args>
  void TellAll(std::function<void(Args...)> Listener::* member, std::type_identity_t<Args>... args);

  LocalAdHost& host_;
  std::vector<std::shared_ptr<Listener>> listeners_;
  std::set<std::string> loaded_;
  // Whether the video adverts for a place in the game give a reward, by the id of the place.
  std::map<std::string, bool> isRewarded_;
  std::vector<std::weak_ptr<Ad>> ads_;  // banner and native adverts that still exist
};

}  // namespace veloria
