/*
 * Lets a tester pick a chat in two steps, first the category and then the chat, and asks the meta
 * game to play it. Placing the popup sorts the chat ids into categories once; the two views are
 * then built from that list, each clearing the container before it adds its own items. Choosing a
 * chat stores its full id and brings up the confirm button, and starting it closes the popup
 * before the request goes out.
 */
#include "debug/ChatDebugSelectorDisplay.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/MetaUpdateFSM.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(ChatDebugSelectorItem, Component, (m_textField), (OnClick))
SCREEN_TYPE(ChatDebugSelectorDisplay,
            PopupBase,
            (m_containerNode,
             m_backButton,
             m_confirmButton,
             m_itemTemplate,
             m_selectedColor,
             m_passiveColor,
             m_categoryTextField),
            (SetupCategoryView, OnClickStartChat))

void ChatDebugSelectorDisplay::ShowDisplay() {
  Injection::Need<MoravelUIPopupController>().ShowPopup<ChatDebugSelectorDisplay>(
      assetGuid(CMS::settings()->m_metaModule->m_chatDebugSelectorDisplay));
}

void ChatDebugSelectorDisplay::DoPlace() {
  PopupBase::DoPlace();
  // The categories must be there before the first view is built from them.
  PopulateCategoryList();
  SetupCategoryView();
}

void ChatDebugSelectorDisplay::PopulateCategoryList() {
  m_categoryList.clear();
  for (const auto& chat : CMS::content()->m_chats->rows()) {
    // The last dash divides the id: "intro-anna-2" goes to category "intro-anna" as "2". An id
    // without a dash keeps its full text and goes to the category with the empty name.
    const size_t end = chat->id().rfind('-');
    const std::string name = end == std::string::npos ? "" : chat->id().substr(0, end);
    auto category = std::ranges::find(m_categoryList, name, &ChatCategory::name);
    // Inserting may move the vector's storage, so the iterator is taken from the insert itself.
    if (category == m_categoryList.end()) category = m_categoryList.insert(category, {name, {}});
    category->chats.push_back(end == std::string::npos ? chat->id() : chat->id().substr(end + 1));
  }
  // The empty name sorts before the others, so "root" leads the list.
  std::ranges::sort(m_categoryList, {}, &ChatCategory::name);
}

static std::string titleOf(const std::string& category) { return category.empty() ? "root" : category; }

void ChatDebugSelectorDisplay::clear(const std::string& title, bool isCategory) {
  // Walks a copy of the children, because destroying one may change the list it stands in.
  for (const Ref<SceneObject>& item : std::vector(m_containerNode->children())) item->destroy();
  m_categoryTextField->m_text = title;
  m_backButton->setActive(isCategory);
  // Off in both views until a chat is picked, so nothing can be started without a choice made in
  // the current view.
  m_confirmButton->setActive(false);
}

ChatDebugSelectorItem& ChatDebugSelectorDisplay::addItem(const std::string& name) {
  ChatDebugSelectorItem& item = *m_itemTemplate.instantiate(*m_containerNode);
  item.m_textField->m_text = name;
  item.m_textField->m_textColor = m_passiveColor;
  return item;
}

void ChatDebugSelectorDisplay::SetupCategoryView() {
  clear("", false);
  for (const ChatCategory& category : m_categoryList) {
    addItem(titleOf(category.name)).pressed.add(*this, [this, category] { SetupItemView(category); });
  }
}

void ChatDebugSelectorDisplay::SetupItemView(const ChatCategory& category) {
  clear(titleOf(category.name), true);
  for (const std::string& chat : category.chats) {
    ChatDebugSelectorItem& item = addItem(chat);
    // Puts back the category that was cut off for display, since the chat is looked up by its full
    // id.
    const std::string id = category.name.empty() ? chat : category.name + "-" + chat;
    item.pressed.add(*this, [this, id, chosen = &item] {
      // Repaints every item, so the one chosen before loses its highlight without being
      // remembered.
      for (const auto* other : m_containerNode->findAllBelow<ChatDebugSelectorItem>())
        other->m_textField->m_textColor = other == chosen ? m_selectedColor : m_passiveColor;
      m_selectedChat = id;
      m_confirmButton->setActive(true);
    });
  }
}

void ChatDebugSelectorDisplay::OnClickStartChat() {
  Close();
  // ShowDisplay travels with the request as the way back to this list once the chat is over.
  tellMeta(ChatRequestedEvent{{}, Ref(CMS::content()->m_chats->GetById(m_selectedChat)), {}, ShowDisplay});
}

}  // namespace mirrowen
