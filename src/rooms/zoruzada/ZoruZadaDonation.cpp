/*
 * Lets the player build up an amount in steps, held between 0 and what the room's goal still
 * lacks. The taps on more and less go through SetDonate, which keeps the number and its label
 * equal. Nothing here sends the amount anywhere.
 */
#include "rooms/zoruzada/ZoruZadaDonation.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Toggle.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaDonation)

void ZoruZadaDonation::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaDonation, donatePanel, donateLbl, steps);
  VELORIA_OPERATIONS(ZoruZadaDonation, OnClickOpenDonatePanel, SetDonateX, IncreaseDonate, DecreaseDonate);
}

void ZoruZadaDonation::OnClickOpenDonatePanel() {
  // Keeps the step chosen last time, while the amount starts again from 0.
  SetDonateX(donateBaseIncrease_);
  SetDonate(0);
  UIManager::instance->OpenPopup(donatePanel);
}

void ZoruZadaDonation::SetDonateX(int val) {
  constexpr int known[] = {100, 1000, 10000};
  donateBaseIncrease_ = val;
  // Pairs the toggles with the known steps by position, so there may be at most three. A value
  // such as 500 matches none and leaves all of them unmarked.
  for (std::size_t i = 0; i < steps.size(); ++i) steps[i]->SetSilently(known[i] == val);
}

void ZoruZadaDonation::ResetDonateX() {
  for (const Ref<Toggle>& step : steps) step->SetSilently(false);
}

void ZoruZadaDonation::IncreaseDonate() {
  // The last step may be shorter: with 250 missing and a step of 100, the amounts are 100, 200 and
  // 250.
  SetDonate(std::min(donate_ + donateBaseIncrease_, ZoruZadaUI::instance->MissingDonation()));
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->buttonClickUp);
}

void ZoruZadaDonation::DecreaseDonate() {
  SetDonate(std::max(donate_ - donateBaseIncrease_, 0));
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->buttonClickDown);
}

void ZoruZadaDonation::SetDonate(int amount) {
  donate_ = amount;
  donateLbl->text = std::to_string(amount);
}

}  // namespace veloria
