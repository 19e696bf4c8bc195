#pragma once

#include "engine/Component.h"

namespace veloria {

// Clouds that drift over a part of the city. A cloud that leaves it at one side comes back at the other.
class CloudController : public Component {
 public:
  // The objects from which clouds are copied; one is chosen at random for each cloud.
  std::vector<Ref<Object>> cloudPrefabs;
  float intensity = 0.5f;  // the number of clouds over the city, as a fraction of `maxCloudCount`
  int maxCloudCount = 20;
  Vec2 spawnAreaMin{-10, 0};
  Vec2 spawnAreaMax{10, 5};
  float minScale = 0.5f;
  float maxScale = 1.5f;
  Vec2 direction{1, 0};
  Vec2 speedRange{0.1f, 0.5f};  // the lowest and the highest speed of a cloud, in units of the city per second

  // Replaces all clouds by new ones, for example after the number of clouds was changed.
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
