/*
 * Brings a popup from a request to the screen. show() loads the template through a PopupInstance
 * and goes on in OnShowPopupReady(), while a popup that exists already goes straight to the
 * private ShowPopup(). There, one that is closing waits for its end, one that the blockers refuse
 * waits in m_blockedPopups, and the others are set up and handed to the UI controller.
 * Initialize() has to come first, as it provides that controller.
 */
#include "ui/popups/MoravelUIPopupController.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/framework/PopupUILayer.h"
#include "ui/framework/UIContext.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/input/MoravelUIInputInterceptorController.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelUIPopupController, Component, ())

PopupBlocker::PopupBlocker(MoravelUIPopupController& controller, PopupIntentFlags allowed)
    : m_uiPopupController(&controller), m_allowedIntentFlags(allowed) {}

// Each turn takes back one registration, until UnregisterBlocker() finds none and returns false.
// The controller holds plain pointers to its blockers, so one that was left behind would dangle.
PopupBlocker::~PopupBlocker() {
  // It may have been enabled more than once.
  while (m_uiPopupController && m_uiPopupController->UnregisterBlocker(*this)) {
  }
}

// Registrations add up: after two calls it takes two of Disable() to lift the blocker.
void PopupBlocker::Enable() {
  if (m_uiPopupController) m_uiPopupController->RegisterBlocker(*this);
}

void PopupBlocker::Disable() {
  if (m_uiPopupController) m_uiPopupController->UnregisterBlocker(*this);
}

bool PopupBlocker::IsIntentAllowed(PopupIntentFlags intent) const {
  // All bits of the intent have to be among the allowed ones: 6 allows 2 but not 3, as 6 & 3 is 2.
  // None is checked apart because an intent without bits would pass the mask even there.
  return m_allowedIntentFlags != PopupIntentFlags::None &&
         (int32_t(m_allowedIntentFlags) & int32_t(intent)) == int32_t(intent);
}

void PopupControllerScope::RegisterShownPopup(PopupInstance& popup) {
  if (!s_CurrentScope) return;
  auto& shown = s_CurrentScope->m_shownPopups;
  // Written into the parameters of this very request, so the callers run want() before they
  // register the popup, and add it to its layer afterwards.
  if (s_CurrentScope->ShowFirstItemOnTop && !shown.empty()) popup.m_parameters->DoNotShowImmediately = true;
  if (!contains(shown, &popup)) shown.emplace_back(&popup);
}

void MoravelUIPopupController::Initialize(MoravelUIController& controller) {
  m_uiController = &controller;
  m_inputInterceptorController = object().find<MoravelUIInputInterceptorController>();
}

Ref<PopupInstance> MoravelUIPopupController::GetOrCreateInstance(const Guid& source,
                                                                 PopupInstance::Finder find) {
  const auto known = std::ranges::find_if(m_allInstances, [&](const auto& popup) {
    // The finder is part of the key, so one template asked for as two different popup types gives
    // two instances.
    return popup->assetReference() == source && popup->m_find == find;
  });
  if (known != m_allInstances.end()) return *known;
  m_allInstances.push_back(make<PopupInstance>(source, find, object()));
  return m_allInstances.back();
}

Ref<PopupInstance> MoravelUIPopupController::show(const Guid& source,
                                                  PopupInstance::Finder find,
                                                  Ref<PopupParameters> parameters) {
  // Touches are off from here until OnShowPopupReady(), which follows at once when the popup is
  // loaded already.
  if (m_inputInterceptorController) m_inputInterceptorController->InterceptEverything();
  const Ref<PopupInstance> popup = GetOrCreateInstance(source, find);
  popup->want(std::move(parameters));
  PopupControllerScope::RegisterShownPopup(*popup);
  if (popup->instance()) {
    OnShowPopupReady(*popup);
  } else {
    // prewarm() sets no such handler, so a load that it began shows nothing by itself. When the
    // same popup is asked for meanwhile, this line makes the end of that load count.
    popup->onComplete.set(
        *this, [this](AbstractQueueItem& item) { OnShowPopupReady(static_cast<PopupInstance&>(item)); });
    popup->Start();
  }
  return popup;
}

