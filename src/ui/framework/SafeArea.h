#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "ui/framework/IUIControllerComponent.h"

namespace mirrowen {

// What a game knows better than the device about what notches and round corners cover.
struct UIScreenSettings {
  // Replaces what the device says; when it is empty, only if forced.
  Insets safeArea;
  bool forceSafeArea = false;
  // Added on screens that cover anything, in the pixels of a screen of `referenceResolution`. (The misspelt
  // name is the one that content uses.)
  Insets saveAreaOffset;
  Vector2Int referenceResolution;
};

Insets CalculateSafeArea(const Insets& reported, Vector2Int screen, const UIScreenSettings& settings);

// Lets rectangles in layers that keep clear of the screen's edges reach them nevertheless.
class MoravelSafeAreaSolver final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;

  void Initialize(MoravelUIController& controller) override;
  // One that fills its parent then fills the screen; any other keeps its distance from the edges.
  void Solve(RectTransform& target) const;

 private:
  Weak<RectTransform> m_screen;
};

// Beside a background, spreads it over the whole screen.
class SafeAreaExpandBehaviour final : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onCreated() override;
  void onEnabled() override;

 private:
  Vector2 m_ownMin, m_ownMax;
};

}  // namespace mirrowen
