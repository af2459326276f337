#include "ui/framework/PopupBase.h"

#include <cstring>

#include "engine/ComponentType.h"
#include "engine/Random.h"

namespace mirrowen {

COMPONENT_TYPE(PopupBase,
               AnimatedLayerElement,
               (showUnderlyingPopups, disableFade, hideTopBar, allowTapThrough))

static Guid unusedGuid() {
  static Random chance = Random::unpredictable();
  const uint64_t halves[] = {chance.next(), chance.next()};
  Guid guid;
  std::memcpy(guid.bytes.data(), halves, sizeof halves);
  return guid;
}

void PopupBase::beginShow() {
  m_visitId = unusedGuid();
  AnimatedLayerElement::beginShow();
}

}  // namespace mirrowen
