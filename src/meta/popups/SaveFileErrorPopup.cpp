/*
 * Shows how much room a failed save needs, as a translated text with the size in whole megabytes.
 */
#include "meta/popups/SaveFileErrorPopup.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "services/StorageServiceSaveResponse.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

SCREEN_TYPE(SaveFileErrorPopup, BootstrapPopupBase, (m_requiredSpaceField), (OnTryAgain))

void SaveFileErrorPopup::Setup(const StorageServiceSaveResponse& response) {
  constexpr int64_t megabyte = 1048576;
  // Adding one byte less than a megabyte rounds up: 1 byte gives 1, 1048577 bytes give 2.
  const int64_t megabytes = (response.GetFailedByteSize() + megabyte - 1) / megabyte;
  m_requiredSpaceField->m_text =
      Loc::TranslateWithReplacement("ui-content-download-size", "SIZE", std::to_string(megabytes));
}

}  // namespace mirrowen
