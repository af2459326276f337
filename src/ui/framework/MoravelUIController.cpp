/*
 * Builds the layers on one canvas, keeps them sorted from back to front, and passes shows, hides,
 * elements and popups on to them. Initialize must come first and runs once: it finds the canvas,
 * collects the components below the root, creates the default layers and only then initializes the
 * components, so that they find those layers in place. Sorting, showing and fitting to the safe
 * area all walk the same list of layers, and lateUpdate fits them again when the covered edges or
 * the canvas scale change. Touch queries look at the graphics under this canvas and at components
 * that filter input.
 */
#include "ui/framework/MoravelUIController.h"

#include <algorithm>
#include <stdexcept>

#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "foundation/CollectionUtil.h"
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
  // The flag is set before any work is done, so a call from within Initialize throws as well.
  if (std::exchange(m_initialized, true)) {
    throw std::logic_error("MoravelUIController already initialized.");
  }
  Injection::Inject(InjectionContext::Shell, m_stage);
  m_rootCanvas = object().findBelow<Canvas>(Inactive::Include);
  if (!m_rootCanvas) m_rootCanvas = &object().createChild("canvas").add<Canvas>();

  for (auto* component : object().findAllBelow<IUIControllerComponent>(Inactive::Include))
    RegisterControllerComponent(*component);
  CreateDefaultLayers();
  // Set before the loop: a component registered by another one's Initialize is then initialized on
  // the spot, and since the loop runs over a copy, it does not get a second turn.
  m_componentsInitialised = true;
  for (const auto& component : std::vector(m_controllerComponents)) component->Initialize(*this);
  // Comes after the components, which may have created layers of their own.
  SortLayers();
  // The stage has to be laid out first, because lateUpdate reads its size and the canvas scale.
  // Calling that here fits the layers before DoInitialize instead of a frame later.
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
  // Compared by address and not by ID, so a copy of a definition does not find its layer.
  const auto layer =
      std::ranges::find_if(m_layers, [&](const auto* l) { return &l->definition() == &definition; });
  return layer == m_layers.end() ? nullptr : *layer;
}

BaseUILayer& MoravelUIController::CreateLayer(const UILayerDefinition& definition) {
  SceneObject& container = m_rootCanvas->object().createChild(std::string(definition.ID));
  needRect(container).fillParent();
  return CreateLayer(definition, container);
}

BaseUILayer& MoravelUIController::CreateLayer(const UILayerDefinition& definition, SceneObject& container) {
  if (GetLayer(definition)) throw std::logic_error("There is a layer already for " + definition.toString());
  auto* layer = container.find<BaseUILayer>();
  if (!layer) {
    const bool isForPopups = definition.purpose == UILayerPurpose::Popup;
    layer = isForPopups ? &container.add<PopupUILayer>() : &container.add<BaseUILayer>();
  }
  if (auto* popups = dynamic_cast<PopupUILayer*>(layer)) {
    popups->onElementAdded.add(*this, [this, popups](BaseLayerElement& popup) {
      // The cast holds because a layer of popups refuses other elements by throwing.
      onPopupElementAdded.raise(*popups, static_cast<PopupBase&>(popup));
    });
  }
  layer->onShown.add(*this,
                     [this, layer](IUiShowHide&) { report(*layer, m_layersToShow, onAllLayersShown); });
  layer->onHidden.add(*this,
                      [this, layer](IUiShowHide&) { report(*layer, m_layersToHide, onAllLayersHidden); });
  // Comes after the listeners are added, so that they hear whatever the layer raises from here on.
  layer->Initialize(definition);
  m_layers.push_back(layer);
  return *layer;
}

void MoravelUIController::report(const BaseUILayer& layer,
                                 std::vector<const BaseUILayer*>& awaited,
                                 const Event<MoravelUIController&>& last) {
  // A layer that is not awaited erases nothing and so raises nothing. With A and B awaited, A's
  // report leaves B and stays silent; B's empties the list and raises the event once.
  if (std::erase(awaited, &layer) && awaited.empty()) last.raise(*this);
}

