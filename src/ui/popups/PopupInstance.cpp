/*
 * Keeps one popup together with the wish to see it. want() stores the latest request, OnLoaded()
 * makes the object from the template, InvokeSetup() hands it the parameters and hooks up the
 * handlers, and handleClosed() or ExecuteUnload() ends the showing. Being wanted and being set up
 * are separate flags, because a popup can be wanted before it is loaded and loaded without being
 * wanted.
 */
#include "ui/popups/PopupInstance.h"

#include <filesystem>

#include "content/framework/VeskTableItem.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/framework/UIContext.h"

namespace mirrowen {

PopupInstance::PopupInstance(const Guid& source, Finder find, SceneObject& parent)
    : LoadAddressableQueueItem(source), m_find(find), m_parent(&parent) {}

// The null finder marks a popup that was handed over ready made; the controller drops such an
// instance once its popup is gone.
PopupInstance::PopupInstance(PopupBase& popup)
    : LoadAddressableQueueItem({}), m_find(nullptr), m_instance(&popup) {}

PopupInstance::~PopupInstance() = default;

PopupInstanceState PopupInstance::State() const {
  if (isRunning()) return PopupInstanceState::Loading;
  if (!m_instance) return PopupInstanceState::None;
  // Idle is one that is there but not set up: prewarmed, held back by a blocker, or closed and
  // kept.
  return m_isSetUp ? PopupInstanceState::Instanced : PopupInstanceState::Idle;
}

Async<> PopupInstance::untilLoaded() {
  AsyncSource<> loaded;
  const Async<> wait = loaded.async();
  if (!m_instance && state() != ExecutionQueueState::Completed)
    onComplete.add(*this, [loaded = std::move(loaded)](AbstractQueueItem&) mutable { loaded.finish(); });
  return wait;
}

bool PopupInstance::IsActive() const {
  const PopupInstanceState state = State();
  return m_comesBack || (m_showIntention &&
                         (state == PopupInstanceState::Loading || state == PopupInstanceState::Instanced));
}

void PopupInstance::OnLoaded() {
  const auto* source = Asset<Template>();
  if (!source || !m_parent) return;
  SceneObject& object = source->instantiate(*m_parent);
  // Reports and lessons know popups by the names of their templates.
  const std::string path = Injection::Get<Assets>()->pathOf(assetReference());
  if (!path.empty()) object.name = std::filesystem::path(path).stem().string();
  m_instance = m_find(object);
  if (m_instance) return;
  // The template holds no popup of the wanted type, so the object just made is removed again
  // before the error goes out.
  object.destroy();
  throw std::runtime_error("Popup is null!");
}

void PopupInstance::ExecuteUnload() {
  stopListening();
  // The old popup is held apart from m_instance, which is empty by the time the object is
  // destroyed. Whoever reacts to the unloading finds no popup and can start a new load, without
  // the new one being destroyed here.
  const Weak<PopupBase> former = std::exchange(m_instance, {});
  forget();
  LoadAddressableQueueItem::ExecuteUnload();
  // Who has waited for that may want it anew.
  if (former) former->object().destroy();
}

void PopupInstance::want(Ref<PopupParameters> parameters) {
  static int32_t wantedSoFar = 0;
  m_parameters = std::move(parameters);
  // The counter is shared by all instances, so a higher index means wanted later, whichever popup
  // it is. OnShowPopupReady() orders by it.
  m_index = wantedSoFar++;
  m_showIntention = true;
}

void PopupInstance::forget() { m_showIntention = m_isSetUp = false; }

void PopupInstance::Dismiss() {
  // Cleared before Close(), so that the controller's handler for the closing does not bring the
  // popup back.
  m_showIntention = m_comesBack = false;
  if (m_instance) m_instance->Close();
}

void PopupInstance::InvokeSetup() {
  m_isSetUp = true;
  // One that was kept begins anew, too.
  if (m_instance->state() == UiShowHideState::Closed) m_instance->Place(nullptr);
  const Ref<PopupParameters> parameters = m_parameters;  // who is told may want it anew
  parameters->setUp(*m_instance);
  if (!m_instance) return;  // it was there before, and has closed
  // What it was to show has gone while it had to wait.
  if (m_instance->state() == UiShowHideState::Closed) return handleClosed();

  m_instance->onClosed.set(*this, [this](BaseLayerElement&) { handleClosed(); });
  m_instance->onShown.set(*this, [this](IUiShowHide&) { handleShown(); });
  // A popup that was on the screen already won't be shown anew by this setup, so its scrolling is
  // done now.
  if (m_instance->state() == UiShowHideState::Shown) handleShown();

  m_uiContext = &UIContext::SetContext(m_instance->object(), m_parameters->UIContextTarget.get());
  m_uiContext->onStateChange.set(*this, [this](UIContext&) { followContext(); });
  // The target may be unavailable from the start, with no change of state to tell of it.
  followContext();
}

void PopupInstance::followContext() {
  // Without a target the popup depends on nothing and stays open.
  if (!m_uiContext || !m_uiContext->Target() || m_uiContext->IsAvailable()) return;
  // Removed first, so that further changes during the closing don't dismiss it again.
  m_uiContext->onStateChange.remove(*this);
  Dismiss();
}

void PopupInstance::handleShown() {
  // Scrolls once for each setup; InvokeSetup() sets the handler again.
  m_instance->onShown.remove(*this);
  // Unless its caller says so, it may still be a lesson's wish.
  const VeskTableItem* row = m_parameters->AutoScrollTarget.get();
  if (!row) row = AutoScrollTarget::TargetItem();
  auto* references = m_parameters->VeskObjectReferenceUtil.get();
  if (!references) references = Injection::Get<IVeskObjectReferenceUtil>();
  auto* view = m_instance->object().findBelow<ScrollView>();
  if (row && references && view) AutoScrollTarget::Scroll(*view, *row, *references);
}

void PopupInstance::handleClosed() {
  forget();
  // With another rule the popup stays loaded, and the next InvokeSetup() starts it afresh.
  if (m_parameters->UnloadRule == AutoUnloadRule::UnloadOnClose) Unload();
}

}  // namespace mirrowen
