#pragma once

#include "engine/Component.h"

namespace veloria {

// Clouds that drift over a part of the town, and come back at its other side.
class CloudController : public Component {
 public:
  std::vector<Ref<Object>> cloudPrefabs;  // the kinds of clouds, one of which is drawn for each cloud
  float intensity = 0.5f;                 // how many clouds there are, as a part of `maxCloudCount`
  int maxCloudCount = 20;
  Vec2 spawnAreaMin{-10, 0};
  Vec2 spawnAreaMax{10, 5};
  float minScale = 0.5f;
  float maxScale = 1.5f;
  Vec2 direction{1, 0};
  Vec2 speedRange{0.1f, 0.5f};  // units a second

  // Makes the clouds anew after a change of the settings.
  void RefreshClouds();
  int CloudCount() const { return static_cast<int>(clouds_.size()); }

  void Start() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  struct Cloud {
    Ref<Object> transform;
    float speed;
  };
  void AddCloud();

  std::vector<Cloud> clouds_;
};

}  // namespace veloria
