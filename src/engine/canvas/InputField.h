#pragma once

#include <string>
#include <string_view>

#include "engine/Event.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Stage.h"

namespace engine {

struct ComponentType;

class Label;

enum class EditKey { Backspace, Delete, Left, Right, Home, End, Enter };

// A line of text that the player writes. It draws the cursor; a label below it shows the text.
class InputField final : public Graphic, public ClickListener {
 public:
  static const ComponentType Type;

  std::string m_text;
  // Shown while the text is empty, in its own style.
  std::string m_placeholder;
  std::string m_textStyle = "input", m_placeholderStyle = "placeholder";
  // In characters; 0 sets no limit.
  int32_t m_characterLimit = 0;
  bool m_interactable = true;
  Weak<Label> m_label;

  Event<const std::string&> changed;
  // The player is done with it: by the enter key or by a touch elsewhere.
  Event<const std::string&> submitted, deselected;
  Event<> selected;

  void setText(std::string_view text);
  // What the keyboard sends.
  void type(std::string_view text);
  void press(EditKey key);

  void pointerClick(const Pointer& pointer) override;
  void draw(Painter& painter, Vector2 size) override;

 protected:
  void update() override;
  void onDisabled() override;

 private:
  friend class Stage;
  void focusChanged(bool focused);
  Label* label() const;

  Weak<Stage> m_stage;
  size_t m_cursor = 0;
  float m_blink = 0;
  bool m_focused = false;
};

}  // namespace engine
