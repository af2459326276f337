#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class TaskProgressionNode;

// What the player wants costs more coins than there are: customers pay them.
class NotEnoughCoinsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  void OnPlayNowPressed() { Close(); }
};

// Names a task of the story that waits.
class TaskReminderPopUp final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_text;

  void SetupContent(const TaskProgressionNode& task);
};

// Words in town with something in them that the player has chosen, such as a name: "[stallName] opens soon".
class PlayerSuppliedText final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_TextField;
  std::string m_Text;

 protected:
  void onEnabled() override;
};

}  // namespace mirrowen
