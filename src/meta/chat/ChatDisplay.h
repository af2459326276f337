#pragma once

#include <vector>

#include "engine/Tween.h"
#include "engine/canvas/Stage.h"
#include "ui/framework/MoravelBackButtonController.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

class ChatNodeInstance;

// The lines of a chat, the newest at the bottom, with the town above them. A tap anywhere asks for the next.
class ChatDisplay final : public PopupBase, public ClickListener, public IBackButtonIgnore {
 public:
  static const ComponentType Type;

  Weak<ScrollView> m_scrollView;
  Weak<SceneObject> m_nodeContainer, m_finishChatButton;
  // Tells that a tap goes on.
  Weak<SceneObject> m_more;

  Event<> onClick, onNextButton;

  void AddNode(ChatNodeInstance& node);
  // Nothing follows: a button ends the chat.
  void OnChatCompleted();
  void OnChatCompleteButtonClick();
  void pointerClick(const Pointer& pointer) override;

 protected:
  void DoPlace() override;
  void DoShow() override;
  void DoHide() override;
  void DoCompleteHide() override;
  void lateUpdate() override;

 private:
  void scrollToBottom();
  // The keyboard needs the lower part of the screen.
  void makeRoomForKeyboard(bool isWriting);

  Weak<ChatNodeInstance> m_newest;
  Ref<Tween> m_newNode;
  float m_viewBottom = 0;  // as its template has it
};

}  // namespace mirrowen
