/*
 * Turns the generators that the player owns into an effort for each item they lead to. The levels
 * owned come from the saved grid or from the live entities; calculate adds those in storage, keeps
 * the best of each path and gathers their outputs by the path they feed. Then rate writes a record
 * for each level of such a path and follows items that are generators themselves. Each run starts
 * from nothing, so records are not carried over from one to the next.
 */
#include "board/items/ItemEffortModel.h"

#include <algorithm>
#include <cmath>

#include "board/GameEntityDtoUtil.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/GridManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemEffortSettings.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

const ItemEffortSettings& settings() {
  static const ItemEffortSettings none;
  const GameplayDatabase* content = CMS::gameplay();
  return content && content->m_itemEffortSettings ? *content->m_itemEffortSettings : none;
}

// So many generators of a path are thought to be used.
size_t limitOf(const MergePath& path) {
  for (const auto& entry : settings().m_generatorLimits) {
    const GameplayMergePathDefinition* definition = entry ? entry->m_genPath.value() : nullptr;
    // A negative limit becomes 0 before the cast, which would otherwise make it a huge number.
    if (definition && definition->id() == path.id()) return size_t(std::max(0, entry->m_limit));
  }
  // Generators of a path that has no limit set are not counted at all.
  return 0;
}

BoardManager* mainBoard() { return Injection::Need<MultipleBoardsManager>().defaultBoardManager(); }

// Finds the list of a path or appends an empty one. The reference is good only until another path
// is appended, so use it at once.
template <class T>
std::vector<T>& listOf(std::vector<std::pair<MergePath*, std::vector<T>>>& lists, MergePath* path) {
  const auto known = std::ranges::find(lists, path, [](const auto& list) { return list.first; });
  return known == lists.end() ? lists.emplace_back(path, std::vector<T>()).second : known->second;
}

bool isMainBoardReady() {
  const auto& handler = Injection::Need<IGridHandler>();
  const IBoardManager* board = handler.isReady() ? handler.boardManager() : nullptr;
  return board && board->boardId() == BoardId(BoardId::Default);
}

}  // namespace

// A type other than energy or cooldown gets the sum of both.
float ItemEffortRecord::GetEffortFromSetting(OrderEffortType type) const {
  if (type == OrderEffortType::Energy) return energyEffort;
  return type == OrderEffortType::Cooldown ? cooldownEffort : effort();
}

void ItemEffortModel::Initialize() {
  if (BoardManager* board = mainBoard()) {
    board->onInitialised.add(*this, [this](BoardManager& board) { collectFromSave(board); });
    // The board may have been initialised before this model, and then the event above would come
    // too late.
    if (board->isInitialized()) collectFromSave(*board);
  }
  const auto lookAgain = [this] {
    // While another board is in play the records stay as they were.
    if (isMainBoardReady()) collectFromBoard();
  };
  Injection::Need<IGridHandler>().onHandlerReady.add(*this, [lookAgain](IGridHandler&) { lookAgain(); });
  m_generatorGroup = &Injection::Need<Contexts>().game().GetGroup(
      GameMatcher()
          .AllOf<DefinitionComponent, GeneratorComponent, MergeLevelComponent>()
          .NoneOf<DeadComponent, GeneratorTemporary>());
  m_generatorGroup->onEntityAdded.add(*this, [lookAgain](auto&, const auto&) { lookAgain(); });
  m_generatorGroup->onEntityRemoved.add(*this, [lookAgain](auto&, const auto&) { lookAgain(); });
}

// The pointer holds only until the next calculation, which clears the map.
const ItemEffortRecord* ItemEffortModel::TryGetEffortRecord(const GameEntityDefinition& item) const {
  const auto found = m_effortRecords.find(item.id());
  return found == m_effortRecords.end() ? nullptr : &found->second;
}

// ---- The player's generators

void ItemEffortModel::addGenerator(Levels& levels, const GameEntityDefinition* item) const {
  // The saved grid and the storage hold items of all kinds, so what is no lasting generator is
  // sorted out here.
  if (!item || !item->HasComponentDefinition<GeneratorComponent::Definition>() ||
      item->HasComponentDefinition<GeneratorTemporary::Definition>()) {
    return;
  }
  MergePath* path = Injection::Need<GameMergeModel>().GetPath(*item);
  if (path) listOf(levels, path).push_back(path->GetLevelNumber(*item));
}

void ItemEffortModel::collectFromSave(BoardManager& board) {
  Levels levels;
  for (const Ref<GameEntityDto>& item : board.grid()->GetEntityDto()) {
    addGenerator(levels, GameEntityDtoUtil::FindGameEntityDefinition(item.get()));
  }
  calculate(std::move(levels));
}

void ItemEffortModel::collectFromBoard() {
  Levels levels;
  for (const GameEntity* item : m_generatorGroup->GetEntities()) addGenerator(levels, item->definition());
  calculate(std::move(levels));
}

// ---- What they bring

