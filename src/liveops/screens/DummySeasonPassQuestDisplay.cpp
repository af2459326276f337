/*
 * Puts an example quest of the running season into its own object when it is enabled. The
 * definition comes from the seasonal or the daily quests feature, while the quest and its record
 * are made here, so the progress shown is the one set on the component.
 */
#include "liveops/screens/DummySeasonPassQuestDisplay.h"

#include "content/data/currency/CurrencyAmount.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/screens/SeasonPassCells.h"
#include "liveops/screens/SeasonPassQuestPopups.h"
#include "meta/quests/Quest.h"
#include "save/records/player/QuestSaveRecords.h"

namespace mirrowen {

SCREEN_TYPE(DummySeasonPassQuestDisplay,
            Component,
            (m_useSeasonalQuests, m_usePremiumQuests, m_progressPercent))

DummySeasonPassQuestDisplay::~DummySeasonPassQuestDisplay() = default;

void DummySeasonPassQuestDisplay::onEnabled() {
  // Made only once, however often the object is enabled. If no season or definition was found,
  // m_quest stays empty and the next enabling tries again.
  if (m_quest) return;
  ILiveOpEvent* season = RunningEventWith<SeasonPassLiveOpFeature>();
  if (!season)
    return Log::Error("Trying to display a dummy season pass quest without an active season pass event");
  const QuestsLiveOpFeature* quests = nullptr;
  if (m_useSeasonalQuests) {
    quests = season->TryGetFeatureProcessor<SeasonalQuestsLiveOpFeature>();
  } else {
    quests = season->TryGetFeatureProcessor<DailyQuestsLiveOpFeature>();
  }
  const QuestDefinition* example = quests ? quests->GetDummyQuest(m_usePremiumQuests) : nullptr;
  if (!example)
    return Log::Message(
        "Trying to display a dummy season pass quest but couldn't find a valid quest definition");
  m_quest = make<Quest>(*example, make<QuestDto>(), CurrencyId::SeasonPassPoint);
  m_quest->record()->m_isPremiumQuest = m_usePremiumQuests;
  // Needs the quest first, as the target comes from it. Fractions are cut off: 0.5 of a target of
  // 5 gives 2.
  m_quest->record()->m_progress = int32_t(m_progressPercent * float(m_quest->target()));
  SeasonPassQuestCell* cell = makeQuestCell(*season, *m_quest, object());
  if (cell) cell->Initialise(*m_quest, nullptr);
}

}  // namespace mirrowen
