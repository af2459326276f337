#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The badge with a number that tells of news. Without any it hides.
class BreadcrumbUIController final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_text;
  // A single piece of news shows an icon in place of the number.
  bool m_shouldUseIconForOne = false;
  Weak<SceneObject> m_optionalIcon;

  // Whether the number is another than before.
  bool SetBreadcrumb(int32_t notificationNumber);
  bool SetBreadcrumb(bool state) { return SetBreadcrumb(int32_t(state)); }

 private:
  int32_t m_lastKnownNumber = -1;
};

}  // namespace mirrowen
