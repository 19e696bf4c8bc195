/*
 * Shows a game of Ludo on one board. FillNuts stores a copy of the game in `shown_` and sets out
 * the pieces; Platform and the animations read this copy, so it has to come first. Show then plays
 * the events of a move one after another, waiting for each roll, walk or flight home. The copy
 * follows the animation rather than the rules: Walk and SendHome enter a piece's new place only
 * when it has arrived. Sounds go out through Sound, and the touch of the die through OnRoll.
 */
#include "games/ludo/table/ClassicLudoUIHelper.h"

#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "engine/space/Model.h"
#include "engine/space/SpaceView.h"
#include "games/ludo/table/BoardPlan.h"
#include "games/ludo/table/DiceBoardHelper.h"
#include "games/ludo/table/GameMapsVisualData.h"
#include "games/ludo/table/LudoCameraManager.h"
#include "games/ludo/table/LudoNut.h"
#include "games/ludo/table/PlatformsColorHelper.h"
#include "games/ludo/table/PooledParticleManager.h"

namespace veloria {

using namespace rules::ludo;

VELORIA_COMPONENT(ClassicLudoUIHelper)

void ClassicLudoUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(ClassicLudoUIHelper, view, pieces, effects, corners, playNutCreateSequence, dice, cameraManager, face_,
                 plinth_, lamps_);
}

// --- Setting up ---

void ClassicLudoUIHelper::Awake() {
  PutLamps();
  dice->OnInteract.Add(*this, [this] { OnRoll.Invoke(); });
  dice->rolling.Add(*this, [this] { Sound(LudoSound::Roll); });
}

void ClassicLudoUIHelper::PutLamps() {
  const BoardPlan& plan = BoardPlan::For(corners);
  const std::vector<PlatformsColorHelper*> platforms = GetObject().AllBelow<PlatformsColorHelper>();
  // The lamps are listed corner by corner. With 20 lamps and four corners each platform gets five,
  // so lamp 7 belongs to platform 7 / 5 = 1.
  const std::size_t each = plan.lamps.size() / static_cast<std::size_t>(corners);
  // The board must have at least as many platforms as corners. Any beyond that get no lamps and
  // are not used.
  platforms_.assign(platforms.begin(), platforms.begin() + corners);
  for (std::size_t i = 0; i < plan.lamps.size(); ++i) {
    PlatformsColorHelper& platform = *platforms_[i / each];
    Object& lamp = Instantiate("ludo/lamp", &*lamps_);
    lamp.SetLocalPosition(plan.lamps[i]);
    Model& model = lamp.Get<Model>();
    model.OwnMaterial().color = platform.idleColor;
    platform.platforms.push_back(model);
  }
}

void ClassicLudoUIHelper::InitializeLudoBoard(const VisualData& look) {
  Material& face = face_->OwnMaterial();
  const auto texture = [&](std::size_t index) {
    // A look with fewer textures gives an empty picture here, so that nothing of the previous look
    // remains. The plinth, by contrast, keeps its colour if the look has none.
    return index < look.textures.size() ? look.textures[index] : Picture();
  };
  face.texture = cameraManager->surface = texture(0);
  face.bumps = texture(1);
  face.glossiness = texture(2);
  if (!look.colors.empty()) plinth_->OwnMaterial().color = look.colors[0];
}

void ClassicLudoUIHelper::FillNuts(const Game& game) {
  Reset();
  // Has to be set before the loop, because Platform finds the corner of a seat through this copy.
  shown_ = game;
  for (int seat = 0; seat < game.settings.seats; ++seat) {
    PlatformsColorHelper& platform = Platform(seat);
    // The pieces of a seat get a new material for each game, ready before AddNuts creates them.
    platform.nutMaterial = std::make_shared<Material>(Material{.color = platform.idleColor, .gloss = 0.9f});
    AddNuts(seat, platform);
  }
}

