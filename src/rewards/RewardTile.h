#pragma once

#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Image;
class StickerPreview;
class Text;

// One reward on a tile: an amount below its sign, or a thing alone.
class RewardTile : public Component {
 public:
  Ref<Image> icon;
  Ref<Text> label;
  Ref<Text> vip;  // what VIP has added; may be missing
  Ref<Image> thing;
  Ref<Image> first;
  Ref<Image> second;
  Ref<StickerPreview> stickers;  // a few of a pack; without it they are shown by one

  bool hasSign = true;  // "+500", not "500"

  void Show(const GiftPanelReward& reward);
  void Awake() override;
  static void Describe(Type& type);

 private:
  GiftPanelReward shown_;
};

// Fills a row or grid with a tile for each reward that can be shown. Several of one kind share one: the last counts.
void ShowRewards(Object& parent, const std::vector<GiftPanelReward>& rewards, const std::string& tileTemplate);

}  // namespace veloria
