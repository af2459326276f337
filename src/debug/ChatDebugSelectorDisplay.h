#pragma once

#include <string>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/canvas/Graphic.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

// A line of the list below: a category, or a chat.
class ChatDebugSelectorItem final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_textField;
  Event<> pressed;

  void OnClick() { pressed.raise(); }
};

// For testers: lists all chats, plays one and comes back. What stands before the last "-" of a chat's id is
// its category.
class ChatDebugSelectorDisplay final : public PopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_containerNode, m_backButton, m_confirmButton;
  TemplateOf<ChatDebugSelectorItem> m_itemTemplate;
  Color m_selectedColor{0.88f, 0.32f, 0.49f, 1}, m_passiveColor{0.2f, 0.3f, 0.4f, 1};
  Weak<Label> m_categoryTextField;

  static void ShowDisplay();
  void SetupCategoryView();
  void OnClickStartChat();

 protected:
  void DoPlace() override;

 private:
  struct ChatCategory {
    std::string name;
    std::vector<std::string> chats;  // without the category
  };
  void PopulateCategoryList();
  void SetupItemView(const ChatCategory& category);
  ChatDebugSelectorItem& addItem(const std::string& name);
  // Whether a chat is chosen, and all of them can be seen.
  void clear(const std::string& title, bool isCategory);

  std::vector<ChatCategory> m_categoryList;
  std::string m_selectedChat;  // its id
};

}  // namespace mirrowen
