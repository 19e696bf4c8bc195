// Reads randomly damaged data. Reading may only fail by throwing Error, and everything that can be read must stay the
// same when it is written and read again.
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

// Damages a valid text by replacing a part of it with random bytes. The first three bytes decide where the damage is
// and how long it is. A text of random bytes only would be refused at its very beginning, and so test little.
std::string Damage(std::string text, std::string_view bytes) {
  if (bytes.size() < 3) return text;
  const auto byte = [&](int i) { return static_cast<unsigned char>(bytes[i]); };
  return text.replace((byte(0) << 8 | byte(1)) % (text.size() + 1), byte(2), bytes.substr(3));
}

template <typename T>
void Read(std::string_view bytes) {
  const std::optional<T> model = FromJson<T>(Damage(ToString(T()), bytes));
  if (!model) return;
  const std::string written = ToString(*model);
  if (ToString(*FromJson<T>(written)) != written) std::abort();
}

void Pack(std::string_view text) {
  if (Decompress(Compress(text)) != text) std::abort();
}

void Unpack(std::string_view bytes) { Decompress(Damage(Compress("{\"0\":1}"), bytes)); }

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
  if (size == 0) return 0;
  try {
    targets[data[0] % std::size(targets)]({reinterpret_cast<const char*>(data) + 1, size - 1});
  } catch (const Error&) {
  }
  return 0;
}
