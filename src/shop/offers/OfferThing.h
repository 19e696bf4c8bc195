#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Box;
class Image;
class StickerPreview;
class Text;

// One part of a special offer: a cosmetic, or an amount of something. If the player can choose one of two cosmetics,
// both show a mark and can be tapped.
class OfferThing : public Component {
 public:
  Ref<Image> picture;
  Ref<StickerPreview> stickers;       // some stickers of a sticker pack, shown instead of the picture
  Ref<Text> label;                    // the amount, such as a number of coins
  Ref<Object> owned;                  // shown if the player already owns this cosmetic
  Ref<Object> choice;                 // shown if the player can choose this cosmetic
  std::vector<Ref<Object>> selected;  // shown once the player has chosen this cosmetic
  Ref<Box> frame;                     // the frame around the picture, which takes the picture's shape

  void Init(const GiftPanelReward& reward);
  void SetChoice(int index, bool isSelected);
  void Select();

  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  int index_ = -1;
};

}  // namespace veloria
