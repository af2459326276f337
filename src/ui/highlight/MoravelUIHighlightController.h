#pragma once

#include "engine/assets/Template.h"
#include "ui/framework/IUIControllerComponent.h"
#include "ui/highlight/BaseGreyOutController.h"
#include "ui/highlight/BaseHighlight.h"

namespace mirrowen {

struct UILayerDefinition;

// Has the one highlight of a screen. Whoever asked for it hides it again.
class MoravelUIHighlightController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;
  static const UILayerDefinition HighlightLayer, SettingsHighlightLayer;

  TemplateOf<BaseHighlight> m_highlightTemplate;
  // Lies in front of the settings too.
  bool m_settingsLayer = false;

  // That of the game's screen, or null.
  static MoravelUIHighlightController* Current();

  void Initialize(MoravelUIController& controller) override;
  BaseHighlight& highlightInstance() const { return *m_highlightInstance; }

  void TrackObject(SceneObject& target);
  void TrackObjectOverlay(SceneObject& target);
  // In pixels.
  void ShowScreenArea(Rect screenArea);
  void ShowScreenFade();

 private:
  Weak<BaseHighlight> m_highlightInstance;
};

// Darkens the screen but for any number of places.
class MoravelUIGreyOutController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;
  static const UILayerDefinition GreyOutLayer;

  TemplateOf<BaseGreyOutController> m_greyOutTemplate;

  void Initialize(MoravelUIController& controller) override;
  BaseGreyOutController& greyOutInstance() const { return *m_greyOutInstance; }

  void UnGreyOutUIObject(SceneObject& target);

 private:
  Weak<BaseGreyOutController> m_greyOutInstance;
};

}  // namespace mirrowen
