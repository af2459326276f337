#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/canvas/Panel.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Badges at the lower edge of the screen, in front of all else: what testers want to keep an eye on, told
// anew in each frame.
class DebugStatusLabels final : public Component {
 public:
  static const ComponentType Type;
  using Tell = std::function<std::string()>;

  // Takes the place of one of that name.
  static void Show(const std::string& name, Tell tell, Color color);
  static void Hide(const std::string& name);
  static bool IsShown(const std::string& name);

  Weak<SceneObject> m_lines;
  TemplateOf<Panel> m_badge;

 protected:
  void update() override;

 private:
  struct Badge {
    std::string name;
    Tell tell;
    Weak<Panel> panel;
  };
  static Weak<DebugStatusLabels> s_instance;

  std::vector<Badge> m_badges;
};

}  // namespace mirrowen
