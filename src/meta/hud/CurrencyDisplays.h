#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "ui/effects/CurrencyDisplay.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/effects/UIFlyTargetComponent.h"

namespace mirrowen {

// The counters of what the player owns, one class for each so that templates can name them.
class PlayerCurrencyDisplay : public AbstractCurrencyDisplay {
 protected:
  virtual CurrencyId currency() const = 0;
  StatValueWithOffset* GetCurrencyValue() override;
};

template <CurrencyId id>
class CurrencyDisplayOf : public PlayerCurrencyDisplay {
 protected:
  CurrencyId currency() const override { return id; }
};

class CoinsCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::Coins> {
 public:
  static const ComponentType Type;
};

// Leads to the bank, where it has a plus sign.
class GemsCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::Gems> {
 public:
  static const ComponentType Type;

  bool m_tapShowsBank = true;
  Weak<SceneObject> m_plusSignImage;

  // The button.
  void OnTapped();
  void Flash();

 protected:
  void DoPlace() override;
};

// The energy of the board in front, or else of the main board. What is given of it flies here.
class EnergyCurrencyDisplay final : public PlayerCurrencyDisplay {
 public:
  static const ComponentType Type;

  // Whatever board is in front.
  bool m_onlyMainBoard = false;

  // The button.
  void ShowEnergyPopup();

 protected:
  CurrencyId currency() const override;
  void DoShow() override;
  void DoCompleteHide() override;

 private:
  void followBoard();
};

class HeartsCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::Hearts> {
 public:
  static const ComponentType Type;
  void Reinit() { Reinitialize(); }
};

class StarsCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::Stars> {
 public:
  static const ComponentType Type;
  Weak<SceneObject> m_starIcon;
  SceneObject* starIconTransform() const { return m_starIcon.get(); }
};

class PlayerLevelCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::Experience> {
 public:
  static const ComponentType Type;
};

class CollectionCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::CollectionPoints> {
 public:
  static const ComponentType Type;
  void Flash();
};

class ArcadeCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::LiveOpArcadePoints> {
 public:
  static const ComponentType Type;
};

class CustomerClashPointsCurrencyDisplay final
    : public CurrencyDisplayOf<CurrencyId::LiveOpCustomerClashPoints> {
 public:
  static const ComponentType Type;
};

class LiveOpEventPointsCurrencyDisplay final : public CurrencyDisplayOf<CurrencyId::LiveOpEventPoints> {
 public:
  static const ComponentType Type;
};

// In a note: that says which currency it counts.
class NotedCurrencyDisplay final : public PlayerCurrencyDisplay {
 public:
  static const ComponentType Type;
  CurrencyId m_currency = CurrencyId::None;

 protected:
  CurrencyId currency() const override { return m_currency; }
};

// Beside a counter: what is given of the currency flies there, while the counter is seen.
class CurrencyFlyTarget final : public UIFlyTargetComponent {
 public:
  static const ComponentType Type;

  CurrencyId currency = CurrencyId::None;

  // The counter shows another one now.
  void ChangeCurrency(CurrencyId shown);
  bool isInSight() override { return mirrowen::isInSight(GetTarget()); }
  // Counters don't come and go with what flies.
  void OnSequenceStart() override {}
  void OnRewardFlyQueueItemComplete() override {}

 protected:
  void OnShow() override;
  void OnHide() override;

 private:
  bool m_isTarget = false;
};

}  // namespace mirrowen
