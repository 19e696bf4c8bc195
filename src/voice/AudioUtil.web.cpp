/*
 * On web pages, asking for MP3 data always throws an Error.
 */
#include "voice/AudioUtil.h"

#include "base/Error.h"

namespace veloria {

std::string AudioUtil::ToMp3Data(std::span<const float>, int, int, int) { throw Error("a page has no MP3 encoder"); }

}  // namespace veloria
