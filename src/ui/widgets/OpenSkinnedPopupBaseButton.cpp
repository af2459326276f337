/*
 * Opens the popup that the surrounding skin assigns to m_popupId. SetupFromParent looks for the
 * nearest skin above and keeps the popup's guid in m_popupReference; it runs on creation and once
 * more at a click if the guid is still empty. The click is listened to only between onEnabled and
 * onDisabled.
 */
#include "ui/widgets/OpenSkinnedPopupBaseButton.h"

#include "engine/canvas/Button.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(OpenSkinnedPopupBaseButton, Component, (m_popupId))

void OpenSkinnedPopupBaseButton::onCreated() {
  SetupFromParent();
  if (!object().findAbove<ISkinPrefab>()) Log::Error("No skin found in parent objects of " + object().name);
}

void OpenSkinnedPopupBaseButton::SetupFromParent() {
  const auto* parent = object().findAbove<ISkinPrefab>();
  const SkinObjectDefinition* skin = parent ? parent->skin() : nullptr;
  if (!skin) return;
  for (const Ref<AbstractSkinKV>& entry : skin->m_mapping) {
    const auto* asset = dynamic_cast<const SkinAssetKeyValue*>(entry.get());
    // Entries of another kind or marked as null don't count. The loop goes on after a match, so
    // the last one wins.
    if (asset && !asset->m_isNull && asset->m_key.guid() == m_popupId.guid()) {
      m_popupReference = assetGuid(asset->m_reference);
    }
  }
}

void OpenSkinnedPopupBaseButton::onEnabled() {
  if (auto* button = object().find<Button>()) button->clicked.add(*this, [this] { open(); });
}

// Undoes the add in onEnabled, which runs anew each time the component is enabled.
void OpenSkinnedPopupBaseButton::onDisabled() { stopListening(); }

void OpenSkinnedPopupBaseButton::open() {
  // A popup learns of its skin after its buttons have been made.
  if (m_popupReference.empty()) SetupFromParent();
  // Still empty after the second look means that there is no skin above or that it has no entry
  // for this id.
  if (m_popupReference.empty()) return Log::Error("The skin has no popup for " + object().name);
  Injection::Need<MoravelUIPopupController>().ShowPopup(m_popupReference);
}

}  // namespace mirrowen
