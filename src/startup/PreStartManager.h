#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The first component that runs. If an earlier run has chosen a content pack with a splash picture, this component
// opens the pack, and then loads the start-up scene. It stays, so that this scene can use the picture.
class PreStartManager : public Component {
 public:
  static inline Ref<PreStartManager> Instance;

  std::vector<std::string> assetBundleVersions;  // packs that are shipped with the game; they are never opened here
  Picture splashScreen;

  void Awake() override;
  void Start() override;
  static void Describe(Type& type);

 private:
  Routine LoadSplash(std::string packName);
};

}  // namespace veloria
