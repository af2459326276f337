#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// Accounts matter before the town is there, too: while the loading screen is up, their popups come on top of
// it.
MoravelUIPopupController* accountPopups();

template <class T>
void showAccountPopup(const Ref<VeskAssetReferenceWrapper>& popup, std::function<void(T&)> setUp) {
  MoravelUIPopupController* popups = accountPopups();
  if (!popups) return;
  popups->ShowPopup<T>(assetGuid(popup), std::move(setUp));
}

// The one that is open, also under another one, or null.
template <class T>
T* openAccountPopup() {
  MoravelUIPopupController* popups = accountPopups();
  T* popup = popups ? popups->GetPopupOfType<T>() : nullptr;
  return popup && popup->parent() ? popup : nullptr;
}

}  // namespace mirrowen
