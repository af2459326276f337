/*
 * Keeps a sign with the event points that the price above it in the hierarchy would bring. On each
 * update GetScore looks for a tracker in the event that counts this kind of price, and sign and
 * text are touched only when the result changes.
 */
#include "liveops/screens/LiveOpScoreSign.h"

#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "liveops/features/LiveOpFeatures.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/quests/GameplayTracker.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpScoreSign, LiveOpView, (m_for, m_sign, m_text))

// 0 when the tracker counts other things.
template <class T>
static float multiplier(const AbstractTrackerDefinition& tracker) {
  const auto* prices = dynamic_cast<const T*>(&tracker);
  return prices ? prices->m_scoreMultiplier : 0;
}

static float multiplier(const AbstractTrackerDefinition& tracker, PriceKind kind) {
  // Gem spending counts with a multiplier of 1 for every kind of price, so this comes before the
  // kind is looked at.
  if (dynamic_cast<const GemSpendTrackerDefinition*>(&tracker)) return 1;
  switch (kind) {
    case PriceKind::Bubble:
      return multiplier<BubbleSpendTrackerDefinition>(tracker);
    case PriceKind::Generator:
      return multiplier<GeneratorSkipTrackerDefinition>(tracker);
    case PriceKind::Energy:
      return multiplier<EnergyPurchaseTrackerDefinition>(tracker);
    case PriceKind::StoreProduct:
      return multiplier<StoreItemSpendTrackerDefinition>(tracker);
  }
  return 0;
}

int32_t LiveOpScoreSign::GetScore() const {
  const auto* price = object().findAbove<CurrencyButtonContent>();
  const auto* points = feature<TrackerLiveOpFeature>();
  // It may still wait for its farewell.
  if (!price || !points || !liveOp()->IsRunningEventLogic()) return 0;
  for (const Ref<AbstractTrackerDefinition>& tracker : points->definition().m_trackers) {
    const float each = tracker ? multiplier(*tracker, m_for) : 0;
    // The first tracker with a multiplier above 0 decides alone; later ones aren't added.
    if (each > 0) return GetScoreForPrice(each, float(price->GetCost(CurrencyId::Gems)));
  }
  return 0;
}

void LiveOpScoreSign::update() {
  const int32_t score = GetScore();
  // m_score starts at -1, so a first score of 0 still differs and hides the sign.
  if (std::exchange(m_score, score) == score) return;
  m_sign->setActive(score > 0);
  m_text->m_text = "+" + std::to_string(score);
}

}  // namespace mirrowen
