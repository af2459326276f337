#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Math.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "ui/framework/MoravelBackButtonController.h"

namespace mirrowen {

class HudVisibilityInterceptor;
class MapUpgradeDefinition;
class MapUpgradeSelectionRunner;

// Fills up where the player holds a finger on the map, and calls once it is full. It is there for one hold
// only: all that the town has put away comes up with it again.
class MapRedecorationHoldIndicator final : public Component {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_fill;
  float m_holdTime = 1;

  Event<> completed;

  // On the screen.
  void StartTimer(Vector2 place);
  void Abort();

 protected:
  void update() override;

 private:
  float m_timer = 0;
};

// Lets the player change their mind about places in town: whoever holds a finger on one chooses anew.
class MapUpgradeRedecorationState final : public Object, public IBackButtonHook {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  MapUpgradeRedecorationState();
  ~MapUpgradeRedecorationState() override;

  void Register();
  // Also ends a choice that is under way, and leaves everything as it was before.
  void Unregister();
  bool isRedecorating() const { return bool(m_runner); }
  Event<> onRedecorationStateChanged;
  // The back key leaves a place as it was.
  Action DesiredAction() const override;
  void InvokeHook() override;

 private:
  MapUpgradeDefinition* upgradeAt(Vector2 screen) const;
  void onHold(Vector2 screen);
  void onTap(Vector2 screen);
  void start(MapUpgradeDefinition& upgrade);
  void onConfirmed(MapUpgradeDefinition& upgrade, int32_t option);
  void stop();

  Weak<MapRedecorationHoldIndicator> m_indicator;
  Ref<MapUpgradeSelectionRunner> m_runner;
  Ref<HudVisibilityInterceptor> m_interceptor;
  Vector3 m_cameraStart;
  float m_cameraDistance = 0;
};

}  // namespace mirrowen
