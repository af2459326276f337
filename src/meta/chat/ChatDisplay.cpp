#include "meta/chat/ChatDisplay.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "meta/chat/ChatNodeInstances.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/input/UILayerUtil.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(ChatDisplay,
               PopupBase,
               (m_scrollView, m_nodeContainer, m_finishChatButton, m_more),
               (OnChatCompleteButtonClick))

void ChatDisplay::DoPlace() {
  PopupBase::DoPlace();
  disableFade = true;
  setActive(m_finishChatButton, false);
  if (m_scrollView) m_viewBottom = needRect(m_scrollView->object()).m_anchorMin.y;
}

void ChatDisplay::DoShow() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayChatStart();
  PopupBase::DoShow();
}

void ChatDisplay::DoHide() {
  for (auto* node : object().findAllBelow<ChatNodeInstance>()) node->OnClose();
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayChatEnd();
  PopupBase::DoHide();
}

void ChatDisplay::DoCompleteHide() {
  makeRoomForKeyboard(false);
  if (m_newNode) m_newNode->complete();
  if (m_nodeContainer) {
    for (const Ref<SceneObject>& line : std::vector(m_nodeContainer->children())) line->destroy();
  }
  PopupBase::DoCompleteHide();
}

// What doesn't fit into the view fades away whole: none is cut at its ends, or stays there half faded. Who
// speaks next comes up from below it.
void ChatDisplay::lateUpdate() {
  if (!m_scrollView || !m_nodeContainer) return;
  // Hats stand out of their lines.
  constexpr float hat = 50;
  RectTransform& view = m_scrollView->viewport();
  const Rect seen = UILayerUtil::CalculateScreenRect(view.object());
  const float end = seen.bottom() - hat * seen.height / std::max(view.size().y, 1.f);
  const float step = 8 * float(world().time.unscaledDelta);
  const SceneObject* const coming =
      m_newest && m_newNode && m_newNode->running() ? &m_newest->object() : nullptr;
  for (const Ref<SceneObject>& line : m_nodeContainer->children()) {
    auto* const group = line->find<CanvasGroup>();
    if (!group) continue;
    const Rect area = UILayerUtil::CalculateScreenRect(*line);
    const bool fits = area.bottom() <= end + 1 && (area.y >= seen.y - 1 || line.get() == coming);
    group->m_alpha = std::clamp(group->m_alpha + (fits ? step : -step), 0.f, 1.f);
  }
}

// The hat of who speaks next would cover the name above it. Somebody whose own next line follows has it below
// that one only; anybody else stands further down.
static void keepNameInSight(ChatNodeInstance& before, ChatNodeInstance& next) {
  const auto* const said = dynamic_cast<ChatNodeTextInstance*>(&before);
  const auto* const more = dynamic_cast<ChatNodeTextInstance*>(&next);
  if (!said || !more || !said->m_characterName || !more->m_characterName || !said->m_characterBackground)
    return;
  if (said->m_characterName->m_text == more->m_characterName->m_text) {
    return said->m_characterBackground->object().setActive(false);
  }
  const auto side = [](const ChatNodeTextInstance& line) {
    return needRect(line.m_characterBackground->object()).m_anchorMin.x;
  };
  constexpr float hat = 45;
  auto* const room = more->object().find<LayoutElement>();
  if (room && more->m_characterBackground && side(*said) == side(*more)) room->m_minHeight += 2 * hat;
}

// It comes up from below with all the others, and grows out of its speaker.
void ChatDisplay::AddNode(ChatNodeInstance& node) {
  if (m_newest) {
    keepNameInSight(*m_newest, node);
    m_newest->OnLoseFocus();
  }
  m_newest = &node;
  makeRoomForKeyboard(dynamic_cast<ChatNodeInputInstance*>(&node));
  auto* const lines = m_nodeContainer->find<StackLayout>();
  if (!lines) return;
  constexpr float seconds = 0.2f;
  if (m_newNode) m_newNode->complete();
  const float whole = heightsOf(needRect(node.object()), needRect(*m_nodeContainer).size().x).preferred;
  const float below = lines->m_padding.w;
  lines->m_padding.w -= whole;
  m_newNode = tweenValue(world(), *lines, below - whole, below, seconds, [this, lines](float bottom) {
    lines->m_padding.w = bottom;
    scrollToBottom();
  });
  m_newNode->unscaled();
  if (auto* const group = node.object().find<CanvasGroup>()) group->m_alpha = 0;
  node.object().place.scale = {0.4f, 0.4f, 1};
  tweenScale(node.object(), {1, 1, 1}, seconds)->ease(Ease::OutBack).unscaled();
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayBubbleAppear();
}

void ChatDisplay::makeRoomForKeyboard(bool isWriting) {
  constexpr float keyboard = 0.35f;
  setActive(m_more, !isWriting);
  if (!m_scrollView) return;
  needRect(m_scrollView->object()).m_anchorMin.y = isWriting ? keyboard : m_viewBottom;
  m_scrollView->setEnabled(!isWriting);
}

// A few lines stand at the bottom too.
void ChatDisplay::scrollToBottom() {
  auto* const lines = m_nodeContainer ? m_nodeContainer->find<LayoutElement>() : nullptr;
  if (!lines || !m_scrollView) return;
  lines->m_minHeight = m_scrollView->viewport().size().y;
  m_scrollView->setNormalizedPosition({0, 0});
}

void ChatDisplay::OnChatCompleted() { setActive(m_finishChatButton, true); }

void ChatDisplay::OnChatCompleteButtonClick() {
  onNextButton.raise();
  Close();
}

// Who has gone back to older lines returns to the newest first.
void ChatDisplay::pointerClick(const Pointer& pointer) {
  // Whoever swipes over the town, or lays two fingers on it, has not read the line.
  const bool isTap = pointer.id <= 0 && !pointer.dragging && !Injection::Need<Stage>().isTouched();
  if (!isTap || (m_newNode && m_newNode->running())) return;
  const auto lowerEdge = [](const SceneObject& part) { return UILayerUtil::CalculateScreenRect(part).y; };
  if (m_newest && m_scrollView &&
      lowerEdge(m_newest->object()) < lowerEdge(m_scrollView->viewport().object()) - 1) {
    tweenScroll(*m_scrollView, {0, 0}, 0.4f)->ease(Ease::InOutSine).unscaled();
    return;
  }
  scrollToBottom();
  // The last tap is like all others, wherever it falls.
  m_finishChatButton && m_finishChatButton->activeSelf() ? OnChatCompleteButtonClick() : onClick.raise();
}

}  // namespace mirrowen
