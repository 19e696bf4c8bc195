#include "ui/menu/GameRulesManager.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "server/configuration/Configuration.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(GameRulesManager)

namespace {

VELORIA_AT_START {
  StartSteps::Register("RulesGate", [] { GameRulesManager::instance->CheckRules(); });
}

// At the start several windows may want to open by themselves. The one with the terms for using the game comes first,
// and the others wait even while these terms are still being loaded.
const WindowTurn rulesTurn(WindowTurn::Rank::Rules,
                           [] { return GameRulesManager::instance && GameRulesManager::instance->IsOpen(); });

const Words mustAccept{.fa = "شما باید تیک تأیید قوانین را بزنید", .en = "You must accept the rules"};

bool AreAccepted() { return Preferences::GetString("rules") == "accept"; }

}  // namespace

void GameRulesManager::Describe(Type& type) {
  type.Field("rulesPanel", &GameRulesManager::panel_);
  VELORIA_FIELDS(GameRulesManager, check_, checkPanel_, ruleTxt_, scroller_, bottomScrollerBtn_, speed_);
  VELORIA_OPERATIONS(GameRulesManager, MoveToBottom, Check, AcceptRules);
}

void GameRulesManager::CheckRules() {
  if (Economy::Level() < 2) return;
  if (Preferences::GetInt("rule_ver", -1) == GameSettings::RulesVersion()) return;
  // A game goes on without whoever reads. Players with a seat at an online table are asked at a later start.
  if (!Preferences::GetString("rejoin_room_id").empty()) return;
  Preferences::SetString("rules", "notAccepted");
  ShowRules();
}

void GameRulesManager::ShowRules() {
  if (Application::IsForeignStore()) return Accept();
  isOnTop_ = false;
  isOpen_ = true;
  checkPanel_->SetActive(!AreAccepted());
  UIManager::instance->ShowLoading(true);
  if (hasGameRule_) return Open();
  Social::GetGameRules(
      [this, self = Ref(this)](const Post::Respond& reply) {
        if (!self) return;
        hasGameRule_ = true;
        ruleTxt_->SetBoth(reply.data);
        Open();
      },
      [this, self = Ref(this)](const Post::Respond&) {
        if (!self) return;
        // If the server doesn't answer, shows the terms for using the game that were installed with it, because nobody
        // can accept terms that they can't read.
        ruleTxt_->SetBoth(configuration::Configuration().Rules("game_rules"));
        Open();
      });
}

void GameRulesManager::Open() {
  panel_->SetActive(true);
  UIManager::instance->cover = GetObject();
  MoveToTop();
}

void GameRulesManager::MoveToTop() { scroller_->SetVerticalNormalizedPosition(1); }

void GameRulesManager::Update() {
  if (!panel_->IsActive()) return;
  const float position = scroller_->NormalizedPosition().y;
  bottomScrollerBtn_->SetActive(position > 0.1f && scroller_->Range().y > 0);
  if (!isOnTop_) {
    MoveToTop();
    if (scroller_->NormalizedPosition().y > 0.98f || scroller_->Range().y <= 0) {
      UIManager::instance->ShowLoading(false);
      isOnTop_ = true;
    }
  }
  if (goesToBottom_) {
    scroller_->SetVerticalNormalizedPosition(Lerp(position, 0.0f, Clamp01(Time::DeltaTime() * speed_)));
    if (position < 0.001f) goesToBottom_ = false;
  }
}

void GameRulesManager::Check() { check_->SetActive(!check_->IsActive()); }

void GameRulesManager::AcceptRules() {
  if (AreAccepted() || check_->IsActive()) return Accept();
  Tell(mustAccept);
}

void GameRulesManager::Accept() {
  EventUtil::SendEvent("Accepted_Rules");
  Preferences::SetString("rules", "accept");
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  panel_->SetActive(false);
  UIManager::instance->cover = {};
  UIManager::instance->TakeBack(mustAccept);
  isOpen_ = false;
  isOnTop_ = goesToBottom_ = false;
}

}  // namespace veloria