void MoravelUIController::SortLayers() {
  // Stable, so layers of equal order keep the sequence they had.
  std::ranges::stable_sort(
      m_layers, [](const auto* a, const auto* b) { return a->definition().order < b->definition().order; });
  for (size_t i = 0; i < m_layers.size(); ++i) m_layers[i]->object().setSiblingIndex(i);
  // Comes after the new sibling indices are set, since components may place things by them. The
  // copy lets a component register or unregister others meanwhile.
  for (const auto& component : std::vector(m_controllerComponents)) {
    if (component) component->OnSortLayers();
  }
}

void MoravelUIController::ShowLayer(const UILayerDefinition& definition) {
  if (BaseUILayer* layer = GetLayer(definition)) return layer->Show();
  Log::Error("Couldn't show Layer " + definition.toString() + " as it was not found in the UI Controller.");
}

void MoravelUIController::ShowAllLayers() {
  onAllLayersShow.raise(*this);
  m_layersToShow.assign(m_layers.begin(), m_layers.end());
  // The list must be complete before the first Show, because a layer may report from within that
  // call. If all are shown already, it is empty and onAllLayersShown is not raised.
  std::erase_if(m_layersToShow, [](const BaseUILayer* layer) { return layer->isShown(); });
  for (BaseUILayer* layer : std::vector(m_layers)) layer->Show();
}

void MoravelUIController::HideAllLayers() {
  onAllLayersHide.raise(*this);
  m_layersToHide.assign(m_layers.begin(), m_layers.end());
  // Only layers that are still shown are awaited, so hiding a screen that is hidden already does
  // not raise onAllLayersHidden.
  std::erase_if(m_layersToHide, [](const BaseUILayer* layer) { return !layer->isShown(); });
  for (BaseUILayer* layer : std::vector(m_layers)) layer->Hide();
}

void MoravelUIController::RegisterControllerComponent(IUIControllerComponent& component) {
  if (contains(m_controllerComponents, &component)) return;
  m_controllerComponents.emplace_back(&component);
  // Before Initialize gets that far, a component only joins the list and is initialized there with
  // the rest.
  if (m_componentsInitialised) component.Initialize(*this);
}

void MoravelUIController::UnregisterControllerComponent(IUIControllerComponent& component) {
  // Also sweeps out entries whose component is gone.
  std::erase_if(m_controllerComponents, [&](const auto& known) { return !known || known == &component; });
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
  // A missing layer and one of another kind both give null here, so both end in the error below.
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
    // Climbs from the graphic to the top; only what stands under this canvas counts, and the order
    // given by the stage is kept.
    for (const SceneObject* above = &hit; above; above = above->parent()) {
      if (above != &m_rootCanvas->object()) continue;
      objects.push_back(&hit);
      break;
    }
  }
  return objects;
}

bool MoravelUIController::isFiltered(Vector2 screenPosition) const {
  const auto components = m_controllerComponents;
  return std::ranges::any_of(components, [&](const Weak<IUIControllerComponent>& component) {
    // Gone components, and those that do not filter input, give null and are passed over.
    auto* filter = dynamic_cast<IUIInputFilter*>(component.get());
    return filter && filter->WillInterceptInput(screenPosition);
  });
}

bool MoravelUIController::WillInterceptInput(Vector2 screenPosition) const {
  return !objectsAt(screenPosition).empty() || isFiltered(screenPosition);
}

Insets MoravelUIController::safeArea() const {
  const auto* device = Injection::Get<Device>();
  // Without a Device no edges count as covered, but the UI settings still have their say.
  return CalculateSafeArea(
      device ? device->coveredEdges : Insets(), roundToInt(m_stage->size()), GetUISettings());
}

// The window may have changed, and the device may have been turned.
void MoravelUIController::lateUpdate() {
  // Stage and canvas are not set before Initialize.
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
    // Insets are in pixels and offsets in canvas units, hence the division: at a scale of 1.5, 90
    // pixels on the left become an offset of 60. Right and top are negative because they go
    // inwards from the upper right corner.
    needRect(layer->object())
        .setOffsets(Vector2{float(covered.left), float(covered.bottom)} * (1 / scale),
                    Vector2{-float(covered.right), -float(covered.top)} * (1 / scale));
  }
}

}  // namespace mirrowen
