/*
 * Plays a pooled effect at a cell of the board and marks its view entity dead when it ends.
 * EffectViewSystem takes the object from the pool, places it and calls Setup before Play, because
 * Setup loads the delay that update counts down. After the delay the timeline runs, and once it no
 * longer plays the effect stops itself. Stop tells onComplete and returns the object to the pool;
 * it is also called when the entity loses its EffectViewComponent.
 */
#include "board/view/AbstractViewEffectObject.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/World.h"
#include "engine/canvas/Label.h"
#include "engine/entities/EntityRule.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractViewEffectObject, PooledInstance, ())
COMPONENT_TYPE(TimeSkipEffect, AbstractViewEffectObject, (m_label))

ViewEntity* AbstractViewEffectObject::owner() const { return static_cast<ViewEntity*>(m_owner.get()); }

void AbstractViewEffectObject::Setup(ViewEntity& owner) {
  m_owner = &owner;
  // A pooled object may have played before, so owner, state and delay are all set anew.
  m_state = EffectState::Stopped;
  const auto* effect = owner.find<EffectComponent>();
  m_delay = effect ? effect->delay : 0;
}

void AbstractViewEffectObject::Play() {
  m_state = EffectState::Start;
  // Without a delay the effect starts within this call and does not wait for the next update.
  if (m_delay <= 0) update();
}

void AbstractViewEffectObject::update() {
  auto* timeline = object().findBelow<PlayableDirector>();
  if (m_state == EffectState::Start) {
    // A delay of 0.05 with steps of 0.02 goes to 0.03, 0.01 and -0.01, so the timeline starts on
    // the third update.
    m_delay -= float(world().time.delta);
    if (m_delay > 0) return;
    m_state = EffectState::Playing;
    if (timeline) timeline->setTime(0), timeline->play();
  } else if (m_state == EffectState::Playing && !(timeline && timeline->playing())) {
    // An effect without a timeline also ends here, on the update after its start.
    Stop();
  }
}

void AbstractViewEffectObject::Stop() {
  // The state changes before anyone is told, so a Stop called from a listener returns at once.
  if (std::exchange(m_state, EffectState::Stopped) == EffectState::Stopped) return;
  if (auto* timeline = object().findBelow<PlayableDirector>()) timeline->stop();
  // The listeners are moved out first, so the next user of the pooled object does not inherit
  // them.
  std::exchange(onComplete, {}).tell(*this);
  ReturnToPool();
}

void TimeSkipEffect::Setup(ViewEntity& owner) {
  AbstractViewEffectObject::Setup(owner);
  const auto* move = owner.find<EffectActionComponent>();
  const auto* skip = move && move->entity ? move->entity->find<BoosterInstantTimeSkipAction>() : nullptr;
  const auto* type = skip && skip->booster ? skip->booster->find<BoosterTypeComponent>() : nullptr;
  const auto* definition =
      type ? dynamic_cast<const BoosterInstantTimeSkipDefinition*>(type->config()) : nullptr;
  // If one link from the effect to the booster's definition is missing, the label keeps the text
  // it had.
  if (!definition || !m_label) return;
  m_label->m_text = std::to_string(definition->m_minutesToSkip) +
                    Loc::GetTranslationById("liveops-timer-abrv-minute-multiple");
}

Ref<System> EffectViewSystem(Contexts& contexts) {
  const auto fits =
      ViewMatcher().AllOf<EffectViewTemplate, ViewPositionComponent>().NoneOf<EffectViewComponent>();
  const Ref<System> system = rule(contexts.view(), fits, [](ViewEntity& effect) {
    const auto& handler = Injection::Need<IGridHandler>();
    auto& pool = Injection::Need<GenericManagedPool>();
    SceneObject* const container = handler.sequenceContainer();
    auto* shown = container ? pool.Get(effect.get<EffectViewTemplate>().effectTemplate, *container) : nullptr;
    if (!shown) {
      // With nothing to play there will be no onComplete to mark the entity, so it is done here.
      effect.set<DeadComponent>();
      return;
    }
    const Vector3 cell = effect.get<ViewPositionComponent>().position;
    shown->object().place.position = handler.gridLayout()->GridToContainer({cell.x, cell.y});
    shown->onComplete.add(effect, [&effect](AbstractViewEffectObject&) { effect.set<DeadComponent>(); });
    effect.add<EffectViewComponent>(shown);
    shown->Setup(effect);
    shown->Play();
  });
  const auto& shown = contexts.view().GetGroup(ViewMatcher().AllOf<EffectViewComponent>());
  shown.onEntityRemoved.add(*system, [](ViewEntity&, const ComponentChange& change) {
    // The entity has left the group because the component is gone, so the effect is read from the
    // change.
    const auto* lost = change.previous<EffectViewComponent>();
    if (lost && lost->effectObject) lost->effectObject->Stop();
  });
  return system;
}

}  // namespace mirrowen
