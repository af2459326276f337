#include "meta/popups/PopUpResponderProcessor.h"

#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {

// The story goes on also when there is no such popup.
void PopUpResponderProcessor::Activate() {
  const PopUpResponderDefinition* content = responder().content();
  if (!content) return End();
  const auto popup = make<ShowPopupQueueItem<PopupBase>>(assetGuid(content->m_template));
  popup->onComplete.add(*this, [this, popup](AbstractQueueItem&) {
    if (isRunning()) End();
  });
  const bool waits = content->m_waitForClose;
  popup->Start();
  if (!waits && isRunning()) End();
}

}  // namespace mirrowen
