#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Time.h"
#include "foundation/InstancePlaceholder.h"
#include "ui/effects/CurrencyDisplay.h"

namespace mirrowen {

class TimerState;

// On the counter of experience: the player's level, and how far it is to the next.
class CafeRankUpCurrencyDisplayValueComponent final : public CurrencyDisplayValueComponent {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> imageProgressBar;

 protected:
  void Activate() override;
  void Execute() override;
  float GetValue(const StatValueWithOffset& stat) const override;

 private:
  float GetProgressValue() const;

  float m_shownProgress = -1;
};

struct ColorSetting {
  CurrencyId currency = CurrencyId::None;
  Color color;
};

// Gives a picture the colour of the currency that is shown, where a counter changes over to another one. The
// change plays once the board is there to be seen.
class CurrencyDisplayColorAdjustmentComponent final : public AbstractCurrencyDisplayComponent {
 public:
  static const ComponentType Type;

  Weak<Image> m_image;
  std::vector<ColorSetting> m_settings;

 protected:
  void Activate() override;
  void Execute() override;

 private:
  void TriggerAnimation();

  CurrencyId m_lastCurrency = CurrencyId::Energy;
  bool m_animate = false;
};

// Shows the picture of the currency.
class CurrencyDisplayDynamicIconComponent final : public AbstractCurrencyDisplayComponent {
 public:
  static const ComponentType Type;

  Weak<SpriteInstancePlaceholder> m_icon;

 protected:
  void Execute() override;

 private:
  CurrencyId m_shownCurrency = CurrencyId::None;
};

// How long it is until there is more of it, or until it ceases to cost nothing. Tells the animator, too:
// "Timer" and "UnlimitedLives".
class CurrencyDisplayTimerComponent final : public AbstractCurrencyDisplayComponent {
 public:
  static const ComponentType Type;

  Weak<Label> timerLabel;
  // Only there while a timer runs.
  Weak<SceneObject> m_field;
  // While it costs nothing, the one stands in for the other.
  Weak<SceneObject> m_endless, m_number;

  TimerState* currentTimer() const { return m_currentTimer.get(); }

 protected:
  void Initialize() override;
  void Activate() override;
  void Execute() override;

 private:
  void UpdateCurrentTimer();

  Weak<TimerState> m_currentTimer;
  TimeSpan m_shownTime;
};

}  // namespace mirrowen

namespace engine {
COMPONENT_STRUCT(mirrowen::ColorSetting, currency, color)
}
