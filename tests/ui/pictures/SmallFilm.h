#pragma once

#include <unistd.h>

#include <cmath>
#include <filesystem>

#include "engine/platform/Files.h"
#include "engine/sound/SoundClip.h"
#include "tests/net/http/ScriptedServer.h"
#include "ui/pictures/FilmReader.h"
#include "ui/pictures/FilmWriter.h"

// Makes a small film for tests, and sends it as a web server would do.
namespace veloria::smallfilm {

inline constexpr int width = 64, height = 48, rate = 10;

// Makes a film of so many seconds with a tone. In each second its right half is first bright and then dark; its left
// half is always dark.
inline FilmBytes Make(const std::string& ending, int turns = 0, int seconds = 1) {
  const std::string path = std::filesystem::temp_directory_path() / ("small-film-" + std::to_string(getpid()) + ending);
  const auto writer = FilmWriter::Create(path, {width, height, rate, turns});
  for (int i = 0; i < rate * seconds; ++i) {
    std::vector<std::uint8_t> colors(std::size_t{4} * width * height, 0);
    for (std::size_t at = 0; at < colors.size(); ++at) {
      if (i % rate < rate / 2 && at / 4 % width >= width / 2) colors[at] = 255;
    }
    writer->AddPicture(colors);
    std::vector<float> tone(std::size_t{2} * SoundClip::rate / rate);
    for (std::size_t at = 0; at < tone.size(); ++at) tone[at] = 0.5f * std::sin(static_cast<float>(at / 2) * 0.06f);
    writer->AddSound(tone);
  }
  writer->Finish();
  const std::string bytes = ReadFile(path).value();
  std::filesystem::remove(path);
  return std::make_shared<const std::string>(bytes);
}

// Sends the requested part of a film, from any byte to its end, but at most `most` bytes at once.
inline void Answer(const ScriptedServer::Received& request, ScriptedServer::Line& line, const std::string& film,
                   std::size_t most = std::string::npos) {
  const std::size_t begin = std::strtoul(request.Header("Range").substr(6).c_str(), nullptr, 10);
  const std::string size = std::to_string(film.size());
  line.Send("HTTP/1.1 206 Partial\r\nConnection: close\r\nAccept-Ranges: bytes\r\nContent-Length: " +
            std::to_string(film.size() - begin) + "\r\nContent-Range: bytes " + std::to_string(begin) + "-" +
            std::to_string(film.size() - 1) + "/" + size + "\r\n\r\n" + film.substr(begin, most));
}

}  // namespace veloria::smallfilm
