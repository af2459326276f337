#pragma once

#include <functional>

#include "foundation/LoadQueue.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

class IVeskObjectReferenceUtil;
class UIContext;
class VeskTableItem;
struct UILayerDefinition;

enum class AutoUnloadRule : int32_t { UnloadOnClose, DontAutoUnload };

// Why a popup is shown. Combine them with |.
enum class PopupIntentFlags : int32_t { None = 1, Cutscene = 2, RewardSequence = 4 };

// How a popup is wanted, this time.
struct PopupParameters : Object {
  AutoUnloadRule UnloadRule = AutoUnloadRule::UnloadOnClose;
  // Null means DefaultLayers::Popups.
  const UILayerDefinition* LayerDefinition = nullptr;
  // Waits below the popups that are there.
  bool DoNotShowImmediately = false;
  PopupIntentFlags IntentFlag = PopupIntentFlags::None;
  // What the popup is about. Once that is no longer available, the popup closes.
  Ref<Object> UIContextTarget;
  // The popup opens scrolled to the object that shows this row.
  Ref<VeskTableItem> AutoScrollTarget;
  Weak<IVeskObjectReferenceUtil> VeskObjectReferenceUtil;

  // Before it appears.
  virtual void setUp(PopupBase&) const {}
};

// With what is to be told to a popup of class T.
template <class T>
struct PopupInstanceParameters : PopupParameters {
  std::function<void(T& popup)> SetupFunction;

  void setUp(PopupBase& popup) const override {
    if (SetupFunction) SetupFunction(static_cast<T&>(popup));
  }
};

// Tells a popup what it is about. Should that have gone before the popup's turn comes, the popup stays away.
//
//   popups->ShowPopup<OrderPopup>(source, about(order, [](auto& popup, auto& order) { popup.Show(order); }));
template <class T, class F>
auto about(T& subject, F tell) {
  return [subject = Weak<T>(&subject), tell = std::move(tell)](auto& popup) {
    subject ? tell(popup, *subject) : popup.Close();
  };
}
template <class T>
auto about(T& subject) {
  return about(subject, [](auto& popup, T& subject) { popup.Initialise(subject); });
}

enum class PopupInstanceState : int32_t {
  None,
  Loading,
  Idle,       // loaded
  Instanced,  // set up to be shown
};

// A popup as the popup controller knows it: its template, its object while there is one, and how it was last
// wanted. As a step of a load queue it loads the popup and lets go of it.
class PopupInstance final : public LoadAddressableQueueItem {
 public:
  // Takes the popup off an object made from its template; tells popups of one class from those of others.
  using Finder = PopupBase* (*)(const SceneObject& object);

  PopupInstance(const Guid& source, Finder find, SceneObject& parent);
  explicit PopupInstance(PopupBase& popup);
  ~PopupInstance() override;

  PopupBase* instance() const { return m_instance.get(); }
  // Ends with the load, also with one that fails; at once when that is over.
  Async<> untilLoaded();
  PopupInstanceState State() const;
  const PopupParameters* Parameters() const { return m_parameters.get(); }
  // The order in which popups were wanted.
  int32_t Index() const { return m_index; }
  bool ShowIntention() const { return m_showIntention; }
  // On the screen, or to be.
  bool IsActive() const;
  // Closes it, also while it still waits for its turn.
  void Dismiss();
  UIContext* GetUIContext() const { return m_uiContext.get(); }

 protected:
  void OnLoaded() override;
  void ExecuteUnload() override;

 private:
  friend class MoravelUIPopupController;
  friend class PopupControllerScope;

  void want(Ref<PopupParameters> parameters);
  void forget();
  void InvokeSetup();
  void handleShown();
  void handleClosed();
  void followContext();

  const Finder m_find;
  const Weak<SceneObject> m_parent;
  Weak<PopupBase> m_instance;
  Ref<PopupParameters> m_parameters;
  Weak<UIContext> m_uiContext;
  int32_t m_index = 0;
  bool m_showIntention = false, m_isSetUp = false;
  bool m_comesBack = false;  // once it has closed
};

}  // namespace mirrowen
