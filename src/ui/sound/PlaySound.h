#pragma once

#include "content/ContentFields.h"
#include "engine/Component.h"

namespace mirrowen {

class SoundDefinition;

// Is heard once, when its object comes to life.
class PlaySound final : public Component {
 public:
  static const ComponentType Type;

  CmsItemReference<SoundDefinition> m_soundDefinition;

 protected:
  void onStarted() override;
};

}  // namespace mirrowen