Routine ClassicLudoUIHelper::CreateNuts(Game game) {
  FillNuts(game);
  if (playNutCreateSequence) {
    // All pieces are hidden first, so that none stands in its yard before its own flight begins.
    for (const auto& nuts : nuts_) {
      for (const Ref<LudoNut>& nut : nuts) nut->GetObject().SetActive(false);
    }
    for (const auto& nuts : nuts_) {
      for (const Ref<LudoNut>& nut : nuts) {
        const Vec3 yard = nut->GetObject().LocalPosition();
        // A yard at (2, 0, 3) gives a start at (6, 0, 9), in the same direction from the middle
        // but three times as far.
        nut->StandAt(yard * 3);  // at the start of a game, the piece flies to its place from outside the board
        nut->GetObject().SetActive(true);
        co_await nut->IEMove(yard, nutInstantiateMoveDuration, LudoNut::Way::Flight);
        co_await Seconds(extraDelayBetweenNuts);
      }
    }
  }
  co_await Seconds(5);
}

void ClassicLudoUIHelper::Reset() {
  // Stops running animations before the pieces are removed, as a walk in progress would go on
  // using them.
  StopAllRoutines();
  dice->StopAllRoutines();
  dice->ToggleDiceTouch(false);
  for (const auto& platform : platforms_) platform->StopDance(true);
  ClearNuts();
}

PlatformsColorHelper& ClassicLudoUIHelper::Platform(int seat) const {
  // Seats and corners can differ: with two players online, seat 1 has the platform of corner 2.
  return *platforms_.at(static_cast<std::size_t>(shown_.BoardSeat(seat)));
}

// --- Turns ---

void ClassicLudoUIHelper::ActivatePlayer(int seat) {
  // Takes back the choice offered in the previous turn, so that its pieces can no longer be
  // tapped.
  DisableLocalPlayerNutInteract();
  for (int other = 0; other < static_cast<int>(nuts_.size()); ++other) {
    PlatformsColorHelper& platform = Platform(other);
    platform.LightNuts(other == seat);
    if (other == seat) {
      platform.StartDance();
    } else {
      platform.StopDance(false);
    }
  }
}

void ClassicLudoUIHelper::SetWinnerCam(int seat) {
  Sound(LudoSound::End);
  Sound(LudoSound::Happy);
  cameraManager->SetCamState(LudoCamState::Win, shown_.BoardSeat(seat), true);
}

Routine ClassicLudoUIHelper::PassDice(int seat, int diceId) {
  co_await dice->RefreshDice([this, seat, diceId] { SetActiveDiceData(seat, diceId); });
}

void ClassicLudoUIHelper::SetActiveDiceData(int seat, int diceId) {
  dice->SetDice(diceId, {Color(), Platform(seat).activeColor});
}

// --- What happened ---

Routine ClassicLudoUIHelper::Show(Events events) {
  // GameOver has no branch of its own, since Walk already celebrates the win on the way into the
  // safe house.
  for (std::size_t i = 0; i < events.size(); ++i) {
    if (const auto* rolled = std::get_if<Rolled>(&events[i])) {
      // Looks ahead to the next event: a six that no piece can use is rolled like any other
      // number, without the doubled die and the special sound.
      const bool isStuck = i + 1 < events.size() && std::holds_alternative<NoMoves>(events[i + 1]);
      co_await Roll(rolled->value, !isStuck);
    } else if (std::holds_alternative<NoMoves>(events[i])) {
      cameraManager->shakeBoardHelper->StartShake();
      Sound(LudoSound::NoMove);
    } else if (const auto* moved = std::get_if<NutMoved>(&events[i])) {
      co_await Walk(*moved);
    } else if (const auto* kicked = std::get_if<NutKicked>(&events[i])) {
      co_await SendHome(*kicked);
    }
  }
}

Routine ClassicLudoUIHelper::Roll(int value, bool canMove) {
  dice->ToggleDiceTouch(false);
  co_await dice->RollDice(value);
  if (value != 6 || !canMove) co_return;
  dice->DoubleDice();
  Sound(LudoSound::Six);
}

