#pragma once

#include "chat/pins/PinRow.h"

namespace veloria {

class FilmPlayer;

// A film that runs silently above the chat. A tap leads to its link, or shows the film on the whole screen with its
// sound.
class VideoPin : public PinRow {
 public:
  bool SetData(const PinData& pin) override;
  void Act() override;
  void Close() override;

  static void Describe(Type& type);

 private:
  std::string link_;
  Ref<FilmPlayer> player_;
  std::shared_ptr<const void> download_;
  Ref<Object> panel_;  // the film on the whole screen
};

}  // namespace veloria
