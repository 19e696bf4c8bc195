#pragma once

#include "engine/Component.h"

namespace veloria {

class ClanArms;
class Image;
class InputField;
class Text;
class Translation;

// One flag that can be chosen for a new clan.
class ClanFlag : public Component {
 public:
  Ref<Image> image;
  Ref<Object> chosen;

  void Init(int flag);
  void Select();
  static void Describe(Type& type);

  int index = 0;
};

// The form for founding a clan.
class ClanCreation : public Component {
 public:
  static inline Ref<ClanCreation> instance;

  Ref<InputField> nameInput;
  Ref<Object> flagsGrid;
  Ref<ClanArms> preview;
  Ref<Text> price;
  Ref<Translation> duelLevel;  // tells from which level a clan may play duels against others

  int flagSelected = 0;

  void SelectFlag(int flag);
  void CreateClan();
  // Closes and empties the form for a new clan. Called when the clan was founded, or when the request will be repeated
  // until it is.
  void Finish();

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
