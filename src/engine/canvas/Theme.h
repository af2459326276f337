#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/draw/TextBlock.h"

namespace engine {

// How a box looks: buttons, cards, bars, whole popups.
struct PanelStyle {
  Color top, bottom;
  float radius = 0;
  // The border's lower end may have a colour of its own.
  Color border, borderBottom;
  float borderWidth = 0;
  // A thick lower edge in its own colour, as if the box stood out; a pressed one sinks into it. Below zero it
  // is an upper edge, as if the box lay deeper.
  Color edge;
  float edgeHeight = 0;
  // A line around all of that.
  Color rim;
  float rimWidth = 0;
  // Light on it: over its upper part, in its upper right corner, and as a line along its top.
  Color gloss, glint, shine;
  Color shadow;
  float shadowBlur = 0, shadowDrop = 0;
};

// The styles that a button gives to its panel and its label.
struct ButtonStyle {
  std::string panel, text, disabledPanel, disabledText;
  // What a tap sounds like.
  std::string sound;
  // How large it is while it is pressed.
  float pressedScale = 0.95f;
};

// How everything looks, in one place: colours, fonts and styles by name, read from a JSON file whose sections
// are "palette", "fonts", "lastResort" (the fonts that stand behind all others), "pictures", "texts",
// "panels" and "buttons". Colours are "#RRGGBB", "#RRGGBBAA", or a name of the palette, also with an opacity:
// "ink/0.4". A style may start from another one: "like": "card".
class Theme : public Object {
 public:
  // Throws a std::runtime_error that says what is wrong with the file. Files named in it are looked for
  // beside it.
  static Ref<Theme> load(const std::string& path);

  // The one that all canvases use. Before `use` it is an empty one.
  static Theme& current();
  static void use(Ref<Theme> theme);

  // A name that is not there is logged once and gives the style "default".
  Color color(const std::string& text) const;
  const TextStyle& text(const std::string& name) const;
  const PanelStyle& panel(const std::string& name) const;
  const ButtonStyle& button(const std::string& name) const;
  // Null when there is none of that name.
  Ref<Font> font(const std::string& name) const;
  const Ref<TextPictures>& pictures() const { return m_pictures; }
  // Changes whenever another theme is used.
  uint32_t version() const { return m_version; }

 private:
  template <class T>
  using Named = std::unordered_map<std::string, T>;
  struct Reader;

  std::optional<Color> readColor(const std::string& text) const;

  Named<Color> m_palette;
  Named<Ref<Font>> m_fonts;
  std::vector<Ref<Font>> m_lastResort;
  Named<TextStyle> m_texts;
  Named<PanelStyle> m_panels;
  Named<ButtonStyle> m_buttons;
  Ref<TextPictures> m_pictures;
  uint32_t m_version = 0;
};

}  // namespace engine
