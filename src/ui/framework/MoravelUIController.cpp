#include "ui/framework/MoravelUIController.h"

#include <algorithm>
#include <stdexcept>

#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/framework/IUIControllerComponent.h"
#include "ui/framework/PopupBase.h"
#include "ui/framework/PopupUILayer.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelUIController, Component, ())

void MoravelUIController::Initialize() {
  if (std::exchange(m_initialized, true)) {
    throw std::logic_error("MoravelUIController already initialized.");
  }
  Injection::Inject(InjectionContext::Shell, m_stage);
  m_rootCanvas = object().findBelow<Canvas>(Inactive::Include);
  if (!m_rootCanvas) m_rootCanvas = &object().createChild("canvas").add<Canvas>();

  m_controllerComponents = object().findAllBelow<IUIControllerComponent>(Inactive::Include);
  CreateDefaultLayers();
  for (IUIControllerComponent* component : m_controllerComponents) component->Initialize(*this);
  SortLayers();
  m_stage->layOut();
  lateUpdate();
  DoInitialize();
}

void MoravelUIController::CreateDefaultLayers() {
  for (const UILayerDefinition* layer : {&DefaultLayers::Background,
                                         &DefaultLayers::DefaultHUD,
                                         &DefaultLayers::Popups,
                                         &DefaultLayers::Store,
                                         &DefaultLayers::Settings,
                                         &DefaultLayers::SystemPopups}) {
    CreateLayer(*layer);
  }
}

MoravelUIPopupController* MoravelUIController::popupController() const {
  return object().find<MoravelUIPopupController>();
}

BaseUILayer* MoravelUIController::GetLayer(const UILayerDefinition& definition) const {
  const auto layer =
      std::ranges::find_if(m_layers, [&](const auto* l) { return &l->definition() == &definition; });
  return layer == m_layers.end() ? nullptr : *layer;
}

BaseUILayer& MoravelUIController::CreateLayer(const UILayerDefinition& definition) {
  if (GetLayer(definition)) throw std::logic_error("There is a layer already for " + definition.toString());
  SceneObject& container = m_rootCanvas->object().createChild(std::string(definition.ID));
  needRect(container).fillParent();
  if (definition.purpose == UILayerPurpose::Popup) {
    auto& layer = container.add<PopupUILayer>();
    layer.onElementAdded.add(*this, [this, &layer](BaseLayerElement& popup) {
      onPopupElementAdded.raise(layer, static_cast<PopupBase&>(popup));
    });
    m_layers.push_back(&layer);
  } else {
    m_layers.push_back(&container.add<BaseUILayer>());
  }
  m_layers.back()->Initialize(definition);
  return *m_layers.back();
}

void MoravelUIController::SortLayers() {
  std::ranges::stable_sort(
      m_layers, [](const auto* a, const auto* b) { return a->definition().order < b->definition().order; });
  for (size_t i = 0; i < m_layers.size(); ++i) m_layers[i]->object().setSiblingIndex(i);
  for (IUIControllerComponent* component : m_controllerComponents) component->OnSortLayers();
}

void MoravelUIController::ShowAllLayers() {
  for (BaseUILayer* layer : std::vector(m_layers)) layer->Show();
}

void MoravelUIController::HideAllLayers() {
  for (BaseUILayer* layer : std::vector(m_layers)) layer->Hide();
}

void MoravelUIController::AddElement(const UILayerDefinition& definition, BaseLayerElement& element) {
  if (BaseUILayer* layer = GetLayer(definition)) {
    layer->AddElement(element);
  } else {
    Log::Error("Couldn't show UI Layer Element as the layer " + std::string(definition.ID) +
               " was not found in the UI Controller.");
  }
}

void MoravelUIController::AddPopup(PopupBase& popup, const UILayerDefinition& definition, bool pushToBottom) {
  if (auto* layer = dynamic_cast<PopupUILayer*>(GetLayer(definition))) {
    layer->AddElement(popup, pushToBottom);
  } else {
    Log::Error("Can't show " + popup.object().name + ": there is no popup layer " + definition.toString());
  }
}

std::vector<SceneObject*> MoravelUIController::objectsAt(Vector2 screenPosition) const {
  std::vector<SceneObject*> objects;
  for (const Graphic* graphic : m_stage->graphicsAt(screenPosition)) {
    SceneObject& hit = graphic->object();
    for (const SceneObject* above = &hit; above; above = above->parent()) {
      if (above != &m_rootCanvas->object()) continue;
      objects.push_back(&hit);
      break;
    }
  }
  return objects;
}

bool MoravelUIController::isFiltered(Vector2 screenPosition) const {
  const auto& components = object().components();
  return std::ranges::any_of(components, [&](const Ref<Component>& component) {
    auto* filter = dynamic_cast<IUIInputFilter*>(component.get());
    return filter && filter->WillInterceptInput(screenPosition);
  });
}

bool MoravelUIController::WillInterceptInput(Vector2 screenPosition) const {
  return !objectsAt(screenPosition).empty() || isFiltered(screenPosition);
}

Insets MoravelUIController::safeArea() const {
  const auto* device = Injection::Get<Device>();
  return CalculateSafeArea(
      device ? device->coveredEdges : Insets(), roundToInt(m_stage->size()), GetUISettings());
}

// The window may have changed, and the device may have been turned.
void MoravelUIController::lateUpdate() {
  if (!m_initialized) return;
  const Insets covered = safeArea();
  const float scale = m_rootCanvas->object().place.scale.x;
  if (covered != m_safeArea || scale != m_safeAreaScale) ApplySafeArea(covered, scale);
}

void MoravelUIController::ApplySafeArea(const Insets& covered, float scale) {
  m_safeArea = covered;
  m_safeAreaScale = scale;
  for (const BaseUILayer* layer : m_layers) {
    if (!layer->definition().applySafeArea) continue;
    needRect(layer->object())
        .setOffsets(Vector2{float(covered.left), float(covered.bottom)} * (1 / scale),
                    Vector2{-float(covered.right), -float(covered.top)} * (1 / scale));
  }
}

}  // namespace mirrowen
