/*
 * Reads a theme from JSON and answers lookups of colours, fonts and styles by name. Theme::load
 * fills a new Theme through a Reader, which resolves references between entries by recursion and
 * throws on what it can't resolve; Theme::use then makes it the current one. Loading is strict,
 * while lookups later on are lenient: they warn and fall back to "default". The order of sections
 * in load matters, since styles need the palette and the fonts to be there already.
 */
#include "engine/canvas/Theme.h"

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <unordered_set>

#include "engine/ColorText.h"
#include "engine/Console.h"
#include "engine/FilesAhead.h"

namespace engine {

using Json = nlohmann::json;

namespace {

// Made on the first call, so Theme::current() has something to refer to before any theme is used.
Ref<Theme>& used() {
  static Ref<Theme> theme = make<Theme>();
  return theme;
}

template <class T>
const T& find(const std::unordered_map<std::string, T>& styles, const std::string& name, const char* kind) {
  // Returned by reference, so it has to outlive the call. The same goes for the styles: what the
  // caller gets lives in the theme's own map.
  static const T none{};
  const auto style = styles.find(name);
  if (style != styles.end()) return style->second;
  // There is one such set for each T. It isn't emptied when the theme changes, so a name told once
  // stays quiet under the next theme too.
  static std::unordered_set<std::string> told;
  if (told.insert(name).second) {
    Console::write(ConsoleLevel::Warning, "The theme has no " + std::string(kind) + " \"" + name + "\".");
  }
  const auto standard = styles.find("default");
  return standard == styles.end() ? none : standard->second;
}

}  // namespace

Theme& Theme::current() { return *used(); }

void Theme::use(Ref<Theme> theme) {
  static uint32_t version = 0;
  // Counted across all themes, starting at 1, so the empty theme with its 0 differs from any used
  // one. Using the same theme again also gives it a new number.
  theme->m_version = ++version;
  Font::lastResort() = theme->m_lastResort;
  used() = std::move(theme);
}

Color Theme::color(const std::string& text) const {
  const std::optional<Color> color = readColor(text);
  // The whole text is looked up here: with no "ink" in the palette, "ink/0.4" is reported like
  // that and gives the default colour without the opacity.
  return color ? *color : find(m_palette, text, "colour");
}

std::optional<Color> Theme::readColor(const std::string& text) const {
  const size_t slash = text.find('/');
  const std::string name = text.substr(0, slash);
  Color color;
  if (name.starts_with('#')) {
    if (!parseColor(name, color)) return {};
  } else {
    const auto entry = m_palette.find(name);
    if (entry == m_palette.end()) return {};
    color = entry->second;
  }
  // Multiplies the opacity that the colour already has: if "ink" has 0.5, "ink/0.4" comes out at
  // 0.2.
  if (slash != std::string::npos) color.a *= std::strtof(text.c_str() + slash + 1, nullptr);
  return color;
}

const TextStyle& Theme::text(const std::string& name) const { return find(m_texts, name, "text style"); }
const PanelStyle& Theme::panel(const std::string& name) const { return find(m_panels, name, "panel style"); }
const ButtonStyle& Theme::button(const std::string& name) const {
  return find(m_buttons, name, "button style");
}

Ref<Font> Theme::font(const std::string& name) const {
  const auto font = m_fonts.find(name);
  return font == m_fonts.end() ? nullptr : font->second;
}

struct Theme::Reader {
  Theme& theme;
  std::filesystem::path folder;

  [[noreturn]] static void fail(const std::string& what) { throw std::runtime_error("Theme: " + what); }

  Color color(const std::string& text) const {
    const std::optional<Color> color = theme.readColor(text);
    if (!color) fail("\"" + text + "\" is no colour");
    return *color;
  }

  // Relative names start from the theme's folder; an absolute one replaces it, as is the way of
  // `/` on paths.
  std::string file(const Json& value) const { return (folder / value.get<std::string>()).string(); }

  // Null when this machine lacks the file: the game can do without the letters of other languages.
  Ref<Font> font(const std::string& name, const Json& fonts) {
    const auto known = theme.m_fonts.find(name);
    // May be a null that was stored before: a missing font is tried and reported once per theme.
    if (known != theme.m_fonts.end()) return known->second;
    if (!fonts.contains(name)) fail("there is no font \"" + name + "\"");
    const Json& entry = fonts.at(name);
    const std::string path = file(entry.at("file"));
    const Ref<Font> font = Font::load(path, {entry.value("face", 0), entry.value("embolden", 0.f)});
    // Stored before its fallbacks are read. Fonts that name each other find this entry and stop
    // there instead of recursing without end.
    theme.m_fonts[name] = font;
    if (!font) {
      Console::write(ConsoleLevel::Warning, "The font " + path + " is missing or damaged.");
      return nullptr;
    }
    // Font::load hands out the same Font again while it is in use, so a second theme would
    // otherwise append its fallbacks to those of the first.
    font->m_fallbacks.clear();
    for (const Json& fallback : entry.value("fallbacks", Json::array())) {
      if (Ref<Font> other = this->font(fallback, fonts)) font->m_fallbacks.push_back(std::move(other));
    }
    if (entry.contains("bold")) font->m_bold = this->font(entry.at("bold"), fonts);
    return font;
  }

  // Reads one member of a style; members that are not there keep what they have.
  struct Members {
    const Reader& reader;
    const Json& entry;
    size_t known = 0;

