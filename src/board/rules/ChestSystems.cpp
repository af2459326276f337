#include "board/rules/ChestSystems.h"

#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/rules/GeneratorSolver.h"
#include "board/rules/ItemBanner.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "foundation/Injection.h"
#include "meta/popups/ShortagePopups.h"

namespace mirrowen {
namespace {

GameMatcher triggeredClosedChests() {
  return GameMatcher()
      .AllOf<TriggerComponent, TimerLockComponent>()
      .NoneOf<ChargeTimerComponent, GeneratorInventoryComponent, LockedComponent, DeadComponent>();
}

GameMatcher triggeredChoiceChests() {
  return GameMatcher()
      .AllOf<TriggerComponent, ChoiceChestComponent, ActivationMethodComponent>()
      .NoneOf<LockedComponent, DeadComponent>();
}

}  // namespace

ChestStartOpenSystem::ChestStartOpenSystem(Contexts& contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<ChestStartOpeningAction>()));
}

bool ChestStartOpenSystem::Filter(PlayerMoveEntity& move) { return move.has<ChestStartOpeningAction>(); }

void ChestStartOpenSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  const DateTime now = boardNow();
  for (const PlayerMoveEntity* move : moves) {
    GameEntity* chest = move->get<ChestStartOpeningAction>().entity.get();
    if (chest && !chest->has<DeadComponent>()) chest->set<ChargeTimerComponent>(now, TimeSpan());
  }
}

ChestTriggerOpenActivationSystem::ChestTriggerOpenActivationSystem(Contexts& contexts)
    : m_contexts(contexts),
      m_openingChests(contexts.game().GetGroup(GameMatcher()
                                                   .AllOf<TimerLockComponent, ChargeTimerComponent>()
                                                   .NoneOf<GeneratorInventoryComponent>())) {
  m_collector.watch(contexts.game().GetGroup(triggeredClosedChests()));
}

bool ChestTriggerOpenActivationSystem::Filter(GameEntity& item) {
  return triggeredClosedChests().matches(item);
}

void ChestTriggerOpenActivationSystem::Execute(const std::vector<GameEntity*>& chests) {
  for (GameEntity* chest : chests) {
    if (m_openingChests.count() > 0) {
      ShowBanner(*chest, &ScreenBannerController::ShowChestAlreadyOpening);
      return;
    }
    PlayerMoveEntity& move =
        m_contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<ChestStartOpeningAction>(
            *chest);
    move.get<ChestStartOpeningAction>().entity = chest;
  }
}

ChoiceChestActivateSystem::ChoiceChestActivateSystem(Contexts& contexts) {
  m_collector.watch(contexts.game().GetGroup(triggeredChoiceChests()));
}

bool ChoiceChestActivateSystem::Filter(GameEntity& item) { return triggeredChoiceChests().matches(item); }

void ChoiceChestActivateSystem::Execute(const std::vector<GameEntity*>& chests) {
  for (GameEntity* chest : chests) {
    chest->remove<TriggerComponent>();
    Injection::Need<ShortagePopups>().ShowChoiceChest(*chest);
  }
}

}  // namespace mirrowen
