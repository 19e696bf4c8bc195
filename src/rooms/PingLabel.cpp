/*
 * Shows the latest ping as a number, a picture and a colour. Awake subscribes to the ping reports,
 * and each report goes through SetPing, which redraws only when the value has changed.
 */
#include "rooms/PingLabel.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "games/maps/OnlineDoor.h"
#include "games/online/core/OnlineScreens.h"

namespace veloria {

VELORIA_COMPONENT(PingLabel)

void PingLabel::Describe(Type& type) { VELORIA_FIELDS(PingLabel, number, bars, unlinked); }

void PingLabel::Awake() {
  OnlineDoor::pinged.Add(*this, [this](int milliseconds) { SetPing(milliseconds); });
}

void PingLabel::SetPing(int milliseconds) {
  // Stores the new value and compares the old one in a single step. The initial -2 lets a first
  // report of 0 or -1 be drawn.
  if (std::exchange(shown_, milliseconds) == milliseconds) return;
  struct Look {
    const char* bars;
    std::uint32_t color;
  };
  // Indexed by the numeric value of PingQuality, so the entries have to keep the order of that
  // enum.
  constexpr Look looks[] = {{"icons/ping-bad", 0xFF6F80},
                            {"icons/ping-good", 0x3FE0A0},
                            {"icons/ping-medium", 0xFFE08A},
                            {"icons/ping-bad", 0xFF6F80}};
  const PingQuality quality = QualityOf(milliseconds);
  const Look& look = looks[static_cast<int>(quality)];
  bars->picture = Picture::Named(look.bars);
  number->text = quality == PingQuality::None ? unlinked : std::to_string(milliseconds);
  number->color = Color::Hex(look.color);
}

}  // namespace veloria
