#pragma once

#include "base/Words.h"
#include "economy/Trades.h"
#include "engine/Component.h"
#include "social/gifts/GiftReward.h"

namespace veloria {

// Turns gift codes into what they bring.
class GiftManager : public Component {
 public:
  using Done = std::function<void(bool)>;
  static inline Ref<GiftManager> instance;

  // Gives coins as a plain gift, at most 999.
  void Gift(const std::string& titleFa, int value, const std::string& resource);
  // The bonus for watching an advert after a game, computed from the fee and the reward of the table.
  static int UltraGiftValue(int tableFee, int tableReward);
  void UltraGift(int tableFee, int tableReward);
  // Claims a code that the player has typed. The code isn't sent again while it is on its way.
  void GetGiftCode(const std::string& code);
  // Tells the player why a claimed code has brought nothing; false when it has brought something.
  static bool SayWhyNothingCame(Trades::State state, const std::string& word);
  // Claims a code that came with a message, a level or a link. `onDone` is told whether it brought something.
  void GetGiftFromPush(const std::string& giftCode, const std::string& playerId, Done onDone = {});
  using Show = std::function<void(const std::vector<GiftPanelReward>& given, const Words& title)>;
  // Gives the player everything that a gift holds, and shows it: without a `show` of its own, as something that they
  // have just asked for.
  void GiveReward(const GiftReward& reward, const std::string& itemId, const std::string& playerId,
                  const Show& show = {});

  void Awake() override { instance = this; }
  void Start() override;
  static void Describe(Type& type) {}

 private:
  std::string tempGiftCode_;  // the code that is on its way
};

}  // namespace veloria
