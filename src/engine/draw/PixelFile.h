#pragma once

#include <string_view>

namespace veloria {

// Whether the bytes begin like a PNG or a JPEG file.
bool IsPixelFile(std::string_view bytes);

// Throws Error for what must not be unpacked: anything but a PNG or JPEG file, a small one that would become a huge
// picture, and a PNG that ends before it says, which the library would read without end.
void CheckPixelFile(std::string_view bytes);

}  // namespace veloria
