/*
 * Gathers facts about the machine from Linux's system files and the graphics driver, with a second
 * source where the first may be missing.
 */
#include "engine/platform/Machine.h"

#include <GLES3/gl3.h>

#include <cstdlib>

#include "base/Trim.h"
#include "engine/platform/Files.h"

namespace veloria {

namespace {

std::string Line(const char* path) {
  const std::string text = ReadFile(path).value_or("");
  // Cuts at a zero byte too, since texts of the device tree end with one.
  return std::string(Trim(std::string_view(text).substr(0, text.find_first_of(std::string_view("\n\0", 2)))));
}

std::string DriverText(GLenum name) {
  const auto* const text = reinterpret_cast<const char*>(glGetString(name));
  // Without a current graphics context the driver gives null.
  return text ? text : "";
}

int Megahertz() {
  // The file counts in kilohertz: 3600000 becomes 3600. If it is missing, atoi gives 0 and
  // /proc/cpuinfo is asked.
  if (const int kilohertz = std::atoi(Line("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq").c_str())) {
    return kilohertz / 1000;
  }
  const std::string facts = ReadFile("/proc/cpuinfo").value_or("");
  const std::size_t at = facts.find("cpu MHz");
  // Without a colon, atoi starts at the text's end and gives 0.
  return at == facts.npos ? 0 : std::atoi(facts.c_str() + std::min(facts.find(':', at), facts.size() - 1) + 1);
}

}  // namespace

Machine Machine::Present() {
  std::string model = Line("/sys/devices/virtual/dmi/id/product_name");
  if (model.empty()) model = Line("/sys/firmware/devicetree/base/model");
  return {std::move(model), DriverText(GL_RENDERER), DriverText(GL_VENDOR), Megahertz()};
}

}  // namespace veloria
