/*
 * Queue steps that last until an element is hidden; if it is gone, showing fails while waiting
 * simply ends.
 */
#include "ui/framework/UiElementQueueItem.h"

#include "ui/framework/IUiShowHide.h"

namespace mirrowen {

Async<> UiElementQueueItem::show() {
  if (!m_element) co_return End(ExecutionQueueResult::Fail);
  if (!m_element->isShown()) m_element->Show();
  co_await m_element->untilHidden();
  End();
}

Async<> UIHideQueueItem::wait() {
  if (m_element && m_element->isVisible()) co_await m_element->untilHidden();
  End();
}

}  // namespace mirrowen
