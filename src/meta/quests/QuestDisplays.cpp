/*
 * Fills the pictures and bars that show a quest on screen. QuestTargetPlaceholder loads the
 * template that the quest's tracker assets name, puts an instance in place of its former children
 * and lets the display found in it draw the target. The displays read the quest's trackers and
 * fill their items from these, with share laying out the ones that have a container.
 * QuestFeedbackCell joins such a placeholder with a progress bar, which it redraws on each
 * QuestUpdatedEvent.
 */
#include "meta/quests/QuestDisplays.h"

#include <algorithm>
#include <cmath>

#include "board/GameEvents.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/quests/QuestTrackerAssets.h"
#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/hud/ProgressBarReward.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/quests/GameplayTracker.h"
#include "meta/quests/Quest.h"

namespace mirrowen {

SCREEN_TYPE(BaseQuestTargetDisplay, Component, ())
SCREEN_TYPE(GameEntityQuestTargetDisplay, BaseQuestTargetDisplay, (m_itemTemplate, m_container))
SCREEN_TYPE(CurrencyQuestTargetDisplay, BaseQuestTargetDisplay, (m_itemTemplate, m_container, m_customer))
SCREEN_TYPE(MergePathQuestTargetDisplay, BaseQuestTargetDisplay, (m_firstItem, m_lastItem))
SCREEN_TYPE(QuestTargetPlaceholder, Component, ())
SCREEN_TYPE(QuestFeedbackCell, AbstractGameplayFeedbackCell, (m_target, m_progress, m_doneMark))

// As large as there is room for: one alone, two side by side, four in two rows. The last row is centred.
static void share(SceneObject& container) {
  // Counts all children, also those that were in the container before. Three items give 2 columns
  // and 2 rows; an empty container gives 0 columns, hence the guard against dividing by 0, and the
  // loop doesn't run.
  const auto& items = container.children();
  const int count = int(items.size()), columns = int(std::ceil(std::sqrt(float(count))));
  const int rows = (count + columns - 1) / std::max(columns, 1);
  for (int i = 0; i < count; ++i) {
    const int row = i / columns, inRow = std::min(count - row * columns, columns);
    // Half of the free columns goes to the left of a short row. The third of three items is alone
    // in row 1, so x is (0.5 + 0) / 2 = 0.25 and it spans 0.25 to 0.75.
    const float x = (float(columns - inRow) / 2 + float(i % columns)) / float(columns);
    // Anchors count from the bottom while rows count from the top: of two rows, row 0 starts at
    // 0.5 and row 1 at 0.
    const float y = 1 - float(row + 1) / float(rows);
    RectTransform& rect = *rectOf(*items[size_t(i)]);
    rect.m_anchorMin = {x, y};
    rect.m_anchorMax = {x + 1 / float(columns), y + 1 / float(rows)};
    // Without an offset or extra size, the item fills exactly the area between its anchors.
    rect.m_sizeDelta = rect.m_anchoredPosition = {};
  }
}

void GameEntityQuestTargetDisplay::CreateDisplay(const Quest& quest) {
  // Takes the first tracker that has targets, not simply the first; if none has, the container
  // stays as it is.
  const auto tracker = std::ranges::find_if(
      quest.trackers(), [](const auto& counting) { return !counting->targets().empty(); });
  if (tracker == quest.trackers().end()) return;
  for (const GameEntityDefinition* item : (*tracker)->targets())
    if (item) m_itemTemplate.instantiate(*m_container)->SetGameEntity(*item);
  share(*m_container);
}

// None for trackers that count something else.
static std::vector<CurrencyId> currenciesOf(const AbstractTrackerDefinition& tracker) {
  // Takes every entry that isn't null, also repeated currencies, so each gets a picture of its
  // own.
  if (const auto* earned = dynamic_cast<const CurrencyTrackerDefinition*>(&tracker)) {
    std::vector<CurrencyId> currencies;
    for (const Ref<CurrencyTrackerData>& data : earned->m_currencies)
      if (data) currencies.push_back(data->m_id);
    return currencies;
  }
  if (const auto* spent = dynamic_cast<const CurrencySpentTrackerDefinition*>(&tracker)) return {spent->m_id};
  if (const auto* owned = dynamic_cast<const CurrentCurrencyTrackerDefinition*>(&tracker))
    return {owned->m_id};
  if (dynamic_cast<const EnergyTrackerDefinition*>(&tracker)) return {CurrencyId::Energy};
  if (dynamic_cast<const GemSpendTrackerDefinition*>(&tracker)) return {CurrencyId::Gems};
  return {};
}

static bool isPaidByCustomers(const AbstractTrackerDefinition& tracker) {
  const auto* earned = dynamic_cast<const CurrencyTrackerDefinition*>(&tracker);
  return earned && std::ranges::any_of(earned->m_currencies, [](const Ref<CurrencyTrackerData>& data) {
           return data && std::ranges::any_of(data->m_validSources, [](const Ref<RewardSourceData>& source) {
                    return source && source->m_rewardSource == RewardSource::ProceduralCustomer;
                  });
         });
}

void CurrencyQuestTargetDisplay::CreateDisplay(const Quest& quest) {
  const AbstractTrackerDefinition* tracker =
      quest.trackers().empty() ? nullptr : &quest.trackers()[0]->definition();
  const auto currencies = tracker ? currenciesOf(*tracker) : std::vector<CurrencyId>();
  if (currencies.empty())
    return Log::Error("Trying to set CurrencyQuestTargetDisplay without CurrencyTrackerDefinition");
  for (const CurrencyId currency : currencies) m_itemTemplate.instantiate(*m_container)->SetReward(currency);
  share(*m_container);
  // The tracker can't be null here, since without one the list of currencies is empty and the
  // method has returned.
  m_customer->setActive(isPaidByCustomers(*tracker));
}

void MergePathQuestTargetDisplay::CreateDisplay(const Quest& quest) {
  // Its targets are the things of its paths, one path after the other.
  const auto* merged =
      quest.trackers().empty()
          ? nullptr
          : dynamic_cast<const MergePathTrackerDefinition*>(&quest.trackers()[0]->definition());
  const GameplayMergePathDefinition* path =
      merged && !merged->m_mergePaths.empty() ? merged->m_mergePaths[0].value() : nullptr;
  const auto items = path ? ExtractValues(path->m_items) : std::vector<GameEntityDefinition*>();
  // Only the ends of the first path are shown, so nulls in between don't matter. With a single
  // item, first and last are the same.
  if (items.empty() || !items.front() || !items.back())
    return Log::Error("Trying to set MergePathQuestTargetDisplay without MergePathTrackerDefinition");
  m_firstItem->SetGameEntity(*items.front());
  m_lastItem->SetGameEntity(*items.back());
}

void QuestTargetPlaceholder::Setup(const Quest& quest) {
  // Goes through a copy, because destroying a child may change the list it is in.
  for (const auto& former : std::vector(object().children())) former->destroy();
  const TrackerAssetDefinition* assets = quest.GetAssets();
  const Ref<Object> loaded =
      assets ? Injection::Need<Assets>().loadNow(assetGuid(assets->m_targetTemplate)) : nullptr;
  const auto* source = dynamic_cast<const Template*>(loaded.get());
  // Null covers both no assets and an asset that isn't a template. The former children are gone by
  // then, so the placeholder stays empty.
  if (!source) return;
  auto* display = source->instantiate(object()).find<BaseQuestTargetDisplay>();
  if (display) display->CreateDisplay(quest);
}

// The casts to Quest here and in UpdateVisuals are unchecked, so this cell may only be given to a
// quest.
void QuestFeedbackCell::Initialise(IFeedbackCellNotifier& owner) {
  m_showTime = CMS::quests()->m_feedbackShowTime;
  m_target->Setup(static_cast<const Quest&>(owner));
  AbstractGameplayFeedbackCell::Initialise(owner);
  // While it is there, it tells each step, also those too small to call it.
  hearMeta<GameEvents::QuestUpdatedEvent>(*this, [this](const auto&) { UpdateVisuals(); });
}

void QuestFeedbackCell::UpdateVisuals() {
  // The event's quest isn't looked at: an update of any quest redraws this cell from its own one,
  // which costs little and changes nothing if that is unchanged.
  const auto* quest = static_cast<const Quest*>(owner());
  if (!quest) return;
  m_progress->SetProgress(float(quest->target()), float(quest->progress()));
  m_doneMark->setActive(quest->state() == QuestState::Complete);
}

}  // namespace mirrowen
