/*
 * Picks one survey at a time from the backend's title data and asks it in the town when things
 * have calmed down. The manager builds its list once, and changes in the watched conditions make
 * it look for a due survey, which it holds as pending and announces by event. The task hears that
 * event, waits for quiet and opens the popup. The player's answer comes back to the manager, which
 * saves the status and frees the place for another survey. Statuses live in the player's save, so
 * they outlast the objects here.
 */
#include "meta/surveys/InGameSurveyManager.h"

#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/BackendDataKey.h"
#include "content/data/settings/InGameSurveys.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/framework/VeskJson.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "meta/surveys/SurveyPopups.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/SurveySaveRecords.h"
#include "services/ITitleDataService.h"
#include "state/conditions/ConditionContextObject.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

static constexpr const char* surveyPrefix = "ingameSurvey";

// ---- A question

static SurveyModel& savedSurveys() { return Injection::Need<PlayerModel>().surveys; }

// The text is read twice: once into the definition, and once as raw JSON to see whether the
// trigger list was there at all. The list may stand directly under its key or inside a "$values"
// wrapper. An error in either reading is logged and gives null, so one malformed entry doesn't
// stop the others from loading.
Ref<InGameSurvey> InGameSurvey::Create(const std::string& dataKey, const std::string& dataString) {
  const auto survey = make<InGameSurvey>();
  survey->m_id = GetIdFromDataKey(dataKey, surveyPrefix);
  survey->m_definition = make<InGameSurveyDefinition>();
  if (survey->m_id.empty()) return nullptr;
  try {
    VeskJson::Read(*survey->m_definition, dataString);
    // One without such a list waits for nothing, and is never asked.
    const Json data = Json::parse(dataString);
    const Json& triggers = data["m_triggerConditions"];
    if (!survey->m_definition->m_enabled || !(triggers.isList() || triggers["$values"].isList()))
      return nullptr;
  } catch (const std::exception& error) {
    Log::Exception("Unable to deserialize InGameSurveyDefinition: ", error);
    return nullptr;
  }
  CMSService::SharedRegistry().PropagateRegistry(*survey->m_definition);
  return survey;
}

const SurveyOfferDto* InGameSurvey::GetPlayerOffer() const { return savedSurveys().GetSurveyOffer(m_id); }

void InGameSurvey::SetStatus(SurveyTriggerStatus status) const {
  savedSurveys().SetSurveyStatus(m_id, status);
}

int32_t InGameSurvey::GetOccurrenceCount() const {
  const SurveyOfferDto* offer = GetPlayerOffer();
  return offer ? offer->m_offeredCount : 0;
}

DateTime InGameSurvey::GetLastOccurrenceDate() const {
  const SurveyOfferDto* offer = GetPlayerOffer();
  return offer ? offer->m_lastOfferedTime : DateTime();
}

// ---- All of them

void InGameSurveyManager::Initialize() {
  // The list is filled before the updater is registered, so that an evaluation it sets off finds
  // the surveys.
  FetchTitleDataSurveys();
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this,
      ConditionUpdater::Progression | ConditionUpdater::LiveOp | ConditionUpdater::EndOfContent |
          ConditionUpdater::FeatureFlag,
      [this] { EvaluateConditions(); });
}

void InGameSurveyManager::Destroy() {
  m_pendingSurvey.reset();
  m_cachedSurveys.clear();
}

// Appends without clearing, so a second call without Destroy in between would list each survey
// twice. A missing provider simply leaves the list empty.
void InGameSurveyManager::FetchTitleDataSurveys() {
  const auto* titleData = Injection::Get<ITitleDataProvider>();
  if (!titleData) return;
  for (const auto& [key, text] : titleData->GetAllTitleData()) {
    if (!key.starts_with(surveyPrefix)) continue;
    if (const auto survey = InGameSurvey::Create(key, text)) m_cachedSurveys.push_back(survey);
  }
}

void InGameSurveyManager::EvaluateConditions() {
  // While one survey is pending, no other is looked for. A change of conditions can't replace the
  // question the player is about to see.
  if (m_pendingSurvey || !FeatureModel::IsFeatureActive(GameFeature::Settings_InGameSurveys)) return;
  m_pendingSurvey = ResolveSurveys();
  // The survey is stored before the event is raised, so listeners already find it through
  // pendingSurvey().
  if (m_pendingSurvey) onSurveyReady.raise(*m_pendingSurvey);
}

