#pragma once

#include <vector>

#include "ui/framework/IUIControllerComponent.h"
#include "ui/popups/PopupInstance.h"

namespace mirrowen {

class MoravelUIInputInterceptorController;
class MoravelUIPopupController;

// Holds back popups that come at a bad time. While there are blockers, a popup needs one that allows its
// intent; the others wait until the last blocker is gone.
class PopupBlocker : public Object {
 public:
  // With None alone it allows nothing.
  PopupBlocker(MoravelUIPopupController& controller, PopupIntentFlags allowed);
  ~PopupBlocker() override;

  void Enable();
  void Disable();
  bool IsIntentAllowed(PopupIntentFlags intent) const;

 private:
  const Weak<MoravelUIPopupController> m_uiPopupController;
  const PopupIntentFlags m_allowedIntentFlags;
};

// Knows all popups that are shown while it exists.
class PopupControllerScope {
 public:
  PopupControllerScope() { s_CurrentScope = this; }
  ~PopupControllerScope() { s_CurrentScope = nullptr; }
  PopupControllerScope(const PopupControllerScope&) = delete;
  PopupControllerScope& operator=(const PopupControllerScope&) = delete;

  // The first one shows at once, the others wait below it.
  bool ShowFirstItemOnTop = false;

  const std::vector<Ref<PopupInstance>>& GetShownPopups() const { return m_shownPopups; }
  // Null outside of one.
  static const PopupControllerScope* Current() { return s_CurrentScope; }
  static void RegisterShownPopup(PopupInstance& popup);

 private:
  static inline PopupControllerScope* s_CurrentScope = nullptr;
  std::vector<Ref<PopupInstance>> m_shownPopups;
};

// Opens all popups of the game:
//
//   popups->ShowPopup<WelcomePopup>(guidOfPath("templates/WelcomePopup"),
//                                   [](WelcomePopup& popup) { popup.showGift(); });
//
// The popup's template is loaded first, and nothing can be touched meanwhile. There is one popup of each
// template: asking again for one that is there only sets it up anew.
class MoravelUIPopupController final : public Component, public IUIControllerComponent {
 public:
  static const ComponentType Type;

  void Initialize(MoravelUIController& controller) override;

  template <class T = PopupBase>
  Ref<PopupInstance> ShowPopup(const Guid& source,
                               Ref<PopupParameters> parameters = make<PopupParameters>()) {
    return show(source, findPopup<T>, std::move(parameters));
  }
  // Told something before it appears. Who wants more than that fills in PopupInstanceParameters.
  template <class T, class F>
  requires std::is_invocable_v<F&, T&> Ref<PopupInstance> ShowPopup(
      const Guid& source, F setUp, const UILayerDefinition* layer = nullptr) {
    const auto parameters = make<PopupInstanceParameters<T>>();
    parameters->SetupFunction = std::move(setUp);
    parameters->LayerDefinition = layer;
    return ShowPopup<T>(source, parameters);
  }
  // One that exists already.
  Ref<PopupInstance> ShowPopup(PopupBase& popup, Ref<PopupParameters> parameters = make<PopupParameters>());
  // Loads it, without showing it: also when it was about to be shown. One on the screen stays there.
  template <class T = PopupBase>
  Ref<PopupInstance> Prewarm(const Guid& source, Ref<PopupParameters> parameters = make<PopupParameters>()) {
    return prewarm(source, findPopup<T>, std::move(parameters));
  }

  // The first one that there is, or null.
  template <class T>
  T* GetPopupOfType() const {
    for (const Ref<PopupInstance>& popup : m_allInstances) {
      if (auto* found = dynamic_cast<T*>(popup->instance())) return found;
    }
    return nullptr;
  }
  std::vector<Ref<PopupInstance>> GetActivePopups() const;
  // The one in front of the others, or null.
  Ref<PopupInstance> GetTopActivePopup() const;
  bool HasAnyActivePopups() const { return !GetActivePopups().empty(); }

  void ForceUnloadPopup(const Guid& source);
  // Those that are still being loaded appear nevertheless.
  void ForceCloseAllPopups();
  void ForceUnloadAllPopups();

  void RegisterBlocker(PopupBlocker& blocker);
  // Takes back one registration; false when there is none.
  bool UnregisterBlocker(PopupBlocker& blocker);

 private:
  template <class T>
  static PopupBase* findPopup(const SceneObject& object) {
    return object.find<T>();
  }

  Ref<PopupInstance> show(const Guid& source, PopupInstance::Finder find, Ref<PopupParameters> parameters);
  Ref<PopupInstance> prewarm(const Guid& source, PopupInstance::Finder find, Ref<PopupParameters> parameters);
  Ref<PopupInstance> GetOrCreateInstance(const Guid& source, PopupInstance::Finder find);
  void OnShowPopupReady(PopupInstance& popup);
  void ShowPopup(PopupInstance& popup);
  // It is wanted again while it is on its way out.
  void showOnceClosed(PopupInstance& popup);
  bool isHeldBack(const PopupInstance& popup) const;

  Weak<MoravelUIController> m_uiController;
  Weak<MoravelUIInputInterceptorController> m_inputInterceptorController;
  std::vector<Ref<PopupInstance>> m_allInstances;
  std::vector<Ref<PopupInstance>> m_blockedPopups;
  std::vector<PopupBlocker*> m_blockers;
};

}  // namespace mirrowen
