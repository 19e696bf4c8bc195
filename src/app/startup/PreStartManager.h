#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The first component that runs when the game starts. If a downloaded content pack brings a picture for the start-up
// screen, loads it, and then opens the start-up screen.
class PreStartManager : public Component {
 public:
  static inline Ref<PreStartManager> instance;

  // The names of the content packs that are shipped with the game; their pictures needn't be loaded here.
  std::vector<std::string> assetBundleVersions;
  Picture splashScreen;

  void Awake() override;
  void Start() override;
  static void Describe(Type& type);

 private:
  Routine LoadSplash(std::string packName);
};

}  // namespace veloria
