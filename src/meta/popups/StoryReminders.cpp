/*
 * Fills the label of a task reminder with the task's title, and a label in town with a text whose
 * placeholders the player model replaces whenever the component is enabled.
 */
#include "meta/popups/StoryReminders.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/story/StoryProgressionNodes.h"
#include "save/IPlayerModel.h"

namespace mirrowen {

SCREEN_TYPE(NotEnoughCoinsPopup, DefaultSoundsPopupBase, (), (OnPlayNowPressed))
SCREEN_TYPE(TaskReminderPopUp, DefaultSoundsPopupBase, (m_text))
SCREEN_TYPE(PlayerSuppliedText, Component, (m_TextField, m_Text))

void TaskReminderPopUp::SetupContent(const TaskProgressionNode& task) {
  if (m_text) m_text->m_text = task.title();
}

void PlayerSuppliedText::onEnabled() {
  if (!m_TextField) return;
  // "[stallName] opens soon" coming back unchanged leaves the label empty.
  const std::string text = Injection::Need<IPlayerModel>().ApplyStringReplacements(m_Text);
  // Nothing was chosen yet, and nobody reads gaps.
  m_TextField->m_text = text.find('[') == std::string::npos || text != m_Text ? text : "";
}

}  // namespace mirrowen
