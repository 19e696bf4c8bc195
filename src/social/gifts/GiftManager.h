#pragma once

#include "base/Words.h"
#include "economy/Trades.h"
#include "engine/Component.h"
#include "social/gifts/GiftReward.h"

namespace veloria {

// Sends gift codes to the server, and gives the player the rewards for them.
class GiftManager : public Component {
 public:
  using Done = std::function<void(bool)>;
  static inline Ref<GiftManager> instance;

  // Gives the player coins as a gift, at most 999.
  void Gift(const std::string& titleFa, int value, const std::string& resource);
  // The bonus for watching an advert after a game, computed from the game's entry fee and its prize.
  static int UltraGiftValue(int tableFee, int tableReward);
  void UltraGift(int tableFee, int tableReward);
  // Redeems a gift code that the player has typed. A code that is already being sent isn't sent again.
  void GetGiftCode(const std::string& code);
  // Tells the player why a gift code has brought nothing; returns false when it has brought something.
  static bool SayWhyNothingCame(Trades::State state, const std::string& word);
  // Redeems a gift code that came with a message, a level or a link. `onDone` is called with whether the code brought
  // something.
  void GetGiftFromPush(const std::string& giftCode, const std::string& playerId, Done onDone = {});
  using Show = std::function<void(const std::vector<GiftPanelReward>& given, const Words& title)>;
  // Gives the player all rewards of a gift, and shows them with `show`, or, without it, in the usual window.
  void GiveReward(const GiftReward& reward, const std::string& itemId, const std::string& playerId,
                  const Show& show = {});

  void Awake() override { instance = this; }
  void Start() override;
  static void Describe(Type& type) {}

 private:
  std::string tempGiftCode_;  // the gift code that is being sent to the server
};

}  // namespace veloria
