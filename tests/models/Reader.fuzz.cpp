// Arbitrary texts as records and as packed values: nothing but Error may come of them, and what was read must survive
// being written and read again.
#include <cstdlib>

#include "base/Error.h"
#include "models/backend/Replies.h"
#include "models/json/Packing.h"
#include "models/offline/FriendPrivateMessages.h"
#include "models/offline/OfflineRoom.h"
#include "models/room/Ludo.h"
#include "models/room/RoomMetaData.h"
#include "models/room/RoomRoundData.h"
#include "models/room/Spectators.h"
#include "models/room/ZoruZada.h"

namespace {

using namespace veloria;
using namespace veloria::models;

// The first reading may drop unknown members and fill in defaults, so the input itself is no
// measure. What was written from the record is compared with what a second round writes. A text
// that gives no record ends the check early.
template <typename T>
void Read(std::string_view text) {
  const std::optional<T> model = FromJson<T>(text);
  if (!model) return;
  const std::string written = ToString(*model);
  if (ToString(*FromJson<T>(written)) != written) std::abort();
}

// Takes the bytes as they come, valid text or not, and they must return unchanged.
void Pack(std::string_view text) {
  if (Decompress(Compress(text)) != text) std::abort();
}

// The result doesn't matter, only that nothing but Error comes out.
void Unpack(std::string_view text) { Decompress(text); }

// The position in this list is part of the input format: a new entry, even at the end, changes
// which target a saved input reaches.
constexpr void (*targets[])(std::string_view) = {Pack,
                                                 Unpack,
                                                 Read<RoomMetaData>,
                                                 Read<RoomRoundData>,
                                                 Read<RoomPlayerDonationData>,
                                                 Read<ludo::RoomDynamicData>,
                                                 Read<zoruzada::RoomDynamicData>,
                                                 Read<OfflineRoomRoundData>,
                                                 Read<CounterResponse>,
                                                 Read<FriendPrivateMessages>};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  // Without a first byte there is nothing to choose a target by.
  if (size == 0) return 0;
  // Only Error counts as a proper refusal. Another exception leaves the function and ends the run,
  // as abort does.
  try {
    // The first byte chooses and the rest is the text. With ten targets, 12 leads to entry 2,
    // which reads RoomMetaData.
    targets[data[0] % std::size(targets)]({reinterpret_cast<const char*>(data) + 1, size - 1});
  } catch (const Error&) {
  }
  return 0;
}
