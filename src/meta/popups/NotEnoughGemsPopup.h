#pragma once

#include "content/data/currency/CurrencyDatabase.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AssetImage;
class GameEntity;
class TimerNotEnoughGemsContext;
struct UILayerDefinition;

// Says how many gems are missing, and for what.
class NotEnoughGemsPopupOld final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_missingGemsAmountLabel, m_contextLabel;
  Weak<AssetImage> m_contextImage;
  // Seen when they are for an item of the board that recharges.
  Weak<TimerNotEnoughGemsContext> m_timer;

  void Setup(int32_t requiredAmount, NotEnoughGemsContext context, const GameEntity* target);
};

// What everybody calls who finds that there are not enough gems. `delta` is what is missing, with any sign.
struct NotEnoughGemsPopup {
  static void ShowPopup(int32_t delta,
                        int32_t cost,
                        NotEnoughGemsContext context,
                        const UILayerDefinition* layer = nullptr,
                        const GameEntity* target = nullptr);
};

}  // namespace mirrowen
