#pragma once

#include <optional>
#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/Component.h"

namespace veloria {

// Exchanges coins for tickets, once a day and for a few watched video adverts, and tickets for experience.
class CoinToTicketConvertManager : public Component {
 public:
  struct CoinToTicketDataInfo {
    std::vector<AdProviderType> adProviderTypes;  // the ad networks that may show the video adverts
    int coin = 0;
    int targetTicket = 0;
    int adCount = 0;
    bool isEnable = false;

    // Whether two offers are the same exchange. If so, the video adverts that a player has watched for one of them
    // count for the other.
    bool operator==(const CoinToTicketDataInfo& other) const {
      return coin == other.coin && targetTicket == other.targetTicket && adCount == other.adCount;
    }
  };
  struct TicketToXpDataInfo {
    int ticket = 0;
    int exp = 0;
    bool isEnable = false;
  };

  static inline Ref<CoinToTicketConvertManager> Instance;
  std::optional<CoinToTicketDataInfo> coinToTicketPackageInfo;
  std::optional<TicketToXpDataInfo> ticketToXpPackageInfo;

  // The number of video adverts that the player has watched for the next exchange.
  static int CoinToTicketAdWatchCount();
  // Whether the player has exchanged coins in the last 24 hours.
  static bool IsLocked();

  void Init();
  // Whether the shop shows the exchange.
  bool IsOffered() const { return coinToTicketPackageInfo && ticketToXpPackageInfo; }
  void WatchAdsRequest();
  void ConvertTicketToExp();
  void OpenAndInit();

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  void ReadConfiguration();
  void CountFilm();
  void Convert();
};

}  // namespace veloria
