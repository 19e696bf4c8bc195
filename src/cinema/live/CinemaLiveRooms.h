#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class LiveRoomRows;
class Translation;

// Lists the running games on one map that the player can watch. The player's own table isn't listed.
class CinemaLiveRooms : public Component {
 public:
  Ref<Translation> title;
  Ref<Translation> count;
  Ref<Image> picture;
  Ref<Object> spinner;
  Ref<Object> loadError;
  Ref<LiveRoomRows> rooms;

  void Show(const std::string& gameMode);
  void RefreshLiveRooms();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Fill(const std::string& reply);
  void End(const Ref<Object>& message);

  std::string gameMode_;
};

}  // namespace veloria
