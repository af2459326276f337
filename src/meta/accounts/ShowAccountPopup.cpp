#include "meta/accounts/ShowAccountPopup.h"

#include "foundation/Injection.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {

MoravelUIPopupController* accountPopups() {
  const auto* loading = Injection::Get<MoravelLoadingScreenController>();
  if (loading && loading->isShown()) {
    if (auto* popups = loading->object().find<MoravelUIPopupController>()) return popups;
  }
  return Injection::Get<MoravelUIPopupController>();
}

}  // namespace mirrowen
