#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Box;
class Image;
class StickerPreview;
class Text;

// One thing of an offer, or one amount. If the offer lets the player choose one of two things, both have a mark and can
// be tapped.
class OfferThing : public Component {
 public:
  Ref<Image> picture;
  Ref<StickerPreview> stickers;       // a few stickers of a pack, shown instead of the picture
  Ref<Text> label;                    // the amount
  Ref<Object> owned;                  // marks a thing that the player already has
  Ref<Object> choice;                 // marks a thing that can be chosen
  std::vector<Ref<Object>> selected;  // mark the thing that was chosen
  Ref<Box> frame;                     // lies close around the picture, whatever its shape

  void Init(const GiftPanelReward& reward);
  void SetChoice(int index, bool isSelected);
  void Select();

  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  int index_ = -1;
};

}  // namespace veloria
