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

  // Opens it, unless there is nothing to show. While another gift is read or a friend calls it waits for its turn, and
  // for somebody who plays, waits for others or is on his way there, until he is back in the menu; if need be after the
  // next start. `onSkip` is called once it is closed.
  static void Init(const std::vector<GiftPanelReward>& rewards, const Words& title, std::function<void()> onSkip = {});
  static bool IsOpen();

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  void Show(const std::vector<GiftPanelReward>& rewards, const Words& title);
  Routine IEScrollToTop();
  static Routine IEWaitForSkip(std::function<void()> onSkip);
};

}  // namespace veloria
