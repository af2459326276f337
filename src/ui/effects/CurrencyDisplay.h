#pragma once

#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

class AbstractCurrencyDisplayComponent;
class StatValueWithOffset;

// A counter: shows a number of the player's, such as coins or energy. What exactly is seen is up to the
// components on its object, each of which shows one aspect. When one of them notices a change, all of them
// are brought up to date.
class AbstractCurrencyDisplay : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  StatValueWithOffset* statValue() const { return m_statValue.get(); }
  void SetValue(int64_t value);
  // Another stat is meant from now on.
  void Reinitialize();

 protected:
  virtual StatValueWithOffset* GetCurrencyValue() = 0;

  void DoPlace() override;
  void DoShow() override;
  void DoCompleteHide() override;

 private:
  friend class AbstractCurrencyDisplayComponent;

  void ActivateComponents();
  void ExecuteComponents();
  void DeactivateComponents();

  Weak<StatValueWithOffset> m_statValue;
  // Those that are active. One that comes later joins in when the display is next shown.
  std::vector<Weak<AbstractCurrencyDisplayComponent>> m_components;
};

class AbstractCurrencyDisplayComponent : public Component {
 public:
  static const ComponentType Type;

  AbstractCurrencyDisplay* currencyDisplay() const;
  StatValueWithOffset* statValue() const;
  bool isActive() const { return m_isActive; }

  // Has all components of the display show what is new.
  void DispatchChange();

 protected:
  // Before it is first activated.
  virtual void Initialize() {}
  // While the display is seen.
  virtual void Activate() {}
  virtual void Deactivate() { stopListening(); }
  // Shows the stat as it is now.
  virtual void Execute() = 0;

 private:
  friend class AbstractCurrencyDisplay;

  void setActive(bool active);

  bool m_isInitialized = false, m_isActive = false;
};

// Writes the number into a label. What still flies to the counter is not counted.
class CurrencyDisplayValueComponent : public AbstractCurrencyDisplayComponent {
 public:
  static const ComponentType Type;

  Weak<Label> m_label;
  // "80/100"
  bool m_showMaxValue = false;
  int32_t m_shownDecimals = 0;
  bool m_disableUpdates = false;

  float shownValue() const { return m_shownValue; }

 protected:
  void Activate() override;
  void Execute() override;
  virtual float GetValue(const StatValueWithOffset& stat) const;

 private:
  float m_shownValue = 0;
};

// Tells the display's animator whether there is room for more: its bool "IsFull".
class CurrencyDisplayFullComponent final : public AbstractCurrencyDisplayComponent {
 public:
  static const ComponentType Type;

 protected:
  void Execute() override;
};

}  // namespace mirrowen
