/*
 * Compares an area with three frames around the view kept by the last Generate, and answers with
 * one bit per frame.
 */
#include "meta/map/CameraViewVolume.h"

#include "meta/map/MapCamera.h"

namespace mirrowen {

CameraViewVolume::CameraViewVolume(const MapCamera& camera) : m_camera(&camera) {}

void CameraViewVolume::Generate() {
  if (m_camera) m_view = m_camera->visibleArea();
}

uint8_t CameraViewVolume::Overlap(const Rect& area) const {
  uint8_t flags = NoFlag;
  for (int type = 0; type < 3; ++type) {
    // The growth is split between both sides: a view 100 wide with factor 1.3 reaches 15 further
    // left and right. Areas that merely share an edge do not touch.
    const float x = m_view.width * (m_typeFactor[type] - 1) / 2,
                y = m_view.height * (m_typeFactor[type] - 1) / 2;
    const bool touches = area.x < m_view.right() + x && area.right() > m_view.x - x &&
                         area.y < m_view.bottom() + y && area.bottom() > m_view.y - y;
    if (touches) flags = uint8_t(flags | 1 << type);
  }
  return flags;
}

}  // namespace mirrowen
