#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// What is left of a season or a stone: "12d:06h:41m:09", "2d:03h:04m:05", "9h:59m:59", "45m:07".
std::string ClanTimeText(std::int64_t seconds);

}  // namespace veloria
