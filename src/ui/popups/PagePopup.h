#pragma once

#include <string>

#include "engine/assets/Template.h"
#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

// What a page says about one thing.
class PageSection final : public Component {
 public:
  static const ComponentType Type;
  Weak<Label> m_heading, m_text;
};

// Something to read that came with the game: a file of assets/pages/, in the player's language. Works before
// there is any content, and where nothing else does.
class PagePopup final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  static void ShowPopup(const std::string& page);

  Weak<Label> m_title;
  Weak<SceneObject> m_sections;
  TemplateOf<PageSection> m_section;

 private:
  void read(const std::string& page);
};

}  // namespace mirrowen
