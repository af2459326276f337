/*
 * Creates the highlight and the grey-out of a screen, each from a template and alone on a layer of
 * its own, and passes requests on to them. Initialize has to run first, since the other calls use
 * the instance without a check. A request sets what is to be seen and then shows the element.
 * Neither controller hides it again.
 */
#include "ui/highlight/MoravelUIHighlightController.h"

#include <stdexcept>

#include "engine/canvas/Image.h"
#include "foundation/Injection.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelUIHighlightController, Component, (m_highlightTemplate, m_settingsLayer))
COMPONENT_TYPE(MoravelUIGreyOutController, Component, (m_greyOutTemplate))

constinit const UILayerDefinition MoravelUIHighlightController::HighlightLayer{
    "Highlight", UILayerPurpose::HUD, 1300, false};
constinit const UILayerDefinition MoravelUIHighlightController::SettingsHighlightLayer{
    "SettingsHighlight", UILayerPurpose::HUD, 2100, false};
constinit const UILayerDefinition MoravelUIGreyOutController::GreyOutLayer{
    "GreyOut", UILayerPurpose::HUD, 1200, false};

// A layer that has one element, from a template.
template <class T>
static T* placeAlone(MoravelUIController& controller,
                     const UILayerDefinition& definition,
                     const TemplateOf<T>& source) {
  // The element is made below the layer's object before the layer gets to know it. The controllers
  // keep only a weak reference to it.
  BaseUILayer& layer = controller.CreateLayer(definition);
  T* element = source.instantiate(layer.object());
  layer.AddElement(*element);
  return element;
}

MoravelUIHighlightController* MoravelUIHighlightController::Current() {
  const auto* screen = Injection::Get<OstrelUIController>();
  return screen ? screen->highlightController() : nullptr;
}

void MoravelUIHighlightController::Initialize(MoravelUIController& controller) {
  // A second call would put another element on the screen and lose hold of the first, so it throws
  // while the first still exists.
  if (m_highlightInstance) throw std::logic_error("UI Flow Controller already initialized.");
  m_highlightInstance =
      placeAlone(controller, m_settingsLayer ? SettingsHighlightLayer : HighlightLayer, m_highlightTemplate);
}

void MoravelUIHighlightController::TrackObject(SceneObject& target) {
  // The target is set before Show. If a hide is still running, Show completes it without dropping
  // the targets, so this one survives.
  m_highlightInstance->TrackObject({&target});
  m_highlightInstance->Show();
}

void MoravelUIHighlightController::TrackObjectOverlay(SceneObject& target) {
  m_highlightInstance->TrackObjectOverlay({&target});
  m_highlightInstance->Show();
}

void MoravelUIHighlightController::ShowScreenArea(Rect screenArea) {
  m_highlightInstance->ShowScreenArea(screenArea);
  m_highlightInstance->Show();
}

void MoravelUIHighlightController::ShowScreenFade() {
  m_highlightInstance->ShowScreenFade();
  m_highlightInstance->Show();
}

void MoravelUIGreyOutController::Initialize(MoravelUIController& controller) {
  if (m_greyOutInstance) throw std::logic_error("UI Flow Controller already initialized.");
  m_greyOutInstance = placeAlone(controller, GreyOutLayer, m_greyOutTemplate);
}

void MoravelUIGreyOutController::UnGreyOutUIObject(SceneObject& target) {
  const auto* image = target.find<Image>();
  // An image without a picture has no form to cut out, so the object's whole rectangle is left
  // clear instead.
  if (image && image->m_picture) {
    m_greyOutInstance->AddMaskForUIObjectWithSprite(target, *image);
  } else {
    m_greyOutInstance->AddMaskForUIObject(target);
  }
  m_greyOutInstance->Show();
}

}  // namespace mirrowen
