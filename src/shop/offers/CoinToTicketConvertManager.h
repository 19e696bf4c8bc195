#pragma once

#include <optional>
#include <vector>

#include "ads/sdk/AdProviderType.h"
#include "engine/Component.h"

namespace veloria {

// Lets players exchange coins for tickets, and tickets for experience points. For the tickets they must also watch some
// video adverts, and they can get them once a day.
class CoinToTicketConvertManager : public Component {
 public:
  struct CoinToTicketDataInfo {
    // The advertising networks whose videos players can watch to exchange coins for tickets.
    std::vector<AdProviderType> adProviderTypes;
    int coin = 0;
    int targetTicket = 0;
    int adCount = 0;
    bool isEnable = false;

    // Two offers are equal if the player pays and gets the same. When the configuration is loaded again and the offer
    // is equal, the video adverts that the player has already watched still count.
    bool operator==(const CoinToTicketDataInfo& other) const {
      return coin == other.coin && targetTicket == other.targetTicket && adCount == other.adCount;
    }
  };
  struct TicketToXpDataInfo {
    int ticket = 0;
    int exp = 0;
    bool isEnable = false;
  };

  static inline Ref<CoinToTicketConvertManager> instance;
  std::optional<CoinToTicketDataInfo> coinToTicketPackageInfo;
  std::optional<TicketToXpDataInfo> ticketToXpPackageInfo;

  // How many video adverts the player has already watched for the next exchange of coins for tickets.
  static int CoinToTicketAdWatchCount();
  // Whether the player must wait, because they have exchanged coins for tickets in the last 24 hours.
  static bool IsLocked();

  void Init();
  // Whether the shop shows the row for exchanging coins and tickets.
  bool IsOffered() const { return coinToTicketPackageInfo && ticketToXpPackageInfo; }
  void WatchAdsRequest();
  void ConvertTicketToExp();
  void OpenAndInit();

  static void Describe(Type& type);

 private:
  void ReadConfiguration();
  void CountFilm();
  void Convert();
};

}  // namespace veloria
