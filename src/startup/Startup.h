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

// Leads from the splash to the main menu, one stage after the other: the start-up table, the app configuration with its
// gates, the sign-in, the content packs, the main scene. Any stage may end the start with a notice instead; without a
// network the game opens with what it last knew, and gets the rest later (Arrival).
class Startup : public Component {
 public:
  static inline Ref<Startup> instance;

  Ref<UIPopup> popup;
  Ref<Image> bg;  // takes the downloaded splash picture
  Ref<Text> versionLbl;
  Ref<Translation> tipsLbl;
  std::vector<std::string> tipsFa;  // in pairs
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
  // Nobody can be asked for an account: a ban that is known still holds.
  void GoOnUnasked();
  void ValidateConfig(Result result);
  void SignIn();
  void StartServices();
  Routine LoadMainScene();

  void AskForUpdate(Result result);
  void ShowNewVersionMessage(Result result);
  void ShowBan(const Words& reason);

  const ConfigRules* rules_ = nullptr;  // none without a configuration
  bool isLoading_ = false;
};

}  // namespace veloria
