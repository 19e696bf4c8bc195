#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/startup/UIPopup.h"
#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class ConfigRules;
class Image;
class Text;
class Translation;
struct RemoteConfig;

// Starts the game in several steps: loads the list of servers and the app configuration, signs the player in, downloads
// the content packs, and opens the main menu. Each step can stop the start with a notice to the player. Without a
// network the game uses what it has stored, and repeats the missing steps later (see `Arrival`).
class Startup : public Component {
 public:
  static inline Ref<Startup> instance;

  Ref<UIPopup> popup;
  Ref<Object> titlePage;  // the title picture with a tip and the progress of the start; hidden at first
  Ref<Image> bg;          // the background picture of the start-up screen, which a downloaded content pack can replace
  Ref<Text> versionLbl;
  Ref<Translation> tipsLbl;
  // The tips for players in Persian; `tipsEn` contains the same tips in the same order.
  std::vector<std::string> tipsFa;
  std::vector<std::string> tipsEn;

  void Awake() override;
  void Start() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  using Result = std::function<void(bool mayGoOn)>;

  void ShowTip();
  // --- The stages, in their order ---
  // If the game can't talk to the other machine at whose services the player wants to play, tells the reason and asks
  // what to do. Otherwise gives false.
  bool AskAboutMissingHost(const RemoteConfig& config);
  // Asks whether the machine that has answered in the host's place is the host's new one.
  void AskAboutNewHost();
  void OnRemoteConfigsReceived(const RemoteConfig& config);
  void FetchAppConfig();
  // Continues the start without signing in, because the servers can't be reached. A player whose ban is stored on this
  // device is still stopped.
  void StartOffline();
  void ValidateConfig(Result result);
  void SignIn();
  void StartServices();
  Routine LoadMainScene();

  void AskForUpdate(Result result);
  void ShowNewVersionMessage(Result result);
  void ShowBan(const Words& reason);
  // Ends the start with a notice that has one key. Guests of a friend's services can also go home: otherwise the
  // desktop's icon would lead them to the same notice each time.
  void Refuse(const Words& why, const Words& key, std::function<void()> onKey,
              const Words& title = UIPopup::usualTitle);

  // The rules in the app configuration, for example whether this version of the game can still be played; null if there
  // is no configuration.
  const ConfigRules* rules_ = nullptr;
  bool isLoading_ = false;
};

}  // namespace veloria
