#pragma once

#include "content/data/currency/CurrencyDatabase.h"
#include "foundation/EventDispatcher.h"
#include "store/IBank.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AssetImage;
class GameEntity;
class GameEntityDefinition;
class RewardImageDisplay;
class TimerNotEnoughGemsContext;
struct UILayerDefinition;

// On the shell's bus: who stands in the shop and lacks gems is led to them.
struct NotEnoughGemsForBankItemEvent : IEvent {};

// Says how many gems are missing, and for what, and leads to the shop.
class NotEnoughGemsPopupOld : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_missingGemsAmountLabel, m_contextLabel;
  // The price of what they are for, and that thing itself where it is an item of the board.
  Weak<Label> m_contextCostLabel;
  Weak<RewardImageDisplay> m_contextItem;
  Weak<AssetImage> m_contextImage;
  // Seen when they are for an item of the board that recharges.
  Weak<TimerNotEnoughGemsContext> m_timer;
  // The first is there while there is a shop to go to, the other one else.
  Weak<SceneObject> m_goToBankButton, m_okButton;

  void Setup(int32_t requiredAmount,
             int32_t cost,
             NotEnoughGemsContext context,
             const GameEntity* target,
             const GameEntityDefinition* item);
  // The buttons.
  virtual void OnGoToBankButton();
  void OnOkButton();

 protected:
  virtual bool canGoToBank() const;

  int32_t m_requiredAmount = 0;
};

// The same with what the shop has to offer: only gems that are enough.
class NotEnoughGemsPopup final : public NotEnoughGemsPopupOld, public IBankSectionCostFilterProvider {
 public:
  static const ComponentType Type;

  // What everybody calls who finds that there are not enough gems. `delta` is what is missing, with any sign.
  // They may be for something on the board, or for an item that is only for sale.
  static void ShowPopup(int32_t delta,
                        int32_t cost,
                        NotEnoughGemsContext context,
                        const UILayerDefinition* layer = nullptr,
                        const GameEntity* target = nullptr,
                        const GameEntityDefinition* item = nullptr);

  int32_t CostToFilter() const override { return m_requiredAmount; }
  mirrowen::CurrencyId CurrencyId() const override { return mirrowen::CurrencyId::Gems; }
  std::string Callout() const override;
  void OnGoToBankButton() override;

 protected:
  bool canGoToBank() const override;
  void DoShow() override;
  void DoCompleteClose() override;
};

}  // namespace mirrowen
