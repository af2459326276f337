#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Math.h"
#include "engine/SceneObject.h"
#include "foundation/Engine.h"
#include "ui/framework/SafeArea.h"

namespace mirrowen {

class BaseLayerElement;
class BaseUILayer;
class IUIControllerComponent;
class MoravelUIPopupController;
class PopupBase;
class PopupUILayer;
struct UILayerDefinition;

// The root of the screen: one canvas, the layers on it from back to front, and beside the root the components
// that serve them all, such as the popup controller. A second component of a class stands on a child of the
// root. All that is seen of the game stands in one of its layers.
class MoravelUIController : public Component {
 public:
  static const ComponentType Type;

  Event<PopupUILayer&, PopupBase&> onPopupElementAdded;
  // ShowAllLayers or HideAllLayers begins, and the last of the layers that had to come or go has done so. A
  // layer in which nothing moves does at once, so listen before.
  Event<MoravelUIController&> onAllLayersShow, onAllLayersShown, onAllLayersHide, onAllLayersHidden;

  // Once, after the scene was built.
  void Initialize();
  Canvas& rootCanvas() const { return *m_rootCanvas; }
  MoravelUIPopupController* popupController() const;

  // From back to front, as of the last SortLayers.
  const std::vector<BaseUILayer*>& GetLayers() const { return m_layers; }
  // Null where there is none.
  BaseUILayer* GetLayer(const UILayerDefinition& definition) const;
  // It lies in front of all others until SortLayers.
  BaseUILayer& CreateLayer(const UILayerDefinition& definition);
  // On an object that is there already, perhaps with its BaseUILayer.
  BaseUILayer& CreateLayer(const UILayerDefinition& definition, SceneObject& container);
  void SortLayers();
  void ShowLayer(const UILayerDefinition& definition);
  void ShowAllLayers();
  void HideAllLayers();

  // Those that stand below the root when it is initialised take part by themselves.
  void RegisterControllerComponent(IUIControllerComponent& component);
  void UnregisterControllerComponent(IUIControllerComponent& component);

  // Throws a std::invalid_argument when something else than a popup is put into a layer of popups.
  void AddElement(const UILayerDefinition& definition, BaseLayerElement& element);
  void AddPopup(PopupBase& popup, const UILayerDefinition& definition, bool pushToBottom = false);

  // Whether something on the canvas takes touches there, so that what lies behind must not.
  bool WillInterceptInput(Vector2 screenPosition) const;
  // The first T that a touch there would meet, or null.
  template <class T>
  T* RaycastSearch(Vector2 screenPosition, bool ignoreFilters = false) const {
    if (!ignoreFilters && isFiltered(screenPosition)) return nullptr;
    for (const SceneObject* hit : objectsAt(screenPosition)) {
      if (T* found = hit->findAbove<T>()) return found;
    }
    return nullptr;
  }

  // What notches and round corners cover, in pixels.
  Insets safeArea() const;

 protected:
  virtual void CreateDefaultLayers();
  virtual void DoInitialize() {}
  virtual UIScreenSettings GetUISettings() const { return {}; }
  void lateUpdate() override;

 private:
  std::vector<SceneObject*> objectsAt(Vector2 screenPosition) const;
  bool isFiltered(Vector2 screenPosition) const;
  void ApplySafeArea(const Insets& covered, float scale);
  void report(const BaseUILayer& layer,
              std::vector<const BaseUILayer*>& awaited,
              const Event<MoravelUIController&>& last);

  Weak<Stage> m_stage;
  Weak<Canvas> m_rootCanvas;
  std::vector<BaseUILayer*> m_layers;
  // Have yet to come, and to go.
  std::vector<const BaseUILayer*> m_layersToShow, m_layersToHide;
  std::vector<Weak<IUIControllerComponent>> m_controllerComponents;
  // The layers were fitted to these.
  Insets m_safeArea;
  float m_safeAreaScale = 0;
  bool m_initialized = false, m_componentsInitialised = false;
};

}  // namespace mirrowen
