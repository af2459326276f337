#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// A way along which the player sees how far he is. Its animator's trigger "Special Appear" draws it anew when
// a lesson is over.
class ProgressionPathUIController final : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onEnabled() override;
  void onDisabled() override { stopListening(); }
};

}  // namespace mirrowen