Ref<PopupInstance> MoravelUIPopupController::ShowPopup(PopupBase& popup, Ref<PopupParameters> parameters) {
  // Those given before may be gone.
  std::erase_if(m_allInstances, [](const auto& p) { return !p->m_find && !p->instance(); });
  // Searched by address, so a popup that came from a template is found too and keeps its instance,
  // with its source and finder.
  const auto known =
      std::ranges::find_if(m_allInstances, [&](const auto& p) { return p->instance() == &popup; });
  const Ref<PopupInstance> instance = known != m_allInstances.end() ? *known : make<PopupInstance>(popup);
  if (known == m_allInstances.end()) m_allInstances.push_back(instance);
  instance->want(std::move(parameters));
  PopupControllerScope::RegisterShownPopup(*instance);
  ShowPopup(*instance);
  return instance;
}

Ref<PopupInstance> MoravelUIPopupController::prewarm(const Guid& source,
                                                     PopupInstance::Finder find,
                                                     Ref<PopupParameters> parameters) {
  const Ref<PopupInstance> popup = GetOrCreateInstance(source, find);
  popup->m_parameters = std::move(parameters);
  // Instanced means set up, and such a popup keeps its wish to be shown. One that is still loading
  // loses it, so OnShowPopupReady() gives touches back and stops there.
  if (popup->State() != PopupInstanceState::Instanced) popup->m_showIntention = false;
  if (!popup->instance()) popup->Start();
  return popup;
}

// Also when there will be no popup: whatever happens, the screen takes touches again.
void MoravelUIPopupController::OnShowPopupReady(PopupInstance& popup) {
  if (m_inputInterceptorController) m_inputInterceptorController->InterceptNothing();
  if (!popup.instance()) {
    Log::MessageReleaseWithStackTrace("Popup asset failed to load.");
    // The instance stays in m_allInstances without its wish, so the next request for this template
    // finds it and calls Start() again.
    popup.forget();
    return;
  }
  // Dismiss() or prewarm() may have taken the wish back during the load.
  if (!popup.ShowIntention()) return;

  ShowPopup(popup);
  // Those that were wanted after it, and took less time, stay in front of it.
  auto* layer = popup.instance() ? dynamic_cast<PopupUILayer*>(popup.instance()->parent()) : nullptr;
  // A popup that was held back, or has closed during its setup, may be in no such layer, and then
  // there is nothing to order.
  if (!layer) return;
  // If this popup was wanted as number 4 and number 5 loaded faster, 5 > 4 picks out the other
  // one, and this popup goes behind it.
  layer->PutBehind(*popup.instance(), [&](const BaseLayerElement& other) {
    return std::ranges::any_of(m_allInstances, [&](const auto& known) {
      return known->instance() == &other && known->Index() > popup.Index();
    });
  });
}

bool MoravelUIPopupController::isHeldBack(const PopupInstance& popup) const {
  return !m_blockers.empty() && std::ranges::none_of(m_blockers, [&](const PopupBlocker* blocker) {
    return blocker->IsIntentAllowed(popup.Parameters()->IntentFlag);
  });
}

void MoravelUIPopupController::ShowPopup(PopupInstance& popup) {
  if (popup.instance()->isToClose()) return showOnceClosed(popup);
  const UIContext* context = popup.GetUIContext();
  if (context && context->IsTargetRequired() && !popup.Parameters()->UIContextTarget) {
    Log::Error("You are attempting to show a popup which requires a target which is not set. Popup: " +
               popup.instance()->object().name);
  }
  const auto waiting = std::find(m_blockedPopups.begin(), m_blockedPopups.end(), &popup);
  // Once held back, it waits for the last blocker to go.
  const bool isWaiting = waiting != m_blockedPopups.end();
  if (isWaiting && !m_blockers.empty()) return;
  if (isHeldBack(popup)) return void(m_blockedPopups.emplace_back(&popup));
  // Taken out before the setup, because the setup runs the caller's code, which may change
  // m_blockedPopups and leave this iterator invalid.
  if (isWaiting) m_blockedPopups.erase(waiting);

  popup.InvokeSetup();
  // The setup may have dismissed, closed or even unloaded the popup.
  if (!popup.ShowIntention() || !popup.instance()) return;
  // Read only now, as the setup may have asked for the popup again with other parameters.
  const PopupParameters& parameters = *popup.Parameters();
  m_uiController->AddPopup(*popup.instance(),
                           parameters.LayerDefinition ? *parameters.LayerDefinition : DefaultLayers::Popups,
                           parameters.DoNotShowImmediately);
}

