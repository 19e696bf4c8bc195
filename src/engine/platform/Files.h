#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace veloria {

enum class FileAccess { Normal, OwnerOnly };

// The whole file, or nothing when it can't be read.
std::optional<std::string> ReadFile(const std::string& path);

// Writes beside the file first and then takes its place, so that readers and killed processes find the old or the new
// text, never half of one. Throws Error when it can't.
void WriteFile(const std::string& path, std::string_view bytes, FileAccess access = FileAccess::Normal);

// True for a plain name without any folder in it, the only kind that may come from outside and become a path.
bool IsPlainFileName(std::string_view name);

}  // namespace veloria
