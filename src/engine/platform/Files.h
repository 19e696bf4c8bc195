#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace veloria {

enum class FileAccess { Normal, OwnerOnly };

// Reads a whole file. The result is empty if the file can't be read.
std::optional<std::string> ReadFile(const std::string& path);

// Reads a file that a browser leaves with its host until somebody wants it, such as a piece of music. `onRead` gets
// nothing if the file can't be read.
void ReadLater(const std::string& path, std::function<void(std::string bytes)> onRead);

// Writes a new file and then replaces the old one with it. So readers always find the old or the new text, never half
// of one, even if the process is killed. Throws Error if the file can't be written.
void WriteFile(const std::string& path, std::string_view bytes, FileAccess access = FileAccess::Normal);

// Whether all files that were written will still be there at the next start. A phone's browser takes them a moment
// later, and only if it has room for them.
bool AreFilesKept();

// Whether a file name has no folder in it. Only such names may come from the network and become part of a path.
bool IsPlainFileName(std::string_view name);

}  // namespace veloria
