#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The first thing that runs: opens the content pack whose splash picture an earlier run has chosen, if there is one,
// and then the start-up scene. It stays, so that the start-up can take the picture.
class PreStartManager : public Component {
 public:
  static inline Ref<PreStartManager> Instance;

  std::vector<std::string> assetBundleVersions;  // packs that ship with the game and are never opened here
  Picture splashScreen;

  void Awake() override;
  void Start() override;
  static void Describe(Type& type);

 private:
  Routine LoadSplash(std::string packName);
};

}  // namespace veloria
