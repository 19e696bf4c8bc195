#pragma once

#include "city/world/CityTileController.h"

namespace veloria {

class Button;
class CitySouvenirsController;
class Image;
class Text;
class Translation;

// The buttons for the souvenir that the owner has selected in the city, such as the one for its size. After a tap on
// one of them the souvenir is no longer selected.
class CityOptionsPanelHelper : public Component {
 public:
  Ref<Button> btnScale;
  Ref<Text> currentScaleText;
  Ref<CitySouvenirsController> shelf;  // the souvenirs that the player can place in the city

  void SetupPanel(const CityTileController& tile);
  void Delete();
  void Flip() { Act(&CityTileController::FlipX); }
  void Scale() { Act(&CityTileController::ChangeScale); }
  static void Describe(Type& type);

 private:
  static void Act(void (CityTileController::*act)(bool));
};

// The card that tells visitors about a souvenir: how rare it is, and how many copies there are.
class CitySouvenirCard : public Component {
 public:
  Ref<Image> souvenirInfoSouvenirImage;
  Ref<Translation> souvenirInfoNameText;
  Ref<Translation> souvenirInfoTypeText;
  Ref<Translation> souvenirInfoEditionText;
  // The signs for the souvenir's rarity: the rarer it is, the more signs are shown.
  std::vector<Ref<Object>> souvenirInfoTypeObjs;

  void SetupSouvenirInfoPanel(int souvenirId);
  static void Describe(Type& type);
};

}  // namespace veloria
