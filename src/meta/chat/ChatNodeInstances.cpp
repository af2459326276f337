/*
 * Puts the three kinds of chat part on screen: a spoken line, a picture and a question to the
 * player. InitializeNode fills each from its node, and a node of another kind leaves it without
 * content. From then on the chat asks IsCompleted whether it may go on. A tap is enough for a
 * line, a picture must also have played out, and a question ignores taps until a valid word has
 * been stored. The motions timed here are unscaled tweens, while faces are driven by bools set on
 * the animators below them.
 */
#include "meta/chat/ChatNodeInstances.h"

#include <algorithm>

#include "content/data/cutscenes/ChatContent.h"
#include "content/data/map/CharacterDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/Tween.h"
#include "engine/Unicode.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Theme.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/map/MapManager.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(
    ChatNodeTextInstance,
    Component,
    (m_chatText, m_characterName, m_chatBackground, m_characterBackground, m_emoteImage, m_portraitContainer))
COMPONENT_TYPE(ChatNodeTemplateInstance, Component, (m_text, m_cardLayout, m_chatLayout))
COMPONENT_TYPE(ChatNodeInputInstance,
               Component,
               (m_promptText,
                m_validationText,
                m_inputField,
                m_button,
                m_buttonText,
                m_buttonCompleteIcon,
                m_invalidColor),
               (OnButtonClicked))

void ChatNodeInstance::OnClose() {
  for (Animator* animator : object().findAllBelow<Animator>()) animator->setBool("Close", true);
}

// ---- A line

// Of a pale colour, one that white letters can be read on.
static Color strong(Color pale) {
  // Only the top of the range survives, so small differences between pale channels grow large. A
  // part of 1 gives 0.8, 0.9 gives 0.55 * 0.8 = 0.44, and anything below about 0.78 gives 0. No
  // channel of the result exceeds 0.8.
  const auto stretch = [](float part) { return std::clamp(1 - 4.5f * (1 - part), 0.f, 1.f) * 0.8f; };
  return {stretch(pale.r), stretch(pale.g), stretch(pale.b), pale.a};
}

// The text comes first, so a line without a speaker, or whose speaker has no portrait, still shows
// its words and then stops. Past the portrait check the speaker is known to exist, which the
// lookup of the town character at the end relies on.
void ChatNodeTextInstance::InitializeNode(const ChatNode& node) {
  const auto* const line = dynamic_cast<const ChatNodeText*>(&node);
  if (!line) return;
  if (m_chatText) Loc::Translate(*m_chatText, line->m_text, true);
  CharacterDefinition* const speaker = line->m_character.value();
  const CharacterPortraitDefinition* const portrait = speaker ? speaker->m_portrait.get() : nullptr;
  if (!portrait) return;
  if (m_characterName) Loc::Translate(*m_characterName, speaker->m_displayName, true);
  for (const Weak<Graphic>& background : m_chatBackground) {
    if (background) background->m_color = portrait->m_portraitBackgroundColor;
  }
  if (m_characterBackground) m_characterBackground->m_color = strong(portrait->m_portraitBackgroundColor);
  // A drawn portrait wins over the still picture. The still one is used only when there is no
  // template or no container for it, not when the template fails to load.
  const Guid drawn = assetGuid(portrait->m_template);
  if (!drawn.empty() && m_portraitContainer) {
    const Ref<Object> asset = Injection::Need<Assets>().loadNow(drawn);
    const auto* const look = dynamic_cast<const Template*>(asset.get());
    Animator* const face = look ? look->instantiate(*m_portraitContainer).find<Animator>() : nullptr;
    if (face) face->play(line->m_emotionString);
    // The length of the speech is taken from the label, so the line has to be translated into it
    // before this.
    if (m_chatText) LetSpeak(*m_portraitContainer, m_chatText->m_text);
  } else if (auto* head = line->GetChatHeadForNode(true); head && m_emoteImage) {
    m_emoteImage->Show(assetGuid(Ref(head)));
  }
  nod();
  // The speaker may have no body in town just now; then only the portrait reacts.
  const MapCharacter& character = Injection::Need<MapManager>().GetMapCharacterForCutscene(*speaker);
  if (MapCharacterController* body = character.characterController()) body->play("speaks");
}

static void tell(const SceneObject& portrait, const char* parameter, bool value) {
  for (Animator* part : portrait.findAllBelow<Animator>()) part->setBool(parameter, value);
}

// The wait begun by LetSpeak may still be running. When it ends it only sets "Speak" to false once
// more, and "Rest" stays as set here.
void ChatNodeTextInstance::OnLoseFocus() {
  if (!m_portraitContainer) return;
  tell(*m_portraitContainer, "Rest", true);
  tell(*m_portraitContainer, "Speak", false);
}

void LetSpeak(const SceneObject& portrait, const std::string& text) {
  tell(portrait, "Speak", true);
  // Each byte of the text counts 0.04 seconds: 20 bytes give 0.8. Up to 8 bytes get the minimum of
  // 0.35, and 88 or more get the full 3.5.
  const float seconds = std::clamp(float(text.size()) * 0.04f, 0.35f, 3.5f);
  // The handler holds the portrait by reference only, so the portrait is also handed to the wait
  // and to the handler's registration as the object they belong to.
  tweenWait(portrait.world(), portrait, seconds)->unscaled().completed.add(portrait, [&portrait] {
    tell(portrait, "Speak", false);
  });
}

