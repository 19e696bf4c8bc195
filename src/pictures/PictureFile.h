#pragma once

#include <string>

#include "engine/draw/Picture.h"

namespace veloria {

// The largest file that is taken from an address.
inline constexpr std::size_t largestPictureFile = 8u << 20;

// The picture in a PNG or JPEG file that came from outside, made smaller when it is larger than any screen shows.
// Throws Error for everything else. Any thread may call.
Picture DecodeDownloaded(std::string bytes, const std::string& name);

}  // namespace veloria
