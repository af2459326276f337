/*
 * Records which popups a player sees in a row, what each had for sale and which button led to it,
 * and sends this as one analytics event. The controller listens to the UI for popups being shown
 * and for buttons being pressed, and record turns each shown popup into an entry of the current
 * session. The task owns the controller and polls it in Update: once the game is quiet it sends
 * the session and wipes it, and a session that reaches the popup limit is sent earlier, in parts
 * that share one id.
 */
#include "store/screens/MonetisationPopupTracking.h"

#include "analytics/IPlayerSegmentsManager.h"
#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreSettings.h"
#include "engine/TypeName.h"
#include "engine/canvas/Button.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/InstancePlaceholder.h"
#include "meta/MetaPriorityManager.h"
#include "services/IEventTrackingService.h"
#include "services/ServiceManager.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreProduct.h"
#include "store/screens/ProductDisplay.h"
#include "store/screens/PurchaseSuccessPopup.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UIPurchaseContext.h"
#include "ui/input/InputGuards.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

void MoravelUIMonetisationPopupTrackingController::Initialize() {
  auto& screen = Injection::Need<OstrelUIController>();
  screen.onPopupElementAdded.add(*this, [this](PopupUILayer&, PopupBase& popup) {
    // Recording waits until the popup is shown, since its contents are read from the objects below
    // it. The handler holds the popup weakly and does nothing once it is gone.
    popup.onShown.set(*this, [this, shown = Weak<PopupBase>(&popup)](IUiShowHide&) {
      if (shown) record(*shown);
    });
  });
  if (auto* buttons = screen.object().findBelow<UISingleButtonInterceptor>(Inactive::Include)) {
    buttons->onButtonTracked.add(*this, [this](Button& button) { m_trackedButton = &button; });
  }
}

static std::string describe(const Button* button) {
  // Without a button that still exists, the popup counts as having opened by itself.
  if (!button) return "automatic";
  const SceneObject& object = button->object();
  std::string text;
  if (const auto* placeholder = object.findAbove<SceneObjectInstancePlaceholder>();
      placeholder && placeholder->instance()) {
    text += "Entrypoint: " + className(typeid(*placeholder->instance()));
  }
  if (const auto* popup = object.findAbove<PopupBase>()) text += "Popup: " + popup->object().name;
  if (const auto* display = object.findAbove<ProductDisplay>(); display && display->product()) {
    text += "Product: " + display->product()->Definition().id();
  }
  // The parts follow each other without a separator. A button "Buy" under "Row" in a popup "Shop",
  // with no product around it, gives "Popup: ShopButton: Row-Buy".
  return text + "Button: " + (object.parent() ? object.parent()->name : "") + "-" + object.name;
}

void MoravelUIMonetisationPopupTrackingController::record(PopupBase& popup) {
  PopupData data;
  data.assetId = popup.object().name;
  data.className = className(typeid(popup));
  data.popupDepth = std::to_string(Injection::Need<MoravelUIPopupController>().GetActivePopups().size());
  std::vector<const StoreProduct*> products;
  for (const UIPurchaseContext* context : popup.object().findAllBelow<UIPurchaseContext>())
    products.push_back(dynamic_cast<const StoreProduct*>(context->Target()));
  if (const auto* success = dynamic_cast<const PurchaseSuccessPopup*>(&popup))
    products.push_back(success->product());
  for (const StoreProduct* product : products) {
    // Null stands for a context whose target is no plain StoreProduct, or for a success popup
    // without one.
    if (!product) continue;
    if (const auto* duration = product->GetFeature<ProductFeatureDuration>()) {
      const auto left = int32_t(duration->GetRemainingTime().totalSeconds());
      // Keeps the shortest time of all products shown: with 3600 and then 900 seconds left it ends
      // at 900. Products without a duration don't count.
      data.offerTimeRemaining = std::min(data.offerTimeRemaining.value_or(left), left);
    }
    const std::string& id = product->Definition().id();
    // Only what costs real money is listed, and once even if several contexts show it. This list
    // also decides whether the session is sent at all.
    if (product->Cost<RealCostDefinition>() && !contains(data.availableProducts, id)) {
      data.availableProducts.push_back(id);
    }
  }
  m_hasMonetisationFlow |= !data.availableProducts.empty();
  const auto& settings = CMS::monetisation()->m_storeAnalyticsSettings;
  if (settings && int32_t(data.availableProducts.size()) > settings->m_sessionProductLimit) {
    data.availableProducts.resize(std::min<size_t>(data.availableProducts.size(), 10));
    data.availableProducts.emplace_back("...");
  }
  data.trackedButton = describe(m_trackedButton.get());
  // A press explains one popup only. Were it kept, the next popup that opens by itself would be
  // credited to the same button.
  m_trackedButton.reset();
  if (m_popupSessionId.empty()) m_popupSessionId = Guid::unique().toString();
  m_popupSessionData.push_back(std::move(data));
}

void MoravelUIMonetisationPopupTrackingController::WipePopupSession() {
  m_popupSessionId.clear();
  m_popupSessionData.clear();
  m_hasMonetisationFlow = false;
}

void MoravelUIMonetisationPopupTrackingController::WipePopupData() {
  if (m_popupSessionData.size() > 1) {
    m_popupSessionData.erase(m_popupSessionData.begin(), m_popupSessionData.end() - 1);
  }
}

void UiPopupTrackingTask::Enter() {
  Injection::Map<MoravelUIMonetisationPopupTrackingController>(m_tracking);
  m_tracking->Initialize();
}

void UiPopupTrackingTask::send() const {
  // Sessions in which nothing was for real money are not sent.
  if (!m_tracking->hasMonetisationFlow()) return;
  const auto* segments = Injection::Get<IPlayerSegmentsManager>();
  track(
      MonetisationPopupTrackingEvent{m_tracking->PopupSessionData(),
                                     segments ? std::optional(segments->AssignedSegmentIds()) : std::nullopt,
                                     m_tracking->PopupSessionId()});
}

void UiPopupTrackingTask::Update() {
  // This is a reference to the controller's own list, so the size checked below is the current one
  // even if the session has been wiped by then.
  const auto& popups = m_tracking->PopupSessionData();
  if (popups.empty()) return;
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *this, 0, MetaIdleFlags::Idle | MetaIdleFlags::Core, [this] {
        send();
        m_tracking->WipePopupSession();
      });
  const auto& settings = CMS::monetisation()->m_storeAnalyticsSettings;
  const int32_t limit = settings ? settings->m_sessionPopupLimit : 0;
  // The limit must be above 1 because WipePopupData leaves one entry: with a limit of 1 that entry
  // would be sent again at every update. With a limit of 5, five entries are sent, one stays, and
  // four more popups fill the next part.
  if (limit > 1 && int32_t(popups.size()) >= limit) {
    send();
    m_tracking->WipePopupData();
  }
}

void UiPopupTrackingTask::Exit() { m_tracking->Dispose(); }

}  // namespace mirrowen
