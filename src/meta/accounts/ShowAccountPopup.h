#pragma once

#include "content/data/settings/UISettings.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// Accounts matter before the town is there, too: while the loading screen is up, their popups come on top of
// it.
MoravelUIPopupController* accountPopups();

// Null while the game is built anew: an answer may come when there is no content yet.
const UISettings* accountPopupSettings();

template <class T>
void showAccountPopup(Ref<VeskAssetReferenceWrapper> UISettings::*popup,
                      std::function<void(T&)> setUp,
                      const UILayerDefinition* layer = nullptr) {
  MoravelUIPopupController* popups = accountPopups();
  const UISettings* settings = accountPopupSettings();
  if (popups && settings) popups->ShowPopup<T>(assetGuid(settings->*popup), std::move(setUp), layer);
}

// The one that is open, also under another one, or null.
template <class T>
T* openAccountPopup() {
  MoravelUIPopupController* popups = accountPopups();
  T* popup = popups ? popups->GetPopupOfType<T>() : nullptr;
  return popup && popup->parent() ? popup : nullptr;
}

}  // namespace mirrowen
