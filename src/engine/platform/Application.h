#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// Functions of the operating system that the game uses, such as the clipboard and the browser.
class Application {
 public:
  // The options with which this process was started. Several players can play on one machine; each then has a data
  // folder and a device id of their own.
  struct Options {
    // The folder for the player's data; if empty, the default one in the user's home folder.
    std::string dataFolder;
    // The folder with pictures, sounds and scenes; if empty, the one that belongs to the game.
    std::string assetsFolder;
    // The address from which the game loads its configuration; empty if there is no server.
    std::string servicesAddress;
    std::string launchLink;  // the link with which the game was opened
    bool isDebug = false;
  };
  // Opens the data folder and its preferences.
  static void Start(Options options);
  // Sets the server's address for a game that learns it only after its start.
  static void SetServicesAddress(const std::string& address);

  static const char* Version();
  static const char* PackageId() { return "com.veloria.qvl"; }
  // The name of the app store for which this build of the game is made. Everything that differs between stores depends
  // on this name.
  static const char* StoreChannel() { return "velorPay"; }
  // Whether the build is made for a store outside Iran. Such a game begins in English and doesn't ask for consent to
  // the rules.
  static bool IsForeignStore() {
    const std::string_view channel = StoreChannel();
    return channel == "googlePlay" || channel == "appStore";
  }
  // The name by which the servers know this platform. They have no name for desktops, so another platform's name is
  // used.
  static const char* Platform() { return "Android"; }
  static bool IsDebug();
  static const std::string& DataFolder();
  static const std::string& AssetsFolder();
  static const std::string& ServicesAddress();
  static const std::string& LaunchLink();
  // The id of this device. It is created once and kept in the data folder.
  static const std::string& DeviceId();
  // The machine's name and its system, in one line.
  static std::string DeviceDescription();

  // Opens an address in the user's browser or mail program. Only http, https and mailto are allowed; anything else
  // gives false. The address never passes through a shell.
  static bool OpenAddress(const std::string& address);
  static void SetClipboard(const std::string& text);
  static std::string Clipboard();
  // Lets the player send a text to somebody by the phone's own dialog. If there is none, as on desktops, copies the
  // text to the clipboard and gives false. The caller should then tell the player that it was copied.
  static bool Share(const std::string& text);
  // Whether the machine is connected to a network. Asking this sends nothing. Tests can change the answer.
  static bool IsReachable();
  static void SetReachable(bool isReachable);
  // Whether the machine has hardly any memory left. The system doesn't announce this, so it must be asked from time to
  // time.
  static bool IsMemoryShort(const std::string& factsFile = "/proc/meminfo");

  // Opens web addresses in place of the browser. Tests and scripts set this function.
  static std::function<void(const std::string& address)> addressOpener;
};

}  // namespace veloria
