#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace veloria {

// What the game may ask of the machine it runs on.
class Application {
 public:
  // How this process was started. Several players run on one machine, each with a data folder and a device id.
  struct Options {
    std::string dataFolder;       // empty: the user's own
    std::string assetsFolder;     // empty: the game's own
    std::string servicesAddress;  // the remote configuration's address; empty: no local services
    std::string launchLink;       // the link with which the game was opened
    bool isDebug = false;
  };
  // Opens the data folder with its preferences.
  static void Start(Options options);
  // For whoever learns only after the start where the services are.
  static void SetServicesAddress(const std::string& address);

  static const char* Version() { return "3.5.0"; }
  static const char* PackageId() { return "com.veloria.qvl"; }
  // The store that this build is made for; all that depends on it follows from here.
  static const char* StoreChannel() { return "velorPay"; }
  // Made for a store outside Iran: begins in English and asks for no consent to the rules.
  static bool IsForeignStore() {
    const std::string_view channel = StoreChannel();
    return channel == "googlePlay" || channel == "appStore";
  }
  // The platform that the servers know; they have no name for this one.
  static const char* Platform() { return "Android"; }
  static bool IsDebug();
  static const std::string& DataFolder();
  static const std::string& AssetsFolder();
  static const std::string& ServicesAddress();
  static const std::string& LaunchLink();
  // Made once and kept in the data folder.
  static const std::string& DeviceId();
  // The machine's name and system, in one line.
  static std::string DeviceDescription();

  // Only http, https and mailto; false for everything else. No shell sees the address.
  static bool OpenAddress(const std::string& address);
  static void SetClipboard(const std::string& text);
  static std::string Clipboard();
  // There is no share sheet here: the text goes to the clipboard, and the caller says so.
  static void Share(const std::string& text) { SetClipboard(text); }
  // Whether a network is there, without asking anybody. Tests switch it.
  static bool IsReachable();
  static void SetReachable(bool isReachable);
  // Whether the machine has hardly any memory left. No message tells it here, so it must be asked now and then.
  static bool IsMemoryShort(const std::string& factsFile = "/proc/meminfo");

  // Tests and scripts take the place of the browser with this.
  static std::function<void(const std::string& address)> addressOpener;
};

}  // namespace veloria
