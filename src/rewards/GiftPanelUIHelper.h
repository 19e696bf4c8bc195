#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class ScrollRect;
class Translation;

// The window that shows what the player was given. It doesn't give anything itself; the caller has done so before.
//
//   GiftPanelUIHelper::Init({{GiftRewardType::coin, "500"}}, congratulations);
class GiftPanelUIHelper : public Component {
 public:
  static inline Ref<GiftPanelUIHelper> instance;

  Ref<Translation> header;
  Ref<Object> panel;
  Ref<Object> tiles;
  Ref<ScrollRect> giftPanelScroller;

  // Shows gifts that the player has just asked or paid for. The window opens at once, or after a window that the player
  // is reading. If the gifts come late, or if the player sits at a table, the window waits for its turn in the menu, if
  // necessary until after the next start. `onSkip` is called when the window was closed.
  static void Init(const std::vector<GiftPanelReward>& rewards, const Words& title, std::function<void()> onSkip = {});
  // Shows gifts for which the player hasn't asked. Their window always waits until the player is in the menu and no
  // other window is open.
  static void InitInTurn(const std::vector<GiftPanelReward>& rewards, const Words& title,
                         std::function<void()> onSkip = {});
  // Shows the gifts that come with a new level. If the player stays in the menu, they see them together with the other
  // rewards of the game that they have just played.
  static void InitWithGain(const std::vector<GiftPanelReward>& rewards, const Words& title);
  // Opens the window with the gifts at once. Only for callers that have already waited until no other window is in the
  // way.
  static void Open(const std::vector<GiftPanelReward>& rewards, const Words& title);
  static bool IsOpen();

  static void Describe(Type& type);

 private:
  void Show(const std::vector<GiftPanelReward>& rewards, const Words& title);
  Routine IEScrollToTop();
  static void WaitForSkip(std::function<void()> onSkip);
};

}  // namespace veloria
