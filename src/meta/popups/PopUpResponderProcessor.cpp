/*
 * Either leaves the popup to wait for a quiet moment and ends at once, or starts it now and ends
 * when its queue item completes.
 */
#include "meta/popups/PopUpResponderProcessor.h"

#include "content/framework/CmsId.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

// The story goes on also when there is no such popup.
void PopUpResponderProcessor::Activate() {
  const PopUpResponderDefinition* content = responder().content();
  if (!content) return End();
  const Guid source = assetGuid(content->m_template);
  Log::MessageRelease("PopUpResponderProcessor1 " + CmsId(*content).ToString());
  Log::MessageRelease("PopUpResponderProcessor2 " + source.toString());
  if (!content->m_waitForClose) {
    // The callback takes a copy of the Guid and nothing of the processor, which has already ended
    // when the popup opens later.
    Injection::Need<MetaPriorityManager>().WhenQuiet(responder(), 0, MetaIdleFlags::Idle, [source] {
      Injection::Need<MoravelUIPopupController>().ShowPopup(source);
    });
    return End();
  }
  const auto popup = make<ShowPopupQueueItem<PopupBase>>(source);
  popup->onComplete.add(*this, [this, popup](AbstractQueueItem&) {
    // Deactivate() may have ended it while the popup was still open.
    if (isRunning()) End();
  });
  popup->Start();
}

}  // namespace mirrowen
