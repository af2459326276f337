/*
 * Edits UTF-8 text at a cursor and shows it through a label. Typing and deleting build a new
 * string and pass it to setText(), which limits it, mends the cursor and raises `changed` only
 * when the text differs. A click takes the focus and remembers the stage, so that Enter and
 * disabling can give the focus back. Each update copies the text or the placeholder into the
 * label, and draw() adds the blinking cursor.
 */
#include "engine/canvas/InputField.h"

#include <algorithm>
#include <cmath>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Painter.h"

namespace engine {

COMPONENT_TYPE(
    InputField,
    Graphic,
    (m_text, m_placeholder, m_textStyle, m_placeholderStyle, m_characterLimit, m_interactable, m_label))

namespace {

// In UTF-8 all bytes of a character but its first have the form 10xxxxxx.
bool continuesCharacter(char c) { return (uint8_t(c) & 0xC0) == 0x80; }

// Offsets are in bytes: in "aé", where é takes two, 3 leads to 1 and 1 to 0. At 0 it stays.
size_t before(const std::string& text, size_t at) {
  if (at > 0) --at;
  while (at > 0 && continuesCharacter(text[at])) --at;
  return at;
}

// The other way: in "aé" 1 leads to 3, and the end stays the end.
size_t behind(std::string_view text, size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && continuesCharacter(text[at])) ++at;
  return at;
}

// A count of 0 or less gives an empty text, which type() needs when the field is full.
std::string_view firstCharacters(std::string_view text, ptrdiff_t count) {
  size_t end = 0;
  for (; count > 0 && end < text.size(); --count) end = behind(text, end);
  return text.substr(0, end);
}

}  // namespace

Label* InputField::label() const { return m_label ? m_label.get() : object().findBelow<Label>(); }

void InputField::setText(std::string_view text) {
  std::string limited(m_characterLimit > 0 ? firstCharacters(text, m_characterLimit) : text);
  // A shorter text may leave the cursor beyond its end, another one within a character; it goes
  // back to where a character begins.
  m_cursor = std::min(m_cursor, limited.size());
  while (m_cursor > 0 && m_cursor < limited.size() && continuesCharacter(limited[m_cursor])) --m_cursor;
  // A listener that sets the same text again ends here, instead of raising `changed` without end.
  if (limited == m_text) return;
  m_text = std::move(limited);
  changed.raise(m_text);
}

void InputField::type(std::string_view text) {
  if (m_characterLimit > 0) {
    // A full field takes no more, wherever the cursor stands.
    const auto length = m_text.size() - size_t(std::ranges::count_if(m_text, continuesCharacter));
    // "né!" has four bytes but three characters, so a limit of 5 leaves room for two more.
    text = firstCharacters(text, m_characterLimit - ptrdiff_t(length));
  }
  std::string whole = m_text;
  // insert() throws for a place beyond the end.
  m_cursor = std::min(m_cursor, whole.size());
  whole.insert(m_cursor, text);
  // Before setText(), so that listeners find the cursor behind the new text already.
  m_cursor += text.size();
  setText(whole);
  m_blink = 0;
}

void InputField::press(EditKey key) {
  m_blink = 0;
  switch (key) {
    case EditKey::Left:
      m_cursor = before(m_text, m_cursor);
      break;
    case EditKey::Right:
      m_cursor = behind(m_text, m_cursor);
      break;
    case EditKey::Home:
      m_cursor = 0;
      break;
    case EditKey::End:
      m_cursor = m_text.size();
      break;
    case EditKey::Enter: {
      // A listener may let go of the field or change its text; both are kept until the focus is
      // settled.
      const Ref<InputField> alive(this);
      const std::string text = m_text;
      submitted.raise(text);
      if (m_stage && m_stage->focus() == this) m_stage->setFocus(nullptr);
      break;
    }
    case EditKey::Backspace:
    case EditKey::Delete: {
      const bool back = key == EditKey::Backspace;
      const size_t from = back ? before(m_text, m_cursor) : m_cursor;
      const size_t to = back ? m_cursor : behind(m_text, m_cursor);
      std::string rest = m_text;
      // Backspace at the beginning and Delete at the end find `from` equal to `to`, and nothing
      // goes.
      rest.erase(from, to - from);
      m_cursor = from;
      setText(rest);
    }
  }
}

void InputField::focusChanged(bool focused) {
  m_focused = focused;
  m_blink = 0;
  if (focused) {
    selected.raise();
  } else {
    const std::string text = m_text;
    deselected.raise(text);
  }
}

void InputField::pointerClick(const Pointer& pointer) {
  if (!m_interactable || !isInteractable(object())) return;
  m_stage = pointer.stage;
  pointer.stage->setFocus(this);
  // Without text the label may show the placeholder, whose offsets mean nothing here, so the
  // cursor stays.
  if (Label* label = this->label(); label && !m_text.empty()) {
    m_cursor = std::min(label->offsetAt(pointer.position), m_text.size());
  }
}

void InputField::onDisabled() {
  // Only when the focus is its own, or another field would lose it.
  if (m_stage && m_stage->focus() == this) m_stage->setFocus(nullptr);
}

void InputField::update() {
  m_blink += float(world().time.unscaledDelta);
  Label* label = this->label();
  if (!label) return;
  // The placeholder goes as soon as the field has the focus, even before anything is typed.
  const bool empty = m_text.empty() && !m_focused;
  label->m_text = empty ? m_placeholder : m_text;
  label->m_style = empty ? m_placeholderStyle : m_textStyle;
  label->m_rich = label->m_wrap = false;
}

void InputField::draw(Painter& painter, Vector2 size) {
  Label* label = this->label();
  // Seen in the first half of each second; typing and keys set m_blink to 0, so that the cursor
  // shows right after them.
  if (!m_focused || !label || std::fmod(m_blink, 1.f) > 0.5f) return;
  const TextStyle& style = Theme::current().text(m_textStyle);
  const float x = rect().toLocal(label->caret(m_cursor)).x - rect().rect().x;
  const float height = std::min(style.size * 1.2f, size.y);
  painter.fill({x - 1.5f, (size.y - height) / 2, 3, height}, style.color, 1.5f);
}

}  // namespace engine
