#pragma once

#include <vector>

#include "engine/Component.h"
#include "rewards/RewardLook.h"

namespace veloria {

class Box;
class Image;
class StickerPreview;
class Text;

// Shows one thing that the special offer contains, such as an avatar or a number of coins. If the player gets only one
// of two things, they choose it by a tap.
class OfferThing : public Component {
 public:
  Ref<Image> picture;
  // Some stickers, if the offer contains a sticker pack; shown instead of the picture.
  Ref<StickerPreview> stickers;
  Ref<Text> label;                    // how much of this thing the offer contains, such as a number of coins
  Ref<Object> owned;                  // marks a thing in the offer that the player already owns
  Ref<Object> choice;                 // marks a thing in the offer that the player can choose
  std::vector<Ref<Object>> selected;  // the marks on the thing that the player has chosen from the offer
  // The frame around the picture of the offered thing: a circle for avatars, otherwise a rectangle.
  Ref<Box> frame;

  void Init(const GiftPanelReward& reward);
  void SetChoice(int index, bool isSelected);
  void Select();

  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  int index_ = -1;
};

}  // namespace veloria
