#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "player/economy/Trades.h"
#include "social/gifts/GiftReward.h"

namespace veloria {

// Sends gift codes to the server, and gives the player the coins, avatars and other rewards that they bring.
class GiftManager : public Component {
 public:
  using Done = std::function<void(bool)>;
  static inline Ref<GiftManager> instance;

  // Gives the player coins as a gift, at most 999.
  void Gift(const std::string& titleFa, int value, const std::string& resource);
  // How many coins the player gets for watching an advert after a game. It depends on the game's entry fee or prize.
  static int UltraGiftValue(int tableFee, int tableReward);
  void UltraGift(int tableFee, int tableReward);
  // Redeems a gift code that the player has typed. A code that is already being sent isn't sent again.
  void GetGiftCode(const std::string& code);
  // If a gift code has brought the player nothing, tells them why and returns true; otherwise returns false.
  static bool SayWhyNothingCame(Trades::State state, const std::string& word);
  // Sends the server a gift code that the player hasn't typed, but got by a message, a link or a new level. `onDone`
  // gets true if the code has brought something.
  void GetGiftFromPush(const std::string& giftCode, const std::string& playerId, Done onDone = {});
  using Show = std::function<void(const std::vector<GiftPanelReward>& given, const Words& title)>;
  // Gives the player everything that a gift contains. Then the function `show` displays the gift; if it is empty, the
  // usual window for gifts opens.
  void GiveReward(const GiftReward& reward, const std::string& itemId, const std::string& playerId,
                  const Show& show = {});

  void Start() override;

 private:
  std::string tempGiftCode_;  // the gift code that is being sent to the server
};

}  // namespace veloria
