#include "meta/popups/RateUsPopup.h"

#include "content/data/settings/PlayerSupport.h"
#include "engine/ComponentType.h"
#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

SCREEN_TYPE(RateUsPopup, DefaultSoundsPopupBase, (), (OnConfirmButton))

void RateUsPopup::OnConfirmButton() {
  const auto& support = Injection::Need<PlayerSupportConfig>();
  const std::string page =
      support.m_forceUpdateSettings ? support.m_forceUpdateSettings->m_playStoreLink : "";
  if (!Links::open(page)) Log::Error("PlayStoreNotFound");
  Close();
}

}  // namespace mirrowen
