#pragma once

#include "chat/pins/PinRow.h"

namespace veloria {

class FilmPlayer;

// A film in a notice above the chat, which plays without sound. A tap opens the notice's link or, if it has none, shows
// the film with sound on the whole screen.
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
  Ref<Object> panel_;  // the page that shows the pinned notice's film on the whole screen
};

}  // namespace veloria