    const Json* get(const char* name) {
      const auto member = entry.find(name);
      if (member == entry.end()) return nullptr;
      // Counts the members that somebody asked for; readStyle compares this with the size of the
      // entry. So each member must be asked for exactly once, and a new field of a style has to be
      // read here before a file may contain it.
      ++known;
      return &*member;
    }
    void read(const char* name, float& to) {
      if (const Json* value = get(name)) to = value->get<float>();
    }
    void read(const char* name, std::string& to) {
      if (const Json* value = get(name)) to = value->get<std::string>();
    }
    void read(const char* name, Color& to) {
      if (const Json* value = get(name)) to = reader.color(*value);
    }
  };

  void read(Members& members, TextStyle& style) {
    if (const Json* font = members.get("font")) {
      const auto entry = theme.m_fonts.find(font->get<std::string>());
      // Stricter than for fallbacks: a font whose file is missing stands in m_fonts as null, and a
      // text style that names it makes the load fail.
      if (entry == theme.m_fonts.end() || !entry->second) fail("there is no font " + font->dump());
      style.font = entry->second;
    }
    members.read("size", style.size);
    members.read("color", style.color);
    members.read("lineSpacing", style.lineSpacing);
    members.read("letterSpacing", style.letterSpacing);
    members.read("outlineColor", style.outlineColor);
    members.read("outline", style.outline);
    members.read("shadow", style.shadowColor);
    members.read("shadowDrop", style.shadow.y);
    members.read("shadowBlur", style.shadowBlur);
  }

  void read(Members& members, PanelStyle& style) {
    // The short form comes first, so "top" or "bottom" can still replace one of the two. "border"
    // and "borderBottom" work the same way.
    if (const Json* color = members.get("color")) style.top = style.bottom = this->color(*color);
    members.read("top", style.top);
    members.read("bottom", style.bottom);
    members.read("radius", style.radius);
    if (const Json* color = members.get("border")) style.border = style.borderBottom = this->color(*color);
    members.read("borderBottom", style.borderBottom);
    members.read("borderWidth", style.borderWidth);
    members.read("edge", style.edge);
    members.read("edgeHeight", style.edgeHeight);
    members.read("rim", style.rim);
    members.read("rimWidth", style.rimWidth);
    members.read("gloss", style.gloss);
    members.read("glint", style.glint);
    members.read("shine", style.shine);
    members.read("shadow", style.shadow);
    members.read("shadowBlur", style.shadowBlur);
    members.read("shadowDrop", style.shadowDrop);
  }

  void read(Members& members, ButtonStyle& style) {
    members.read("panel", style.panel);
    members.read("text", style.text);
    members.read("disabledPanel", style.disabledPanel);
    members.read("disabledText", style.disabledText);
    members.read("sound", style.sound);
    members.read("pressedScale", style.pressedScale);
  }

  // Styles may start from others that stand further down.
  template <class T>
  void readStyles(const Json& section, std::unordered_map<std::string, T>& styles) {
    for (const auto& [name, entry] : section.items()) readStyle(section, name, styles, 0);
  }
  template <class T>
  const T& readStyle(const Json& section,
                     const std::string& name,
                     std::unordered_map<std::string, T>& styles,
                     int depth) {
    const auto known = styles.find(name);
    if (known != styles.end()) return known->second;
    // The depth ends circles such as "a" like "b" like "a", because a style gets into `styles`
    // only when it is finished. A chain of nine styles still passes.
    if (!section.contains(name) || depth > 8) fail("no style to start from: \"" + name + "\"");
    Members members{*this, section.at(name)};
    T style;
    // Copies the whole other style first; the members of this entry then overwrite parts of it.
    if (const Json* like = members.get("like")) style = readStyle(section, *like, styles, depth + 1);
    read(members, style);
    // With "like", "size" and a misspelt "colr", two of three members are known and the load
    // fails.
    if (members.known != members.entry.size()) fail("\"" + name + "\" has a member that nobody knows");
    // References into an unordered_map survive later insertions, so the result stays valid while
    // other styles are added.
    return styles[name] = style;
  }
};

Ref<Theme> Theme::load(const std::string& path) {
  Ref<Theme> theme = make<Theme>();
  Reader reader{*theme, std::filesystem::path(path).parent_path()};
  std::ifstream file(path);
  if (!file) Reader::fail("cannot open " + path);
  keepInMind(path);
  try {
    const Json json = Json::parse(file);
    // An entry may name another one of the palette, but only one read before it. Json keeps its
    // members sorted by name, so the alphabet decides and not the order in the file.
    for (const auto& [name, color] : json.at("palette").items()) theme->m_palette[name] = reader.color(color);
    for (const auto& [name, font] : json.at("fonts").items()) reader.font(name, json.at("fonts"));
    for (const Json& name : json.value("lastResort", Json::array())) {
      if (Ref<Font> font = reader.font(name, json.at("fonts")))
        theme->m_lastResort.push_back(std::move(font));
    }
    const Json& pictures = json.at("pictures");
    theme->m_pictures =
        make<TextPictures>(reader.file(pictures.at("list")), reader.file(pictures.at("folder")));
    // Needs m_fonts and m_palette filled. Buttons hold just the names of their panel and text
    // styles, which are looked up when they are used.
    reader.readStyles(json.at("texts"), theme->m_texts);
    reader.readStyles(json.at("panels"), theme->m_panels);
    reader.readStyles(json.at("buttons"), theme->m_buttons);
  } catch (const Json::exception& error) {
    // Gives errors of the JSON library the same type as the Reader's own, which are no
    // Json::exception and pass by this handler.
    Reader::fail(path + ": " + error.what());
  }
  return theme;
}

}  // namespace engine
