#include "content/data/settings/DeviceScreenDefinition.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(DeviceScreenDefinition,
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_priority),
                FIELD(7, m_overwriteSafeArea),
                FIELD(4, m_uiSafeArea),
                FIELD(5, m_uiSafeAreaOffset),
                FIELD(6, m_referenceResolution))

static Insets toInsets(const RectInt& rect) { return {rect.x, rect.y, rect.width, rect.height}; }

Insets DeviceScreenDefinition::GetSafeArea(const Insets& reported, Vector2Int screen) const {
  const Insets own = toInsets(m_uiSafeArea);
  const Insets offset = toInsets(m_uiSafeAreaOffset);
  Insets area = own != Insets() || m_overwriteSafeArea ? own : reported;
  // A screen without any inset has nothing that the offset could correct.
  if (area == Insets() || offset == Insets()) return area;

  const auto add = [](int32_t& edge, int32_t pixels, int32_t size, int32_t reference) {
    const float scale = reference == 0 ? 1 : float(size) / float(reference);
    edge = roundToInt(edge + double(roundToInt(scale * float(pixels))));
  };
  add(area.left, offset.left, screen.x, m_referenceResolution.x);
  add(area.right, offset.right, screen.x, m_referenceResolution.x);
  add(area.top, offset.top, screen.y, m_referenceResolution.y);
  add(area.bottom, offset.bottom, screen.y, m_referenceResolution.y);
  return area;
}

}  // namespace mirrowen
