#pragma once

#include <string>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Tells over everything else what the pictures of the town take, for those who make it; "say town display" in
// a script of touches shows and hides it.
class MapDebugDisplay final : public Component {
 public:
  static const ComponentType Type;

  static void Toggle();
  static void Tell(const std::string& text);

  Weak<Label> m_text;

 private:
  static Weak<MapDebugDisplay> s_instance;
};

}  // namespace mirrowen
