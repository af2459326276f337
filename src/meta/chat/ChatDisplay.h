#pragma once

#include <vector>

#include "engine/Tween.h"
#include "engine/canvas/Stage.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

class AssetImage;
class ChatNode;

// Shows a part of a chat. A tap on the screen completes it.
class ChatNodeInstance : public Component {
 public:
  virtual void InitializeNode(const ChatNode& node) = 0;
  virtual void OnScreenClicked() { m_completed = true; }
  bool IsCompleted() const { return m_completed; }

 protected:
  bool m_completed = false;
};

// A line that somebody says: who it is, and what.
class ChatNodeTextInstance final : public ChatNodeInstance {
 public:
  static const ComponentType Type;

  Weak<Label> m_chatText, m_characterName;
  // A still picture of the speaker, or what holds a drawn one.
  Weak<AssetImage> m_emoteImage;
  Weak<SceneObject> m_portraitContainer;

  void InitializeNode(const ChatNode& node) override;

 private:
  // So that the player sees who talks.
  void nod();
};

// The lines of a chat, the newest at the bottom, with the town above them. A tap anywhere asks for the next.
class ChatDisplay final : public PopupBase, public ClickListener {
 public:
  static const ComponentType Type;

  Weak<ScrollView> m_scrollView;
  Weak<SceneObject> m_nodeContainer, m_finishChatButton;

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

  Ref<Tween> m_newNode;
};

}  // namespace mirrowen
