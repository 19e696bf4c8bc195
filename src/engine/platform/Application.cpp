/*
 * Holds the state of the running process and passes the game's wishes on to the system. Start
 * fills the one Run object, and the other functions read or change it, so Start has to come first.
 * Where the system offers nothing, as with the clipboard without a window, the state kept here
 * stands in.
 */
#include "engine/platform/Application.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <cstdlib>
#include <ctime>
#include <sstream>

#include "base/Clock.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/ProgramFolder.h"
#include "base/Random.h"
#include "base/Version.h"
#include "base/WebAddress.h"
#include "engine/platform/Files.h"
#include "engine/platform/Network.h"
#include "engine/platform/Phone.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"

namespace veloria {

namespace {

struct Run {
  Application::Options options;
  std::string deviceId;
  bool isReachable = true;
  std::string clipboard;  // the text that the game has copied; used if there is no window, and thus no system clipboard
};

// Created at the first call, so it can be used at any time during the program's start.
Run& Running() {
  static Run run;
  return run;
}

std::string UsersDataFolder() {
  // A variable that is set but empty counts as missing. Without HOME too, the folder lies below
  // the current one: ./.local/share/veloria.
  if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder) return std::string(folder) + "/veloria";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/veloria";
}

// Whether the server with this address may be reachable. Many callers ask this in each frame, so the answer is renewed
// only once a second.
bool HasWay(const std::string& address) {
  static Clock::time_point next;
  static bool hasWay = false;
  if (Clock::now() >= next) {
    next = Clock::now() + std::chrono::seconds(1);
    hasWay = HasNetworkTo(HostOf(address));
  }
  return hasWay;
}

}  // namespace

std::function<void(const std::string&)> Application::addressOpener;

void Application::Start(Options options) {
  Run& run = Running();
  run.options = std::move(options);
  SetServicesAddress(run.options.servicesAddress);
  // The folders are settled first, since the preferences, the reminders and the device's id are
  // all opened inside the data folder.
  if (run.options.dataFolder.empty()) run.options.dataFolder = UsersDataFolder();
  if (run.options.assetsFolder.empty()) run.options.assetsFolder = RootFolder() / "assets";
  Preferences::Open(run.options.dataFolder);
  Reminders::Open(run.options.dataFolder, std::time(nullptr));
  const std::string path = run.options.dataFolder + "/device-id";
  // A missing file and an empty one both lead to a new id. If that can't be written, WriteFile
  // throws and the start fails, so no id is used that would be gone next time.
  run.deviceId = ReadFile(path).value_or("");
  if (run.deviceId.empty()) {
    // The letter tells to whom the device has ever sent its id; older ids begin with "d" or "e".
    run.deviceId = "f" + NewRandomId();
    WriteFile(path, run.deviceId, FileAccess::OwnerOnly);
  }
}

// This sets the same flag as SetReachable and thus replaces what was set there before.
void Application::SetServicesAddress(const std::string& address) {
  Running().options.servicesAddress = address;
  // Without the address of a server the game counts as offline.
  Running().isReachable = !address.empty();
}

bool Application::IsDebug() { return Running().options.isDebug; }
const std::string& Application::DataFolder() { return Running().options.dataFolder; }
const std::string& Application::AssetsFolder() { return Running().options.assetsFolder; }
const std::string& Application::ServicesAddress() { return Running().options.servicesAddress; }
const std::string& Application::LaunchLink() { return Running().options.launchLink; }
const std::string& Application::DeviceId() { return Running().deviceId; }

std::string Application::DeviceDescription() {
  utsname system{};
  uname(&system);
  return std::string(system.sysname) + " " + system.release + " " + system.machine;
}

bool Application::OpenAddress(const std::string& address) {
  const bool isKnown = IsWebAddress(address) || address.starts_with("mailto:");
  // The length 6 is given because the last sign is a zero byte, at which a plain literal would
  // end. An address such as "mailto:a b" is refused for its space.
  if (!isKnown || address.find_first_of(std::string_view(" \n\r\t\"\0", 6)) != std::string::npos) {
    log::Warning("This address is not opened, since it is neither of the web nor of a mailbox");
    return false;
  }
  // The replacement is asked only after the checks, so tests see the same refusals as players.
  if (addressOpener) {
    addressOpener(address);
    return true;
  }
  return Phone::Open(address);
}

bool Application::Share(const std::string& text) {
  if (Phone::Share(text)) return true;
  SetClipboard(text);
  return false;
}

void Application::SetClipboard(const std::string& text) {
  Running().clipboard = text;
  Phone::Copy(text);
  // SDL's clipboard belongs to its video part, so it is used only while that is running. Clipboard
  // makes the same check and otherwise reads the copy kept above.
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string Application::Clipboard() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return Running().clipboard;
  // SDL hands over a string that the caller must free with SDL_free, so it is copied first. Null
  // becomes an empty text.
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

const char* Application::Version() { return gameVersion; }

// Both must hold, so SetReachable(true) can't hide a missing network. If the flag is false, the
// network isn't asked at all.
bool Application::IsReachable() { return Running().isReachable && HasWay(Running().options.servicesAddress); }
void Application::SetReachable(bool isReachable) { Running().isReachable = isReachable; }

bool Application::IsMemoryShort(const std::string& factsFile) {
  // An unreadable file gives an empty text, then no sizes, and the answer is false.
  std::istringstream facts(ReadFile(factsFile).value_or(""));
  std::map<std::string, double> sizes;
  std::string name;
  double size = 0;
  while (facts >> name >> size) {
    sizes[name] = size;
    // Drops the rest of the line, with `name` as scratch space. Otherwise the "kB" after a number
    // would be read as the next name.
    std::getline(facts, name);
  }
  // Both sizes have the same unit, so only their ratio counts: of 8000000 kB in total, less than
  // 400000 must be available.
  return sizes.contains("MemAvailable:") && sizes["MemAvailable:"] < sizes["MemTotal:"] * 0.05;
}

}  // namespace veloria
