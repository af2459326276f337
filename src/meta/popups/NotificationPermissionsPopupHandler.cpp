/*
 * Keeps the answer in the preferences and closes; the event is sent by the close, not by the
 * answer, so it goes out whichever button was pressed.
 */
#include "meta/popups/NotificationPermissionsPopupHandler.h"

#include "engine/ComponentType.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "meta/popups/MetaSettingsPopup.h"

namespace mirrowen {

SCREEN_TYPE(NotificationPermissionsPopupHandler,
            DefaultSoundsPopupBase,
            (),
            (OnConfirmClicked, OnCancelClicked))

void NotificationPermissionsPopupHandler::answer(bool mayCall) {
  auto& preferences = Injection::Need<Preferences>();
  // The answer is kept as 1 or 0. It is stored before Close(), so whoever hears the event finds it
  // there.
  preferences.setInt(MetaSettingsPopup::s_notifPrefsKey, mayCall);
  preferences.save();
  Close();
}

void NotificationPermissionsPopupHandler::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  Injection::Need<EventDispatcher>().Dispatch(NotificationsPopupCancelledEvent());
}

}  // namespace mirrowen
