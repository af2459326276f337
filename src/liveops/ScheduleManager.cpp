/*
 * Turns the delivered schedules into templates and occurrences, and remembers which occurrences
 * are in use or completed. Initialize loads them against the player's save and then listens for
 * changed conditions, which may give unused templates another segment. Use, Release and Complete
 * move an occurrence between the lists, keep its template's used flag in step and save. A
 * completed occurrence leaves the list of all occurrences, so the lookups no longer find it. The
 * player model must exist before anything is loaded.
 */
#include "liveops/ScheduleManager.h"

#include <algorithm>
#include <stdexcept>

#include "content/CMSService.h"
#include "content/framework/VeskJson.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/ScheduleSaveRecords.h"
#include "services/ITitleDataService.h"
#include "services/TitleDataPrefix.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {

void ScheduleManager::Initialize() {
  static const TitleDataPrefix prefix("liveOpSchedule");
  if (const auto* titleData = Injection::Get<ITitleDataProvider>()) {
    for (const auto& [name, json] : titleData->TryGetRepeatedTitleData(prefix)) {
      // Caught for each key by itself, so one broken schedule doesn't keep the others from
      // loading.
      try {
        load(json);
      } catch (const std::exception& e) {
        Log::Exception("Unable to deserialize scheduler data from key " + prefix.value() + ":" + name, e);
      }
    }
  }
  if (auto* conditions = Injection::Get<ConditionUpdater>()) {
    conditions->AddConditionUpdater(*this,
                                    ConditionUpdater::Progression | ConditionUpdater::Currency |
                                        ConditionUpdater::FeatureFlag | ConditionUpdater::EndOfContent |
                                        ConditionUpdater::LiveOp,
                                    [this] { EvaluateConditions(); });
  }
}

void ScheduleManager::Destroy() {
  // Taken off first, so that no change of conditions reaches the lists while they are emptied.
  if (auto* conditions = Injection::Get<ConditionUpdater>()) conditions->RemoveConditionUpdater(*this);
  m_allTemplates.clear();
  m_allOccurrences.clear();
  m_usedOccurrences.clear();
  m_completedOccurrences.clear();
}

void ScheduleManager::load(const std::string& json) {
  ScheduleDeliveryData schedule;
  VeskJson::Read(schedule, json);
  const Ref<LiveOpScheduleTemplateDefinition> definition(
      dynamic_cast<LiveOpScheduleTemplateDefinition*>(schedule.m_template.get()));
  // Templates of another kind and schedules without dates are passed over silently. A missing or
  // repeated id throws instead, and Initialize logs it.
  if (!definition || schedule.m_occurrences.empty()) return;
  if (definition->m_id.empty()) throw std::runtime_error("The schedule has no id.");
  const auto isSame = [&](const auto& other) { return other->id() == definition->m_id; };
  // The first schedule with an id stays. This is checked before the registry is passed on and
  // before anything is added, so a refused one leaves the lists untouched.
  if (std::ranges::any_of(m_allTemplates, isSame)) {
    throw std::runtime_error("There is a schedule " + definition->m_id + " already.");
  }
  CMSService::SharedRegistry().PropagateRegistry(schedule);
  const auto forWhom = make<LiveOpScheduleTemplate>(definition);
  m_allTemplates.push_back(forWhom);
  addOccurrences(schedule, forWhom);
}

// The record of that occurrence, the last one first; or null.
static const ScheduleOccurrenceDto* findRecord(const ScheduleModel::Occurrences& records,
                                               const LiveOpScheduleOccurrence& occurrence) {
  const auto found = std::find_if(records.rbegin(), records.rend(), [&](const auto& record) {
    // Both ids have to match, so two schedules may each have an occurrence "1".
    return record->m_templateId == occurrence.TemplateId() &&
           record->m_occurenceId == occurrence.OccurrenceId();
  });
  return found == records.rend() ? nullptr : found->get();
}

void ScheduleManager::addOccurrences(const ScheduleDeliveryData& schedule,
                                     const Ref<LiveOpScheduleTemplate>& forWhom) {
  const ScheduleModel& saved = Injection::Get<PlayerModel>()->schedule;
  for (const Ref<AbstractScheduleOccurrenceDefinition>& definition : schedule.m_occurrences) {
    if (!definition) continue;
    const auto occurrence = make<LiveOpScheduleOccurrence>(definition, forWhom);
    // A completed occurrence is kept for IsCompleted but isn't offered again. With 1 completed, 2
    // in use and 3 new, the completed list gets 1, the used list 2, and the list of all gets 2 and
    // 3.
    if (findRecord(saved.GetCompletedOccurrences(), *occurrence)) {
      m_completedOccurrences.push_back(occurrence);
      continue;
    }
    const auto* used = forWhom->IsUsed() ? nullptr : findRecord(saved.GetUsedOccurrences(), *occurrence);
    // The player keeps the segment that the event began with, whatever the conditions say now. If
    // the template doesn't accept it, the occurrence is still available but not in use.
    if (used && forWhom->UseSegment(used->m_segmentId)) m_usedOccurrences.push_back(occurrence);
    m_allOccurrences.push_back(occurrence);
  }
}

void ScheduleManager::EvaluateConditions() {
  bool hasChanged = false;
  for (const Ref<LiveOpScheduleTemplate>& forWhom : m_allTemplates) {
    // A template in use is skipped, so its segment can't change under a running event. The others
    // are all evaluated, even after one has changed.
    if (!forWhom->IsUsed()) hasChanged |= forWhom->Evaluate();
  }
  auto* conditions = Injection::Get<ConditionUpdater>();
  // Told only after a real change, and once for all templates together.
  if (hasChanged && conditions) conditions->EvaluateScheduleUpdaters();
}

