/*
 * Sends an analytics event for each support case and each account deletion. The constructor
 * subscribes to both, so creating the object is all it takes.
 */
#include "analytics/ShellAnalyticsListener.h"

#include "economy/CurrencyName.h"
#include "engine/Preferences.h"
#include "foundation/Injection.h"
#include "meta/accounts/AccountEvents.h"
#include "save/SupportCase.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

ShellAnalyticsListener::ShellAnalyticsListener() {
  EventDispatcher& bus = Injection::Need<EventDispatcher>();
  bus.Add<GameEvents::SupportCase>(*this, [](const auto& happened) {
    // A case without a currency is sent with an empty name.
    const std::string currency =
        happened.currencyId == CurrencyId::None ? "" : CurrencyName::InCode(happened.currencyId);
    track(SupportEvent{happened.name, currency, happened.itemName, happened.misc, happened.amount});
  });
  bus.Add<GameEvents::AccountDeletion>(*this, [](const auto& deletion) {
    // The count is read from the preferences when the event arrives.
    const int32_t count = Injection::Need<Preferences>().getInt("AccountDeletionCount");
    track(AccountDeletionEvent{deletion.context, count, deletion.userId});
  });
}

}  // namespace mirrowen