void ItemEffortModel::calculate(Levels levels) {
  // Cleared first: each early return below leaves no records rather than outdated ones.
  m_effortRecords.clear();
  const BoardManager* board = mainBoard();
  if (!board) return;
  // Storage is added here, so that both ways of collecting include it.
  for (const InventorySlot* slot : board->inventory()->GetAllInventorySlots()) {
    addGenerator(levels, GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get()));
  }
  const CurrencyStat* energy = Injection::Need<CurrencyManager>().GetCurrency(board->energyType());
  m_maxEnergy = energy ? energy->config().m_maxValue.GetInContext() : 0;
  // rate divides by this maximum.
  if (m_maxEnergy <= 0) return;

  ByPath<Output> outputs;
  const auto& model = Injection::Need<GameMergeModel>();
  for (auto& [path, owned] : levels) {
    // The best ones.
    std::ranges::sort(owned, std::greater<>());
    // With levels 1, 4 and 2 owned and a limit of 2, the generators of levels 4 and 2 count.
    for (size_t i = 0; i < std::min(limitOf(*path), owned.size()); ++i) {
      const GameEntityDefinition* generator = path->GetDefinitionAtLevel(owned[i]);
      for (const auto& [outputPath, output] : outputsOf(generator, model)) {
        listOf(outputs, outputPath).push_back(output);
      }
    }
  }
  // Waits until all outputs are gathered, because rate needs the number of generators that share a
  // path.
  for (const auto& [path, ofPath] : outputs) {
    for (const Output& output : ofPath) rate(*path, output, int32_t(ofPath.size()), nullptr);
  }
}

std::vector<std::pair<MergePath*, ItemEffortModel::Output>> ItemEffortModel::outputsOf(
    const GameEntityDefinition* generator, const GameMergeModel& model) {
  std::vector<std::pair<MergePath*, Output>> outputs;
  const auto* level1 = generator ? generator->GetComponentDefinition<Lvl1Output::Definition>() : nullptr;
  const auto* component =
      generator ? generator->GetComponentDefinition<GeneratorComponent::Definition>() : nullptr;
  if (!level1 || !component) return outputs;
  for (const Ref<Lvl1OutputObjectData>& entry : level1->m_output) {
    const GameplayMergePathDefinition* definition = entry ? entry->m_mergePath.value() : nullptr;
    MergePath* path = definition ? model.GetPath(*definition) : nullptr;
    // rate divides by the expected value and by the capacity, so entries where either is zero or
    // less must not get through.
    if (!path || entry->m_lvl1ExpectedValue <= 0 || component->m_inventoryCapacity < 1) continue;
    outputs.emplace_back(path,
                         Output{entry->m_lvl1ExpectedValue,
                                component->m_inventoryCapacity,
                                component->m_energyCost,
                                float(component->m_rechargeTime.totalSeconds() / 60)});
  }
  return outputs;
}

// Walks up the chain of parents and compares paths by address.
bool ItemEffortModel::Parent::isAmong(const Parent* parents, const MergePath& path) {
  return parents && (parents->path == &path || isAmong(parents->parent, path));
}

// Two of one level make one of the next: a level takes twice the work of the one before.
void ItemEffortModel::rate(MergePath& path, const Output& output, int32_t count, const Parent* parent) {
  const auto session = float(settings().m_sessionLength.totalSeconds() / 60);
  const float sessionMinutes = session > 0 ? session : 1;
  const float multiplier = settings().m_effortMultiplier;
  const auto& model = Injection::Need<GameMergeModel>();
  for (int32_t level = 0; level < path.LevelCount(); ++level) {
    GameEntityDefinition* item = path.GetDefinitionAtLevel(level);
    if (!item) continue;
    const auto pieces = float(std::pow(2.0, level));
    // Level 3 takes 8 pieces. With a capacity of 4, 30 minutes of recharge, a session of 60 and a
    // multiplier of 1, that is 8 / 4 * 30 / 60 = 1 session of waiting.
    float cooldown =
        pieces / float(output.inventoryCapacity) * output.rechargeMinutes / sessionMinutes * multiplier;
    // The share of a full energy bar: 8 pieces at an expected value of 2 and a cost of 1, with a
    // maximum of 100, give 8 / 2 * 1 / 100 = 0.04.
    float energy = multiplier * (pieces / output.expectedValue * float(output.energyCost) / m_maxEnergy);
    if (parent) {
      // A parent that is used up after 3 items must be had 3 times for 8 pieces, as 8 / 3 is
      // rounded up. One with capacity 0 is paid for once.
      const float parents = parent->capacity > 0 ? std::ceil(pieces / float(parent->capacity)) : 1;
      cooldown += parents * parent->cooldownEffort;
      energy += parents * parent->energyEffort;
    }

    ItemEffortRecord& record = m_effortRecords[item->id()];
    record.definition = item;
    // Generators of one path recharge side by side, so the largest share counts and not the sum:
    // waits of 1 and 2 from two generators give max(0.5, 1) = 1.
    record.cooldownEffort = std::max(record.cooldownEffort, cooldown / float(count));
    // Shares add up to the average: 0.2 and 0.4 from two generators give 0.1 + 0.2 = 0.3. A single
    // source replaces what was there.
    record.energyEffort = count < 2 ? energy : record.energyEffort + energy / float(count);

    const auto* temporary = item->GetComponentDefinition<GeneratorTemporary::Definition>();
    // Takes the efforts from the record, which may hold more than this one output. It lives on the
    // stack, and the chain is valid because the nested calls end before it does.
    const Parent asParent{
        &path, record.cooldownEffort, record.energyEffort, temporary ? temporary->m_limit : 0, parent};
    for (const auto& [further, furtherOutput] : outputsOf(item, model)) {
      // Generators may lead back to where they come from.
      if (!Parent::isAmong(&asParent, *further)) rate(*further, furtherOutput, 1, &asParent);
    }
  }
}

}  // namespace mirrowen
