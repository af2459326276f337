/*
 * Turns the state of an item into save records and back, driven by one table whose rows pair a
 * component class with a record class. Saving walks the table and writes a record for each row
 * that the item has; loading finds the row for a record and puts a newly built component onto the
 * item. Health, counter and activation count share one record class, so a record alone doesn't
 * tell which of them it belongs to. The order of the table does, and both directions rely on it.
 */
#include "board/entities/SavedComponents.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "foundation/Log.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {
namespace {

// How each is written and read: one pair of functions for each class, in the order in which they are saved.

void save(const LiveOpItemComponent& from, LiveOpItemComponentDto& to) {
  to.m_liveOpInstanceId = from.liveOpInstanceId;
}
void load(const LiveOpItemComponentDto& from, LiveOpItemComponent& to) {
  to.liveOpInstanceId = from.m_liveOpInstanceId;
}

void save(const SpriteChooserComponent& from, SpriteChooserComponentDto& to) {
  to.m_spriteIndex = from.spriteIndex;
}
// A negative index from a save is raised to 0; larger ones pass as they are, since the number of
// sprites isn't known here.
void load(const SpriteChooserComponentDto& from, SpriteChooserComponent& to) {
  to.spriteIndex = std::max(from.m_spriteIndex, 0);
}

void save(const ActivationCountComponent& from, ActivationCountComponentDto& to) { to.m_count = from.count; }
void load(const ActivationCountComponentDto& from, ActivationCountComponent& to) {
  to.count = std::max(from.m_count, 0);
}

// What an item can still take, and how far it is charged, are counts as well.
void save(const HealthComponent& from, ActivationCountComponentDto& to) { to.m_count = from.currentHealth(); }
void load(const ActivationCountComponentDto& from, HealthComponent& to) {
  to.setCurrentHealth(std::max(from.m_count, 0));
}
void save(const CounterComponent& from, ActivationCountComponentDto& to) { to.m_count = from.currentCount(); }
void load(const ActivationCountComponentDto& from, CounterComponent& to) { to.setCurrentCount(from.m_count); }

void save(const BufferChargeTimerComponent& from, BufferChargeTimerComponentDto& to) {
  to.m_startTime = from.startTime;
}
void load(const BufferChargeTimerComponentDto& from, BufferChargeTimerComponent& to) {
  to.startTime = from.m_startTime;
}

void save(const ChargeTimerComponent& from, ChargeTimerComponentDto& to) { to.m_startTime = from.startTime; }
void load(const ChargeTimerComponentDto& from, ChargeTimerComponent& to) { to.startTime = from.m_startTime; }

void save(const ConsumeTargetComponent& from, ConsumeTargetComponentDto& to) {
  to.m_levelLayoutItem = from.levelLayoutItem;
}
void load(const ConsumeTargetComponentDto& from, ConsumeTargetComponent& to) {
  to.levelLayoutItem = std::max(from.m_levelLayoutItem, 0);
}

void save(const GeneratorBufferInventoryComponent& from, GeneratorBufferInventoryComponentDto& to) {
  to.m_bufferItems = from.bufferItems;
}
void load(const GeneratorBufferInventoryComponentDto& from, GeneratorBufferInventoryComponent& to) {
  to.bufferItems = std::max(from.m_bufferItems, 0);
}

void save(const GeneratorInventoryComponent& from, GeneratorInventoryComponentDto& to) {
  to.m_items = from.items;
}
void load(const GeneratorInventoryComponentDto& from, GeneratorInventoryComponent& to) {
  to.items = std::max(from.m_items, 0);
}

void save(const GeneratorTallyComponent& from, GeneratorTallyComponentDto& to) {
  to.m_spawnedItemsTally = from.spawnedItemsTally;
  to.m_totalSpawnedCount = from.totalSpawnedCount;
}
void load(const GeneratorTallyComponentDto& from, GeneratorTallyComponent& to) {
  // Appending is enough because the component has just been built. Each entry is raised on its own
  // and none is dropped, so the places in the list keep their meaning: 2, -1, 4 becomes 2, 0, 4.
  for (const int32_t count : from.m_spawnedItemsTally) to.spawnedItemsTally.push_back(std::max(count, 0));
  // Taken from the record, not added up again from the tally.
  to.totalSpawnedCount = std::max(from.m_totalSpawnedCount, 0);
}

void save(const GridPositionComponent& from, GridPositionComponentDto& to) { to.m_position = from.position; }
void load(const GridPositionComponentDto& from, GridPositionComponent& to) { to.position = from.m_position; }

// One row of the table. The functions take the general entity and record types, so rows for
// different components fit into one array.
struct SavedComponent {
  size_t index;
  const RecordType& record;
  Ref<AbstractComponentDto> (*save)(const GameEntity& entity);
  void (*load)(GameEntity& entity, const AbstractComponentDto& record);
};

// Builds the row for one pair of classes. The lambdas capture nothing, which lets them become
// plain function pointers; the right save and load overloads are picked by the types C and Dto.
template <class C, class Dto>
SavedComponent saved() {
  return {GameEntity::indexOf<C>(),
          Dto::Record,
          [](const GameEntity& entity) -> Ref<AbstractComponentDto> {
            const Ref<Dto> record = make<Dto>();
            save(entity.get<C>(), *record);
            return record;
          },
          [](GameEntity& entity, const AbstractComponentDto& record) {
            // What content gave the component stays.
            auto component = std::make_unique<ComponentBox<C>>();
            // Decided at compile time, since components without this base have no definition to
            // hand over. It has to be read before set puts the new component in place of the old
            // one.
            if constexpr (std::is_base_of_v<AbstractDefinedComponent, C>) {
              if (const C* before = entity.find<C>()) component->SetDefinition(before->definition());
            }
            // The cast relies on LoadComponents, which calls this only with a record whose type is
            // that of the row.
            load(static_cast<const Dto&>(record), *component);
            entity.set<C>(std::move(component));
          }};
}

// A new component needs a row here besides its save and load pair. Among the three that share
// ActivationCountComponentDto the order is part of the save format: if two of them changed places,
// an item that has both would get their numbers swapped from older saves.
const SavedComponent components[] = {
    saved<LiveOpItemComponent, LiveOpItemComponentDto>(),
    saved<SpriteChooserComponent, SpriteChooserComponentDto>(),
    saved<HealthComponent, ActivationCountComponentDto>(),
    saved<CounterComponent, ActivationCountComponentDto>(),
    saved<ActivationCountComponent, ActivationCountComponentDto>(),
    saved<BufferChargeTimerComponent, BufferChargeTimerComponentDto>(),
    saved<ChargeTimerComponent, ChargeTimerComponentDto>(),
    saved<ConsumeTargetComponent, ConsumeTargetComponentDto>(),
    saved<GeneratorBufferInventoryComponent, GeneratorBufferInventoryComponentDto>(),
    saved<GeneratorInventoryComponent, GeneratorInventoryComponentDto>(),
    saved<GeneratorTallyComponent, GeneratorTallyComponentDto>(),
    saved<GridPositionComponent, GridPositionComponentDto>(),
};

}  // namespace

