#pragma once

#include <optional>
#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/Component.h"

namespace veloria {

// The exchange: coins become tickets once a day for a few watched films, and tickets become experience.
class CoinToTicketConvertManager : public Component {
 public:
  struct CoinToTicketDataInfo {
    std::vector<AdProviderType> adProviderTypes;  // who may show the films
    int coin = 0;
    int targetTicket = 0;
    int adCount = 0;
    bool isEnable = false;

    // The films watched so far count for an offer as long as these stay.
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

  // Films watched for the next exchange.
  static int CoinToTicketAdWatchCount();
  // Coins were exchanged in the last 24 hours.
  static bool IsLocked();

  void Init();
  // The shop shows the exchange only then.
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