// One that was due stays so, whatever its conditions say now.
static bool isDue(InGameSurvey& survey) {
  const auto hold = [](const auto& conditions) {
    return DataConditionalResolver::Instance().Resolve(conditions, ResolveLogic::All);
  };
  const SurveyOfferDto* offer = survey.GetPlayerOffer();
  if (!offer) return hold(survey.definition().m_triggerConditions);
  // Without a saved offer the trigger conditions decide, above. A Pending one is due, an Accepted
  // one never is, and only a Declined one goes on to the resurfacing conditions.
  if (offer->m_triggerStatus != SurveyTriggerStatus::Declined)
    return offer->m_triggerStatus == SurveyTriggerStatus::Pending;
  const auto& again = survey.definition().m_resurfacingConditions;
  // Offers this survey's count and last date to the conditions resolved below, so it must stay
  // alive until they have been.
  const ConditionContextObject<IRepeatingTimeSpanSourceTarget> context(survey);
  // An empty list means that a declined survey doesn't come back. It is tested by itself, so the
  // resolver's answer for an empty list doesn't matter.
  if (again.empty() || !hold(again)) return false;
  survey.SetStatus(SurveyTriggerStatus::Pending);
  return true;
}

// The last one wins; the others wait for their turn.
Ref<InGameSurvey> InGameSurveyManager::ResolveSurveys() const {
  Ref<InGameSurvey> found;
  // The loop doesn't stop at the first match, because isDue also turns declined surveys back to
  // Pending. If A and C are due, C is returned, and a resurfaced A is still Pending at a later
  // evaluation.
  for (const Ref<InGameSurvey>& survey : m_cachedSurveys) {
    if (isDue(*survey)) found = survey;
  }
  // Saving this keeps the chosen survey due after a restart, even if its trigger conditions have
  // lapsed by then.
  if (found) found->SetStatus(SurveyTriggerStatus::Pending);
  return found;
}

void InGameSurveyManager::ShowPopup(InGameSurvey& survey) const {
  Injection::Need<MoravelUIPopupController>().ShowPopup<InGameSurveyPopup>(
      assetGuid(CMS::settings()->m_inGameSurveySettings->m_popup), about(survey));
}

void InGameSurveyManager::SavePlayerActionAndClearSurvey(InGameSurvey& survey, bool accepted) {
  // Nothing new is chosen here. The next survey has to wait for the next call of
  // EvaluateConditions.
  survey.SetStatus(accepted ? SurveyTriggerStatus::Accepted : SurveyTriggerStatus::Declined);
  m_pendingSurvey.reset();
}

void InGameSurveyTask::Enter() {
  auto& surveys = Injection::Need<InGameSurveyManager>();
  surveys.onSurveyReady.add(*this, [this](InGameSurvey& survey) { SurveyReadyCallback(survey); });
  // The event is raised once per pending survey, so one that became due before this subscription
  // would be missed without this look.
  if (InGameSurvey* due = surveys.pendingSurvey()) SurveyReadyCallback(*due);
}

// The wait runs on by itself, with nobody awaiting it. It gets a weak pointer, so waiting doesn't
// keep the survey alive.
void InGameSurveyTask::SurveyReadyCallback(InGameSurvey& survey) { (void)askInQuiet(Weak(&survey)); }

Async<> InGameSurveyTask::askInQuiet(Weak<InGameSurvey> due) {
  // What else a morning brings goes first. Meanwhile the town may be built anew.
  const TimeSpan quiet = TimeSpan::fromSeconds(5);
  const Weak priorities(&Injection::Need<MetaPriorityManager>());
  const auto& clock = Injection::Need<Clock>();
  const TimeSpan since = clock.steadyNow();
  // Counts from the later of the start of the wait and the last busy moment. Started at 100 with
  // the last activity at 98, it ends at 105; activity at 103 moves that to 108. The weak pointer
  // is tested each frame, before it is used.
  while (priorities && clock.steadyNow() - std::max(since, priorities->LastBusy()) < quiet)
    co_await Injection::Need<World>().nextFrame;
  if (!priorities) co_return;
  // Not between an event's invitation and its first scene.
  priorities->WhenQuiet(*this, 0, MetaIdleFlags::Idle, [this, priorities, due] {
    // Or it is asked when the town opens the next time. Nobody is questioned twice in a row.
    if (!due || m_hasAsked || !priorities->MayTell()) return;
    m_hasAsked = true;
    Injection::Need<InGameSurveyManager>().ShowPopup(*due);
  });
}

}  // namespace mirrowen