const ComponentSet& SavedComponents() {
  // Built on the first call and kept until the program ends, so callers may hold on to the
  // reference.
  static const ComponentSet set = [] {
    ComponentSet all;
    for (const SavedComponent& component : components) all.set(component.index);
    return all;
  }();
  return set;
}

std::vector<Ref<AbstractComponentDto>> SaveComponents(const GameEntity& entity) {
  std::vector<Ref<AbstractComponentDto>> records;
  for (const SavedComponent& component : components) {
    // The check comes first because the save function of a row gets the component without asking
    // whether it is there.
    if (entity.has(component.index)) records.push_back(component.save(entity));
  }
  return records;
}

void LoadComponents(GameEntity& entity, const std::vector<Ref<AbstractComponentDto>>& records) {
  // Rows that a record has already filled, so that the next record of the same class moves on to
  // another row.
  ComponentSet loaded;
  for (const Ref<AbstractComponentDto>& record : records) {
    if (!record) {
      Log::Error("Null component save data in entity.");
      continue;
    }
    // Of those that share a record, the next one that the item has: they are saved in this order.
    const SavedComponent* chosen = nullptr;
    // Stops at the first free row of this class that the item has. With health and activation
    // count but no counter, the first record goes to health; the second skips health as loaded,
    // passes over counter and ends at activation count. If the item has none of them, the last
    // free row stays chosen and that component is added.
    for (const SavedComponent& component : components) {
      if (&record->recordType() != &component.record || loaded[component.index]) continue;
      chosen = &component;
      if (entity.has(component.index)) break;
    }
    // Reached without a row when the record's class isn't in the table, or when more records share
    // a class than there are rows for it.
    if (!chosen) continue;
    loaded.set(chosen->index);
    chosen->load(entity, *record);
  }
}

}  // namespace mirrowen
