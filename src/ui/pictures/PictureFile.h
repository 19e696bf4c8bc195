#pragma once

#include <string>

#include "engine/draw/Picture.h"

namespace veloria {

// The largest picture file that is accepted from a web address, in bytes.
inline constexpr std::size_t largestPictureFile = 8u << 20;

// Decodes a PNG or JPEG file that was downloaded. A picture that is larger than any screen is made smaller. Throws
// Error for any other file. Any thread may call this.
Picture DecodeDownloaded(std::string bytes, const std::string& name);

}  // namespace veloria
