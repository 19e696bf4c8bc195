#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class ConfigRules;
class Image;
class Text;
class Translation;
class UIPopup;
struct RemoteConfig;

// Leads from the splash picture to the main menu, in several stages: the start-up table, the app configuration with its
// checks, the sign-in, the content packs, and the main scene. Each stage can end the start with a notice instead.
// Without a network the game opens with what it knew last, and loads the rest later (see `Arrival`).
class Startup : public Component {
 public:
  static inline Ref<Startup> instance;

  Ref<UIPopup> popup;
  Ref<Image> bg;  // shows the downloaded splash picture
  Ref<Text> versionLbl;
  Ref<Translation> tipsLbl;
  std::vector<std::string> tipsFa;  // the tips in both lists belong together in pairs
  std::vector<std::string> tipsEn;

  void Awake() override;
  void Start() override;
  static void Describe(Type& type);

 private:
  using Result = std::function<void(bool mayGoOn)>;

  void ShowTip();
  // --- The stages, in their order ---
  void OnRemoteConfigsReceived(const RemoteConfig& config);
  void FetchAppConfig();
  // Goes on without asking for an account, because the services can't be reached. A ban that this device knows of still
  // holds.
  void GoOnUnasked();
  void ValidateConfig(Result result);
  void SignIn();
  void StartServices();
  Routine LoadMainScene();

  void AskForUpdate(Result result);
  void ShowNewVersionMessage(Result result);
  void ShowBan(const Words& reason);

  const ConfigRules* rules_ = nullptr;  // the rules in the app configuration; null if there is no configuration
  bool isLoading_ = false;
};

}  // namespace veloria
