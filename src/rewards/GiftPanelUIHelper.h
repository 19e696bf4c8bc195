#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class ScrollRect;
class Translation;

// The one popup that shows what a player was given. It grants nothing: whoever calls it has done so.
//
//   GiftPanelUIHelper::Init({{GiftRewardType::coin, "500"}}, congratulations);
class GiftPanelUIHelper : public Component {
 public:
  static inline Ref<GiftPanelUIHelper> instance;

  Ref<Translation> header;
  Ref<Object> panel;
  Ref<Object> tiles;
  Ref<ScrollRect> giftPanelScroller;

  // What he has just asked or paid for is shown at once, or behind what he is reading or about to win. What comes late,
  // or finds him at a table, waits for its turn in the menu; if need be after the next start. `onSkip` is called once
  // it is closed.
  static void Init(const std::vector<GiftPanelReward>& rewards, const Words& title, std::function<void()> onSkip = {});
  // What comes by itself always waits for its turn.
  static void InitInTurn(const std::vector<GiftPanelReward>& rewards, const Words& title,
                         std::function<void()> onSkip = {});
  // What a level brings belongs to what the game has brought, and is shown with it while he stays in the menu.
  static void InitWithGain(const std::vector<GiftPanelReward>& rewards, const Words& title);
  // For whoever has waited for his turn himself.
  static void Open(const std::vector<GiftPanelReward>& rewards, const Words& title);
  static bool IsOpen();

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  void Show(const std::vector<GiftPanelReward>& rewards, const Words& title);
  Routine IEScrollToTop();
  static void WaitForSkip(std::function<void()> onSkip);
};

}  // namespace veloria