// Moves the parent of the container. The target is reckoned from the position at the moment of the
// call, so the parent should be at rest then.
void ChatNodeTextInstance::nod() {
  SceneObject* const portrait = m_portraitContainer ? m_portraitContainer->parent() : nullptr;
  if (!portrait) return;
  RectTransform& rect = needRect(*portrait);
  constexpr float seconds = 0.14f, down = 10;
  tweenMember(world(), rect, rect.m_anchoredPosition, rect.m_anchoredPosition - Vector2{0, down}, seconds)
      ->delay(0.2f)
      .repeat(2, true)
      .unscaled();
}

// ---- A picture

void ChatNodeTemplateInstance::InitializeNode(const ChatNode& node) {
  // Chosen before the node is looked at, so the chat layout is set for any node. ShowCardLayout
  // therefore has to come after this call, or its choice is undone.
  showLayout(false);
  const auto* const picture = dynamic_cast<const ChatNodeTemplate*>(&node);
  if (m_text && picture) m_text->m_text = picture->m_text;
}

bool ChatNodeTemplateInstance::IsCompleted() const {
  const auto* const motion = object().find<PlayableDirector>();
  // An early tap is remembered: the picture then completes as soon as its timeline finishes. A
  // looping timeline has no end to wait for, so there the tap alone decides, as it does without a
  // timeline.
  return m_completed && (!motion || motion->m_loop || motion->finished());
}

void ChatNodeTemplateInstance::ShowCardLayout() {
  showLayout(true);
  if (auto* animator = object().find<Animator>()) animator->setEnabled(false);
  if (auto* motion = object().find<PlayableDirector>()) motion->setEnabled(false);
}

void ChatNodeTemplateInstance::showLayout(bool isCard) {
  setActive(m_cardLayout, isCard);
  setActive(m_chatLayout, !isCard);
}

// ---- A word of the player's

void ChatNodeInputInstance::InitializeNode(const ChatNode& node) {
  // Kept beyond this call, because the limits and the key are needed again whenever the player
  // types or confirms.
  m_inputNode = Ref(dynamic_cast<const ChatNodeInput*>(&node));
  if (!m_inputNode) return;
  if (m_promptText) Loc::Translate(*m_promptText, m_inputNode->m_text, true);
  if (m_validationText) {
    // With limits of 2 and 12, the second line starts with "2-12" and goes on with the translated
    // word for characters.
    m_validationText->m_text = Loc::GetTranslationById("ui-chat-input-validation3") + "\n" +
                               std::to_string(m_inputNode->m_minCharacters) + "-" +
                               std::to_string(m_inputNode->m_maxCharacters) + " " +
                               Loc::GetTranslationById("ui-chat-input-validation-characters");
    // Has to be read before the first flash tints the label, since each flash fades back to this
    // colour.
    m_validationColor = m_validationText->m_color;
  }
  setActive(m_buttonCompleteIcon, false);
  if (!m_inputField) return;
  // Emptied before the handlers are added, so that this change is not taken for typing.
  m_inputField->setText("");
  m_inputField->changed.add(*this, [this](const std::string& text) {
    // The minimum is left out while typing, as the first letters of a good word would break it.
    // With a minimum of 3, "A" passes here but not when it is confirmed.
    if (!ValidateText(text, false)) flashRules();
  });
  m_inputField->submitted.add(*this, [this](const std::string&) { OnButtonClicked(); });
  Injection::Need<Stage>().setFocus(m_inputField.get());
}

// Whatever can be written with the letters that there are.
bool ChatNodeInputInstance::ValidateText(const std::string& text, bool checkMinimum) const {
  // Counts UTF-16 units, so a character outside the basic plane, such as most emoji, takes two.
  // The node and the field must both exist; the callers see to that.
  const auto length = int32_t(utf16Length(text));
  if (length > m_inputNode->m_maxCharacters || (checkMinimum && length < m_inputNode->m_minCharacters))
    return false;
  const TextStyle& style = Theme::current().text(m_inputField->m_textStyle);
  // Without a font in the style there is nothing to check against, and every letter passes.
  return std::ranges::all_of(charactersOf(text),
                             [&](char32_t letter) { return !style.font || style.font->has(letter); });
}

void ChatNodeInputInstance::OnButtonClicked() {
  // The button and the submit of the field both lead here. Once completed, a second confirmation
  // neither stores nor reports the word again.
  if (m_completed || !m_inputNode || !m_inputField) return;
  const std::string& word = m_inputField->m_text;
  if (!ValidateText(word, true)) return flashRules();
  Injection::Need<PlayerModel>().progression.SetStringReplacement(m_inputNode->m_key, word);
  track(NameChangedEvent{word, m_inputNode->m_key});
  m_inputField->m_interactable = false;
  Injection::Need<Stage>().setFocus(nullptr);
  if (m_button) m_button->m_interactable = false;
  setActive(m_buttonText, false);
  setActive(m_buttonCompleteIcon, true);
  // The only place where a question completes, since its OnScreenClicked does nothing. The chat
  // notices at its next update.
  m_completed = true;
}

void ChatNodeInputInstance::flashRules() {
  if (!m_validationText) return;
  constexpr float seconds = 0.5f;
  // Starts at the invalid colour and ends at the remembered one. A red part going from 0.9 to 0.1
  // stands at 0.5 halfway.
  tweenValue(world(), *m_validationText, 0.f, 1.f, seconds, [this](float at) {
    const Color from = m_invalidColor, to = m_validationColor;
    const auto between = [at](float a, float b) { return a + (b - a) * at; };
    m_validationText->m_color = {
        between(from.r, to.r), between(from.g, to.g), between(from.b, to.b), between(from.a, to.a)};
  })->unscaled();
}

}  // namespace mirrowen
