/*
 * Plays a chat step by step, driven by UpdateChat. InitializeChat asks for the popup, whose setup
 * hands over the display and ties its two events to this state: a tap goes to the current part,
 * and the button marks the end. Once the display is shown, AdvanceNode begins the next node
 * whenever the current part reports itself completed. m_begun is both the index of the next node
 * and the count of those dealt with, including nodes that could not be shown.
 */
#include "meta/chat/ChatState.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/Clock.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/chat/ChatDisplay.h"
#include "meta/chat/ChatNodeInstances.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

void AddChatToLoadQueue(const ChatDefinition& chat, LoadQueue& loadQueue) {
  loadQueue.AddAsset(assetGuid(CMS::settings()->m_metaModule->m_chatDisplay));
  for (auto* asset : chat.assets(*CMS::content()->m_chatConfig)) loadQueue.AddAsset(assetGuid(Ref(asset)));
}

Ref<ChatState> ChatState::InitializeChat(const ChatDefinition& chat, int32_t readLines) {
  const Ref<ChatState> state = make<ChatState>(chat);
  // A negative count would turn into a huge one as size_t and hurry through the whole chat.
  state->m_readLines = size_t(std::max(readLines, 0));
  if (!state->m_nodes.empty()) state->show();
  return state;
}

ChatState::ChatState(const ChatDefinition& chat)
    : m_chat(&chat), m_conversationStartTime(Injection::Need<Clock>().steadyNow()) {
  // Missing and ignored nodes are dropped here, so m_begun, lines() and readLines all count places
  // in the filtered list, not in the definition.
  for (const Ref<ChatNode>& node : chat.m_nodes) {
    if (node && !dynamic_cast<const ChatNodeIgnore*>(node.get())) m_nodes.push_back(node);
  }
  // A chat with nothing to show is completed from the start: the button counts as pressed, and 0
  // of 0 nodes have begun. InitializeChat opens no popup for it.
  m_nextButtonClicked = m_nodes.empty();
}

ChatState::~ChatState() = default;

void ChatState::show() {
  const auto parameters = make<PopupInstanceParameters<ChatDisplay>>();
  parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
  parameters->IntentFlag = PopupIntentFlags::Cutscene;
  // The setup may run after this state is gone, hence the weak reference.
  parameters->SetupFunction = [self = Weak<ChatState>(this)](ChatDisplay& display) {
    if (!self) return;
    self->m_display = &display;
    display.onClick.clear();
    display.onNextButton.clear();
    display.onClick.add(*self, [state = self.get()] {
      if (state->m_current) state->m_current->OnScreenClicked();
    });
    display.onNextButton.add(*self, [state = self.get()] { state->m_nextButtonClicked = true; });
  };
  auto& popups = Injection::Need<MoravelUIPopupController>();
  const Guid display = assetGuid(CMS::settings()->m_metaModule->m_chatDisplay);
  m_popup = popups.ShowPopup<ChatDisplay>(display, parameters);
}

bool ChatState::IsCompleted() const { return m_nextButtonClicked && m_begun >= m_nodes.size(); }

void ChatState::UpdateChat() {
  const TimeSpan patience = TimeSpan::fromSeconds(8);
  if (IsCompleted()) return;
  // Counted from construction, so time spent waiting for the popup's turn is included. Giving up
  // sets both halves of IsCompleted, so that whoever waits for the chat is not stuck. Once there
  // is a display this limit no longer applies.
  if (!m_display && Injection::Need<Clock>().steadyNow() - m_conversationStartTime > patience) {
    Log::Error("The chat " + m_chat->id() + " can't be shown");
    m_begun = m_nodes.size();
    m_nextButtonClicked = true;
  }
  if (!m_display || !m_display->isShown()) return;
  // Normally one node begins per update, but lines already read follow within the same call: with
  // 3 read, all three begin at once. A question halts that until it is answered. The bound by the
  // number of nodes matters, because AdvanceNode can't raise m_begun beyond it and the loop would
  // not end.
  if (m_begun == 0 || (m_current && m_current->IsCompleted())) AdvanceNode();
  // What had to be written has to be written again.
  while (m_begun < std::min(m_readLines, m_nodes.size()) &&
         !dynamic_cast<const ChatNodeInputInstance*>(m_current.get()))
    AdvanceNode();
}

// The last part gets its tap from here. A line is then completed, so the next update calls this
// again with no node left, m_current stays null and the display is told that the chat is over.
// Nodes that can't be shown are passed over in the same call.
void ChatState::AdvanceNode() {
  m_current = nullptr;
  while (m_begun < m_nodes.size()) {
    // The count rises before the attempt, so a node that fails is not tried again.
    if (StartNode(*m_nodes[m_begun++])) break;
  }
  // The last line needs no tap of its own: the button comes with it. A word has to be written first, and a
  // picture seen to its end.
  if (m_begun == m_nodes.size()) m_current ? m_current->OnScreenClicked() : m_display->OnChatCompleted();
}

bool ChatState::StartNode(const ChatNode& node) {
  const ChatConfig& config = *CMS::content()->m_chatConfig;
  const Ref source(node.GetTemplateReference(config, *m_chat));
  SceneObject* place = m_display->m_nodeContainer.get();
  if (!source || !place) return false;
  auto& assets = Injection::Need<Assets>();
  const Ref<Object> asset = assets.loadNow(assetGuid(source));
  const auto* const look = dynamic_cast<const Template*>(asset.get());
  if (!look) {
    Log::MessageRelease("Trying to display a chat node which is not yet loaded: " + m_chat->id() +
                        "! Skipping node.");
    return false;
  }
  const Ref<Object> frame =
      config.m_nodeContainer ? assets.loadNow(assetGuid(config.m_nodeContainer)) : nullptr;
  // The optional frame goes into the display's container, and the node's own template then goes
  // into the frame.
  if (const auto* around = dynamic_cast<const Template*>(frame.get())) place = &around->instantiate(*place);
  m_current = look->instantiate(*place).find<ChatNodeInstance>();
  if (!m_current) return false;
  // The part is filled before the display takes it in.
  m_current->InitializeNode(node);
  m_display->AddNode(*m_current);
  return true;
}

void ChatState::Cleanup(bool skipped) {
  const TimeSpan time = Injection::Need<Clock>().steadyNow() - m_conversationStartTime;
  tellMeta(ChatCompletedEvent{{}, m_chat->id(), int32_t(time.totalSeconds()), skipped});
}

// Already reports the chat as skipped, so calling Cleanup after it would report it twice. The
// popup is dismissed even if its display never arrived.
ChatDisplay* ChatState::Abort() {
  ChatDisplay* const display = m_display.get();
  if (m_popup) m_popup->Dismiss();
  m_display = nullptr;
  Cleanup(true);
  return display;
}

}  // namespace mirrowen
