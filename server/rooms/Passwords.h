#pragma once

#include <map>
#include <string>

namespace veloria::server {

using Properties = std::map<std::string, std::string>;

// The password that a room's creator packed into its records; empty for an open room.
std::string PasswordIn(const Properties& properties);

// The properties as those outside may see them: that there is a password, but not which.
Properties WithoutPassword(Properties properties);

}  // namespace veloria::server
