// What saving costs the main thread: a player with 500 items on the board and a year of records.

#include <benchmark/benchmark.h>

#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/player/MapSaveRecords.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/PlayerBehaviourSaveRecords.h"
#include "save/records/player/RegistrySaveRecords.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "save/registry/RegistryModel.h"
#include "support/SavedGame.h"
#include "support/TemporaryFolder.h"

using namespace mirrowen;

namespace {

// A fixed moment, so that the times saved are the same in each run; the records below count their
// days from it.
const DateTime start = DateTime::fromUnixSeconds(1767225600);
const CmsId anyId("nameOfAnItem", Guid::unique());

// Gives each item a cell of its own in rows of seven: item 499 lands in column 2 of row 71, far
// below the nine rows of a full board. It is the amount to save that counts here.
std::vector<Ref<GameEntityDto>> items() {
  std::vector<Ref<GameEntityDto>> made;
  for (int i = 0; i < 500; ++i) {
    const auto item = make<GameEntityDto>();
    const auto identifier = make<GameEntityMergePathIdentifierDto>();
    identifier->m_pathId = "mergePathOfSomeItem";
    identifier->m_pathLevel = i % 12;
    item->m_identifier = identifier;
    const auto position = make<GridPositionComponentDto>();
    position->m_position = {i % 7, i / 7};
    item->m_components.push_back(position);
    // One item in five, 100 in all, carries three components instead of one.
    if (i % 5 == 0) {
      const auto inventory = make<GeneratorInventoryComponentDto>();
      inventory->m_items = i;
      const auto timer = make<ChargeTimerComponentDto>();
      timer->m_startTime = start;
      item->m_components.insert(item->m_components.end(), {inventory, timer});
    }
    made.push_back(item);
  }
  return made;
}

// Goes in through the model's own LoadFromDto, so that the two functions below only have to build
// a record.
template <class Dto>
void load(IPersistentModel& model, const Ref<Dto>& dto) {
  VeskVersionWrapper wrapper;
  wrapper.m_data = dto;
  model.LoadFromDto(wrapper);
  model.ForgetLoadedRecord();
}

// Starts from what the model itself writes, so that whatever is not replaced or extended here
// stays as it was. The cast is unchecked: this must be given the PlayerModel.
void fillPlayer(IPersistentModel& model) {
  // The result of SaveToDto lives until the end of this statement, so the new Ref holds the object
  // before the old one lets go.
  const auto dto = Ref(static_cast<PlayerModelDto*>(model.SaveToDto().get()));
  dto->m_mapUpgrades = make<MapUpgradeModelDto>();
  for (int i = 0; i < 500; ++i) {
    dto->m_mapUpgrades->m_activeUpgrades.push_back(make<MapUpgradeRecordDto>());
    dto->m_mapUpgrades->m_activeUpgrades.back()->m_upgrade = Guid::unique();
  }
  dto->m_schedule = make<ScheduleModelDto>();
  for (int i = 0; i < 365; ++i) {
    const auto occurrence = make<ScheduleOccurrenceDto>();
    occurrence->m_templateId = "nameOfAnEvent";
    occurrence->m_occurenceId = "nameOfAnEvent-" + std::to_string(i);
    occurrence->m_startSession = Guid::unique();
    dto->m_schedule->m_completedOccurrences.push_back(occurrence);
    const auto session = make<BehaviourSessionDto>();
    session->m_sessionId = Guid::unique();
    session->m_startTime = session->m_endTime = start + TimeSpan::fromDays(i);
    session->m_version = "1.0.0";
    // Unlike the upgrades and the schedule, the behaviour part is not made here; it has to come
    // with the record from SaveToDto.
    dto->m_behaviour->m_previousSessions.push_back(session);
  }
  load(model, dto);
}

// An offer a day, in which three products were seen, and a purchase a week.
void fillRegistry(IPersistentModel& model) {
  const auto dto = Ref(static_cast<RegistryModelDto*>(model.SaveToDto().get()));
  dto->m_monetisation = make<MonetisationRegistryDto>();
  // The index may be at most the number of objects so far: an equal one appends an object, a
  // larger one would reach past the end. The lists start empty and the calls below count up from
  // 0, so this holds.
  const auto add = [](std::vector<Ref<MonetisationRegistryObjectDto>>& objects, size_t index, auto record) {
    if (index == objects.size()) {
      objects.push_back(make<MonetisationRegistryObjectDto>());
      objects.back()->m_cmsDefinitionId = anyId;
    }
    record->m_structureId = anyId;
    objects[index]->m_records.push_back(record);
  };
  for (int day = 0; day < 365; ++day) {
    const DateTime date = start + TimeSpan::fromDays(day);
    const auto activation = make<MonetisationObjectActivationRecordDto>();
    activation->m_dateActivated = activation->m_dateSeen = activation->m_dateDeactivated = date;
    add(dto->m_monetisation->m_presentationRules, size_t(day % 30), activation);
    for (int i = 0; i < 3; ++i) {
      const auto seen = make<MonetisationObjectSeenRecordDto>();
      seen->m_timestamp = date;
      // Day 0 fills products 0 to 2, day 1 products 3 to 5, and day 30 begins again at 0. After a
      // year each of the 90 has 12 or 13 of these records.
      add(dto->m_monetisation->m_products, size_t((3 * day + i) % 90), seen);
    }
    if (day % 7) continue;
    const auto purchase = make<MonetisationObjectPurchasedRecordDto>();
    purchase->m_timestamp = date;
    purchase->m_valueInCents = 299;
    // Three products a day were added above, so this one exists already: on day 7 there are 24,
    // and the purchase goes to product 7.
    add(dto->m_monetisation->m_products, size_t(day % 90), purchase);
  }
  load(model, dto);
}

// Must stay under 1 ms. 0: a move on the board, 1: what a player does beside it, 2: the records.
void saving(benchmark::State& state) {
  TemporaryFolder folder;
  SavedGame game(folder.path);
  game.load();
  auto& gameplay = *game.models->find<GameplayModel>();
  gameplay.boards().defaultBoard().grid().SetEntityDtos(items());
  fillPlayer(*game.models->find<PlayerModel>());
  fillRegistry(*game.models->find<RegistryModel>());
  IPersistentModel* const models[] = {
      &gameplay, game.models->find<PlayerModel>(), game.models->find<RegistryModel>()};
  IPersistentModel& model = *models[state.range(0)];
  auto& storage = *IServiceManager::Find<ILocalStorageService>();
  size_t bytes = 0;
  for (auto _ : state) {
    // Only this call is timed. The frames for the request run while the timer is paused, so their
    // work does not count towards the main thread's cost of asking for a save.
    const auto request = storage.SaveModelLocal({Ref(&model)}).front();
    state.PauseTiming();
    bytes = size_t(request->GetResponseData().requiredSize);
    game.services.runFrames();
    state.ResumeTiming();
  }
  state.counters["bytes"] = double(bytes);
}
BENCHMARK(saving)->Arg(0)->Arg(1)->Arg(2)->Unit(benchmark::kMicrosecond);

}  // namespace
