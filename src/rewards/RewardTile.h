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
  Ref<Text> vip;  // the text that tells how much of the reward is a bonus for VIP players; may be missing
  Ref<Image> thing;
  Ref<Image> first;
  Ref<Image> second;
  // The object that shows a few stickers of a sticker pack; if it is missing, a single sticker is shown.
  Ref<StickerPreview> stickers;

  bool hasSign = true;  // whether the tile shows the amount of a reward with a sign, as in "+500"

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