bool ClassicLudoUIHelper::IsWinning(const NutMoved& move) const {
  const Board board = shown_.GetBoard();
  const int seat = shown_.BoardSeat(move.seat);
  // A piece that moves within the safe house was counted before, so such a move can't be the
  // winning one.
  if (board.IsPlayerInSafeHouse(move.from, seat) || !board.IsPlayerInSafeHouse(move.to, seat)) return false;
  const Settings& settings = shown_.settings;
  const int needed = settings.isFriendly ? settings.winCondition : shown_.NutCount();
  // The copy doesn't contain this move yet, so one piece fewer is enough. With four pieces needed,
  // three at home and this one on its way win the game.
  return shown_.WinNutCount(move.seat, settings.isFriendly) >= needed - 1;
}

Routine ClassicLudoUIHelper::Walk(NutMoved move) {
  LudoNut& nut = Nut(move.seat, move.nut);
  // Must be asked before the walk ends, because the last line of this method adds the piece to
  // those at home.
  const bool isWinning = IsWinning(move);
  const int home = shown_.GetBoard().GetPlayerSafeHouseStartPosition(shown_.BoardSeat(move.seat));
  co_await Seconds(rules::pauses::pieceStarts);
  for (const int place : shown_.WalkOf(move)) {
    const bool isLast = place == move.to;
    // The celebration starts before the hop onto the first place of the safe house, even if the
    // piece goes on further from there.
    if (isWinning && place == home) {
      SetWinnerCam(move.seat);
      nut.SetAnimTrigger("Happy");
      co_await Seconds(endPanelDelay);
    }
    // Only a piece on the last place is struck; those on the way are passed.
    if (LudoNut* victim = isLast ? FindNut(place, &nut) : nullptr) {
      // Keeps the position as it is now, because the struck piece may have moved by the time the
      // hit is reported.
      nut.OnHit = [this, at = victim->GetObject().LocalPosition()] {
        cameraManager->shakeBoardHelper->StartShake();
        Sound(LudoSound::Hit);
        effects->ShowHitParticles(at);
      };
      nut.PrepareHitNut(*victim);
      co_await Seconds(hitNutMoveDelay);
    }
    co_await Hop(Ref(nut), place, isLast);
    co_await Seconds(rules::pauses::pieceRests);
  }
  // After a hit, both pieces have the same place in the copy until SendHome has dealt with the
  // NutKicked event that follows.
  shown_.table.places[move.seat][move.nut] = move.to;
}

Routine ClassicLudoUIHelper::Hop(Ref<LudoNut> hopping, int place, bool isLast) {
  LudoNut& nut = *hopping;
  const bool isOccupied = FindNut(place, &nut) != nullptr;
  const Vec3 target = PlaceOf(nut.seat, nut.index, place);
  // Hopping over an occupied place on the way needs its own movement. On the last place Walk has
  // already prepared the hit, so the usual hop is enough.
  co_await nut.IEMove(target, hopDuration, isOccupied && !isLast ? LudoNut::Way::HopOnNut : LudoNut::Way::Hop);
  const Board board = shown_.GetBoard();
  const int seat = shown_.BoardSeat(nut.seat);
  if (board.IsPlayerInSafeHouse(place, seat)) {
    // The index counts from the start of the safe house: 0 on its first place, 1 on the next. The
    // sound can thus change with each step.
    Sound(LudoSound::Home, place - board.GetPlayerSafeHouseStartPosition(seat));
  } else {
    Sound(LudoSound::Step);
  }
  if (!isOccupied) effects->ShowStep(target, Platform(nut.seat).activeColor);
  // Left out only when the piece strikes another on its last place.
  if (!isOccupied || !isLast) nut.SetAnimTrigger("Jump");
}

Routine ClassicLudoUIHelper::SendHome(NutKicked kick) {
  LudoNut& nut = Nut(kick.seat, kick.nut);
  // Waits until the piece has been struck; after a while the game continues in any case.
  co_await SecondsOr(rules::pauses::mostUntilStruck, [&nut] { return !nut.isFrozen; });
  const int yard = YardPlace(kick.nut);
  // The flight home takes three times as long as a hop: 0.6 if a hop takes 0.2.
  co_await nut.IEMove(PlaceOf(kick.seat, kick.nut, yard), hopDuration * 3, LudoNut::Way::Flight);
  Sound(LudoSound::Step);
  shown_.table.places[kick.seat][kick.nut] = yard;
}

}  // namespace veloria
