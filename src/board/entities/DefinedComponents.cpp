/*
 * Turns the component records of a definition into live components on items and views. A table for
 * each entity type leads from a record type to a component's index and to a function that makes
 * it; addAll walks the definition and its bases through that table. GameContext::CreateEntity sets
 * the id and the definition first, then has the components added.
 */
#include "board/entities/DefinedComponents.h"

#include <string>
#include <unordered_map>
#include <vector>

#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/entities/ViewEntity.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "engine/World.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

// How a definition of each class becomes a component of an E.
template <class E>
struct Maker {
  size_t index;
  void (*add)(E& entity, const AbstractComponentDefinition& definition);
};

template <class E>
static const std::unordered_map<const RecordType*, Maker<E>>& makers() {
  // Built on the first call and then kept. Its keys are addresses, so a lookup needs the very same
  // RecordType object.
  static const auto makers = [] {
    std::unordered_map<const RecordType*, Maker<E>> found;
    E::eachComponent([&]<class C>(size_t index) {
      static_assert(sizeof(C) > 0, "include its header: this looks into every component");
      // Plain state such as HitComponent has no definition class and gets no entry, so
      // GameComponentIndexOf can't find it either.
      if constexpr (std::is_base_of_v<AbstractDefinedComponent, C>) {
        found[&C::Definition::Record] = {index, [](E& entity, const AbstractComponentDefinition& definition) {
                                           auto component = std::make_unique<ComponentBox<C>>();
                                           // Comes before set, so that the component is not on the
                                           // entity without its definition.
                                           component->SetDefinition(&definition);
                                           entity.set(std::move(component));
                                         }};
      }
    });
    return found;
  }();
  return makers;
}

template <class E>
static void addAll(E& entity, const AbstractEntityDefinition& definition, bool overwriteDuplicates) {
  // The indices set in this call. Say an entity has X, and both its definition and a base give X:
  // with overwriteDuplicates the definition's X replaces the old one and is noted here, and the
  // base's X is then skipped. Without this list the base would win.
  std::vector<size_t> renewed;
  for (const AbstractEntityDefinition* base : definition.GetBaseChain()) {
    for (const Ref<AbstractComponentDefinition>& component : base->GetComponentDefinitions()) {
      if (!component) continue;  // of a kind that this version does not know
      const auto maker = makers<E>().find(&component->recordType());
      if (maker == makers<E>().end()) {
        // An unknown kind costs only that component; the loop goes on with the rest.
        Log::Error("Couldn't find a mapped component to definition " +
                   std::string(component->recordType().name) + ".");
      } else if (const size_t index = maker->second.index;
                 !entity.has(index) || (overwriteDuplicates && !contains(renewed, index))) {
        maker->second.add(entity, *component);
        if (overwriteDuplicates) renewed.push_back(index);
      }
    }
  }
}

void AddDefinedComponents(GameEntity& entity,
                          const AbstractEntityDefinition& definition,
                          bool overwriteDuplicates) {
  addAll(entity, definition, overwriteDuplicates);
}

void AddDefinedComponents(ViewEntity& entity,
                          const AbstractEntityDefinition& definition,
                          bool overwriteDuplicates) {
  addAll(entity, definition, overwriteDuplicates);
}

int32_t GameComponentIndexOf(const RecordType& definitionType) {
  const auto maker = makers<GameEntity>().find(&definitionType);
  // The index is the one that has(index) takes on a GameEntity, not a position in the definition.
  return maker == makers<GameEntity>().end() ? -1 : int32_t(maker->second.index);
}

GameEntity& GameContext::CreateEntity(const GameEntityDefinition* definition) {
  GameEntity& entity = CreateEntity();
  // Get and not Need, as an item can also be made without a World; its time is then 0.
  const World* world = Injection::Get<World>();
  entity.set<IdComponent>(entity.creationIndex(), world ? float(world->time.now) : 0);
  // Null is allowed and leaves an item with only its id, as for a placeholder.
  if (definition) {
    entity.set<DefinitionComponent>(const_cast<GameEntityDefinition*>(definition));
    AddDefinedComponents(entity, *definition);
  }
  return entity;
}

}  // namespace mirrowen
