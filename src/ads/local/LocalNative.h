#pragma once

#include "ads/local/LocalAdHost.h"
#include "engine/ui/Language.h"

namespace veloria {

// A simulated native advert: its texts and pictures, which the game shows in its own design.
class LocalNative : public AdiverySdk::Native {
 public:
  LocalNative(LocalAdHost& host, AdProviderType network, std::string zone)
      : campaign_(host.NextCampaign()), host_(host), network_(network), zone_(std::move(zone)) {}

  void Load() override;
  // Removes the advert's listeners, so that it reports nothing more, not even events that are already on their way.
  void Destroy() override { onShown = onClicked = nullptr, onError = nullptr; }

  std::string Headline() const override { return Present(campaign_.title); }
  std::string Advertiser() const override { return Present(campaign_.advertiser); }
  std::string Description() const override { return Present(campaign_.description); }
  std::string CallToAction() const override { return Present(campaign_.button); }
  Picture Icon() const override { return Picture::Named(campaign_.icon); }
  Picture MainImage() const override { return Picture::Named(campaign_.picture); }
  void RecordClick() override;

 private:
  const AdCampaign& campaign_;
  Ref<LocalAdHost> host_;
  const AdProviderType network_;
  const std::string zone_;
};

}  // namespace veloria
