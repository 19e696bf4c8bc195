/*
 * Fills one cup of a list from its data and keeps the description, so that a later tap can show it
 * without another search in the catalogue.
 */
#include "rewards/HonorCupHelper.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(HonorCupHelper)

void HonorCupHelper::Describe(Type& type) {
  VELORIA_FIELDS(HonorCupHelper, cupImage);
  VELORIA_OPERATIONS(HonorCupHelper, OnClickThisHonorCup);
}

void HonorCupHelper::Init(const AssetBundlePack::Cup& honorCup) {
  id = honorCup.id;
  cupImage->picture = honorCup.sprite ? honorCup.sprite : Picture::Named("missing/cup");
  description_ = honorCup.description;
}

void HonorCupHelper::OnClickThisHonorCup() {
  // A tap does nothing unless the description exists in both languages.
  if (description_.en.empty() || description_.fa.empty()) return;
  Tell(description_);
}

}  // namespace veloria
