/*
 * Creates the view entities for sequences and effects and fills them with the components that
 * describe what to play and where. Both kinds start from the same basic entity, with an id and
 * optional content definition, and both refuse an empty template before anything is created. A
 * sequence also ties itself to its move and locks it, while an effect only refers to its target.
 */
#include "board/entities/Contexts.h"
#include "board/entities/DefinedComponents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/moves/PlayerMoveUtil.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

// Where the target of the move is seen, or else where it stands.
const Vector3* placeOf(const GameEntity& item, Vector3& cell) {
  // An item with a view is placed by that view alone: if the view has no position, the result is
  // null and the cell isn't tried.
  if (const auto* view = item.find<ViewComponent>()) {
    const auto* position = view->entity ? view->entity->find<ViewPositionComponent>() : nullptr;
    return position ? &position->position : nullptr;
  }
  const auto* position = item.find<GridPositionComponent>();
  if (!position) return nullptr;
  // The caller provides the storage, so the returned pointer is good for as long as its variable
  // lives. Cell 3, 5 becomes 3, 5, 0.
  cell = {float(position->position.x), float(position->position.y), 0};
  return &cell;
}

}  // namespace

ViewEntity& ViewContext::CreateEntity(const ViewEntityDefinition* definition) {
  ViewEntity& entity = CreateEntity();
  entity.add<IdComponent>(entity.creationIndex(), float(Injection::Need<World>().time.now));
  if (definition) {
    entity.add<DefinitionComponent>(const_cast<ViewEntityDefinition*>(definition));
    AddDefinedComponents(entity, *definition);
  }
  return entity;
}

ViewEntity* ViewContext::CreateSequenceEntity(const TemplateOf<SequenceSceneObject>& sequence,
                                              PlayerMoveEntity& move,
                                              const ViewEntityDefinition* definition) {
  // Leaving here keeps the move without an owner or a lock from this call.
  if (!sequence) {
    Log::Error("Trying to create a sequence for a NULL SequenceSceneObject.");
    return nullptr;
  }
  ViewEntity& entity = CreateEntity(definition);
  entity.add<TimelineSequenceAction>(&move);
  move.set<SequenceOwnerComponent>(&entity);
  const auto* target = move.find<TargetComponent>();
  Vector3 cell;
  // Without a target or a place for it, the sequence entity simply gets no position.
  if (const Vector3* place = target && target->entity ? placeOf(*target->entity, cell) : nullptr) {
    entity.set<ViewPositionComponent>(*place);
  }
  // The new entity itself is the key of the lock, so it must exist before the move can be locked.
  move.Lock(entity);
  PlayerMoveUtil::LockEntities(move, entity, true);
  entity.add<SequenceTemplateComponent>(sequence);
  return &entity;
}

ViewEntity* ViewContext::CreateEffectEntity(const TemplateOf<AbstractViewEffectObject>& effect,
                                            ViewEntity* target,
                                            const ViewEntityDefinition* definition) {
  if (!effect) {
    Log::Error("Trying to create an effect for a NULL AbstractViewEffectObject.");
    return nullptr;
  }
  ViewEntity& entity = CreateEntity(definition);
  if (target) {
    entity.add<EffectTargetComponent>(target);
    // Copied once: this code doesn't make the effect follow when its target moves later.
    if (const auto* position = target->find<ViewPositionComponent>()) {
      entity.add<ViewPositionComponent>(position->position);
    }
  }
  entity.add<EffectComponent>();
  entity.add<EffectViewTemplate>(effect);
  return &entity;
}

}  // namespace mirrowen