void MoravelUIPopupController::showOnceClosed(PopupInstance& popup) {
  // Keeps IsActive() true although the closing takes the wish to be shown away.
  popup.m_comesBack = true;
  popup.instance()->onClosed.set(
      *this, [this, wanted = Ref(&popup), parameters = popup.m_parameters](BaseLayerElement& element) {
        // Dismiss() and ForceUnloadPopup() clear the flag to call the return off. Clearing it here
        // makes one request bring the popup back once.
        if (!std::exchange(wanted->m_comesBack, false)) return;
        // One from a template goes through show(), which loads it again if closing has unloaded
        // it. One that was handed over has no template to load, so the same object is shown.
        if (wanted->m_find) {
          show(wanted->assetReference(), wanted->m_find, parameters);
        } else {
          ShowPopup(static_cast<PopupBase&>(element), parameters);
        }
      });
}

std::vector<Ref<PopupInstance>> MoravelUIPopupController::GetActivePopups() const {
  std::vector<Ref<PopupInstance>> active;
  std::ranges::copy_if(
      m_allInstances, std::back_inserter(active), [](const auto& popup) { return popup->IsActive(); });
  return active;
}

Ref<PopupInstance> MoravelUIPopupController::GetTopActivePopup() const {
  Ref<PopupInstance> top;
  // In the stack of its layer.
  const auto place = [](const PopupInstance& popup) {
    const SceneObject& object = popup.instance()->object();
    // The place of the parent counts first, then the popup's own: (2, 0) is in front of (1, 7).
    return std::pair(object.parent()->siblingIndex(), object.siblingIndex());
  };
  for (const Ref<PopupInstance>& popup : GetActivePopups()) {
    if (popup->instance() && (!top || place(*popup) > place(*top))) top = popup;
  }
  return top;
}

void MoravelUIPopupController::ForceUnloadPopup(const Guid& source) {
  // Goes through a copy, since unloading can lead to new requests that add to m_allInstances.
  for (const Ref<PopupInstance>& popup : std::vector(m_allInstances)) {
    if (!popup->m_find || popup->assetReference() != source) continue;
    popup->m_comesBack = false;
    popup->Unload();
  }
}

void MoravelUIPopupController::ForceCloseAllPopups() {
  for (const Ref<PopupInstance>& popup : GetActivePopups()) {
    if (popup->instance()) popup->instance()->Close();
  }
}

void MoravelUIPopupController::ForceUnloadAllPopups() {
  m_blockedPopups.clear();
  m_blockers.clear();
  // Drops the controller's handlers for loaded and closed popups, so that the unloading below
  // can't show one again.
  stopListening();
  for (const Ref<PopupInstance>& popup : std::exchange(m_allInstances, {})) popup->Unload();
  // Loads that were running no longer reach OnShowPopupReady(), so touches have to be given back
  // here.
  if (m_inputInterceptorController) m_inputInterceptorController->InterceptNothing();
}

void MoravelUIPopupController::RegisterBlocker(PopupBlocker& blocker) { m_blockers.push_back(&blocker); }

bool MoravelUIPopupController::UnregisterBlocker(PopupBlocker& blocker) {
  const auto known = std::find(m_blockers.begin(), m_blockers.end(), &blocker);
  if (known == m_blockers.end()) return false;
  m_blockers.erase(known);
  // Those dismissed while they waited have to go first, because ShowPopup() runs the setup before
  // it looks at the wish.
  std::erase_if(m_blockedPopups, [](const auto& popup) { return !popup->ShowIntention(); });
  // A copy, as ShowPopup() erases from m_blockedPopups. While other blockers remain it returns at
  // once for each of these; after the last one they come in the order in which they were held
  // back.
  for (const Ref<PopupInstance>& popup : std::vector(m_blockedPopups)) {
    if (popup->instance()) ShowPopup(*popup);
  }
  return true;
}

}  // namespace mirrowen