std::vector<LiveOpScheduleOccurrence*> ScheduleManager::GetScheduleOccurrences() const {
  std::vector<LiveOpScheduleOccurrence*> found;
  for (const Ref<LiveOpScheduleOccurrence>& occurrence : m_allOccurrences) {
    // Without a segment the schedule isn't for this player at present. The pointers are borrowed
    // from the list, and Complete or Destroy may end them.
    if (occurrence->Template().CurrentSegment()) found.push_back(occurrence.get());
  }
  return found;
}

std::vector<ScheduleManager::Schedule> ScheduleManager::GetAllScheduleWrapperData() const {
  std::vector<Schedule> schedules;
  for (const Ref<LiveOpScheduleTemplate>& forWhom : m_allTemplates) {
    // Templates without a segment are included here, and so are those with no occurrence left,
    // which get an empty list.
    schedules.push_back({*forWhom, {}});
    for (const Ref<LiveOpScheduleOccurrence>& occurrence : m_allOccurrences) {
      if (&occurrence->Template() == forWhom.get()) schedules.back().occurrences.push_back(occurrence.get());
    }
  }
  return schedules;
}

LiveOpScheduleOccurrence* ScheduleManager::FindNextEndOfContentEvent(DateTime now) const {
  LiveOpScheduleOccurrence* next = nullptr;
  for (LiveOpScheduleOccurrence* occurrence : GetScheduleOccurrences()) {
    // A negative gate means none. An occurrence may have started already, but one that ends
    // exactly now is over. With A from 1 to 5 and B from 3 to 9, the answer is A at 4 and B at 5.
    if (occurrence->ContentGate() < 0 || occurrence->EndTime() <= now) continue;
    // With equal starts the one found first stays.
    if (!next || occurrence->StartTime() < next->StartTime()) next = occurrence;
  }
  return next;
}

LiveOpScheduleOccurrence* ScheduleManager::FindOccurrence(const ScheduleOccurrenceDto* record) const {
  if (!record) {
    Log::MessageRelease("Cannot find occurrence, provided null occurrence.");
    return nullptr;
  }
  for (const Ref<LiveOpScheduleOccurrence>& occurrence : m_allOccurrences) {
    if (occurrence->TemplateId() == record->m_templateId &&
        occurrence->OccurrenceId() == record->m_occurenceId) {
      return occurrence.get();
    }
  }
  // Looked up for the log alone, to tell a missing template from a missing date.
  const bool isDelivered = std::ranges::any_of(
      m_allTemplates, [&](const auto& forWhom) { return forWhom->id() == record->m_templateId; });
  Log::MessageRelease("Cannot find occurrence for templateId=" + record->m_templateId +
                      ", occurrenceId=" + record->m_occurenceId + " ." +
                      (isDelivered ? "" : " Schedule Template data not found."));
  return nullptr;
}

static bool contains(const std::vector<Ref<LiveOpScheduleOccurrence>>& list,
                     const LiveOpScheduleOccurrence& occurrence) {
  // Compares the objects themselves, where IsCompleted goes by their ids.
  return std::ranges::any_of(list, [&](const auto& other) { return other.get() == &occurrence; });
}

void ScheduleManager::Use(LiveOpScheduleOccurrence& occurrence) {
  // A second call changes nothing and doesn't save.
  if (contains(m_usedOccurrences, occurrence)) return;
  m_usedOccurrences.emplace_back(&occurrence);
  // From here on EvaluateConditions leaves the template's segment alone.
  occurrence.Template().SetUsed(true);
  save();
}

void ScheduleManager::release(LiveOpScheduleOccurrence& occurrence) {
  // Has to go before the flag is worked out, or the occurrence would count itself. With 1 and 2 of
  // one template in use, releasing 1 keeps the template used, and releasing 2 frees it. Saving is
  // left to the callers, so that Complete does it once.
  std::erase(m_usedOccurrences, &occurrence);
  occurrence.Template().SetUsed(std::ranges::any_of(
      m_usedOccurrences, [&](const auto& other) { return &other->Template() == &occurrence.Template(); }));
}

void ScheduleManager::Release(LiveOpScheduleOccurrence& occurrence) {
  if (!contains(m_usedOccurrences, occurrence)) return;
  release(occurrence);
  save();
}

bool ScheduleManager::IsCompleted(const LiveOpScheduleOccurrence& occurrence) const {
  return std::ranges::any_of(m_completedOccurrences, [&](const auto& other) {
    // Goes by ids, so that another object for the same date counts as completed too.
    return other->TemplateId() == occurrence.TemplateId() &&
           other->OccurrenceId() == occurrence.OccurrenceId();
  });
}

void ScheduleManager::Complete(LiveOpScheduleOccurrence& occurrence) {
  // The lists may hold the last references, and the occurrence is still needed after it was erased
  // from them. It needn't have been in use: one that is in none of the lists is recorded as
  // completed as well.
  const Ref<LiveOpScheduleOccurrence> held(&occurrence);
  release(occurrence);
  if (!contains(m_completedOccurrences, occurrence)) m_completedOccurrences.push_back(held);
  std::erase(m_allOccurrences, held);
  save();
}

void ScheduleManager::save() const {
  const auto toRecords = [](const Occurrences& occurrences) {
    ScheduleModel::Occurrences records;
    for (const Ref<LiveOpScheduleOccurrence>& occurrence : occurrences)
      records.push_back(occurrence->ToDto());
    return records;
  };
  // Both lists are handed over together, so a completed occurrence passes from one to the other in
  // a single step.
  Injection::Get<PlayerModel>()->schedule.SetOccurrences(toRecords(m_usedOccurrences),
                                                         toRecords(m_completedOccurrences));
}

}  // namespace mirrowen
