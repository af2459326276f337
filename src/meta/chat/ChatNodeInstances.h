#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AssetImage;
class ChatNode;
class ChatNodeInput;

// Shows a part of a chat. A tap on the screen completes it.
class ChatNodeInstance : public Component {
 public:
  virtual void InitializeNode(const ChatNode& node) = 0;
  virtual void OnScreenClicked() { m_completed = true; }
  virtual bool IsCompleted() const { return m_completed; }
  // Something newer stands below it.
  virtual void OnLoseFocus() {}
  // The chat closes: what moves here may say so, by its bool "Close".
  void OnClose();

 protected:
  bool m_completed = false;
};

// Moves the mouth below there for about as long as it takes to say this.
void LetSpeak(const SceneObject& portrait, const std::string& text);

// A line that somebody says: who it is, and what. Faces that can show it look as the line wants it, by a
// state of their animator. All that moves in them hears by its bool "Speak" when they speak, and by "Rest"
// that somebody else does.
class ChatNodeTextInstance final : public ChatNodeInstance {
 public:
  static const ComponentType Type;

  Weak<Label> m_chatText, m_characterName;
  // In the speaker's colour; behind the name it is stronger.
  std::vector<Weak<Graphic>> m_chatBackground;
  Weak<Graphic> m_characterBackground;
  // A still picture of the speaker, or what holds a drawn one.
  Weak<AssetImage> m_emoteImage;
  Weak<SceneObject> m_portraitContainer;

  void InitializeNode(const ChatNode& node) override;
  void OnLoseFocus() override;

 private:
  // So that the player sees who talks.
  void nod();
};

// A picture between the lines. It has to be seen to its end. Cards of an album may show it too, in a layout
// of its own.
class ChatNodeTemplateInstance final : public ChatNodeInstance {
 public:
  static const ComponentType Type;

  Weak<Label> m_text;
  Weak<SceneObject> m_cardLayout, m_chatLayout;

  void InitializeNode(const ChatNode& node) override;
  bool IsCompleted() const override;
  // Nothing moves or sounds there.
  void ShowCardLayout();

 private:
  void showLayout(bool isCard);
};

// Asks the player for a word, and keeps it: from then on it stands wherever a text has a gap for it.
class ChatNodeInputInstance final : public ChatNodeInstance {
 public:
  static const ComponentType Type;

  Weak<Label> m_promptText, m_validationText;
  Weak<InputField> m_inputField;
  Weak<Button> m_button;
  Weak<SceneObject> m_buttonText, m_buttonCompleteIcon;
  Color m_invalidColor{0.9f, 0.2f, 0.2f, 1};

  void InitializeNode(const ChatNode& node) override;
  void OnScreenClicked() override {}
  void OnButtonClicked();

 private:
  bool ValidateText(const std::string& text, bool checkMinimum) const;
  void flashRules();

  Ref<const ChatNodeInput> m_inputNode;
  Color m_validationColor;
};

}  // namespace mirrowen
