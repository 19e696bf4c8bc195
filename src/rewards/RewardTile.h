#pragma once

#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Image;
class StickerPreview;
class Text;

// A tile that shows a reward: an amount below the picture of its currency, or a single thing.
class RewardTile : public Component {
 public:
  Ref<Image> icon;
  Ref<Text> label;
  Ref<Text> vip;  // the part of the amount that was added by VIP; a tile may lack this text
  Ref<Image> thing;
  Ref<Image> first;
  Ref<Image> second;
  Ref<StickerPreview> stickers;  // shows a few stickers of a pack; without it, a pack is shown by a single sticker

  bool hasSign = true;  // whether amounts are written with a sign, as in "+500"

  void Show(const GiftPanelReward& reward);
  void Awake() override;
  static void Describe(Type& type);

 private:
  GiftPanelReward shown_;
};

// Fills a row or a grid with tiles for all rewards that can be shown. Several rewards of one kind share a tile, which
// shows the last one.
void ShowRewards(Object& parent, const std::vector<GiftPanelReward>& rewards, const std::string& tileTemplate);

}  // namespace veloria
