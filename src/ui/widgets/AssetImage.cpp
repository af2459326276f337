/*
 * Loads an asset by guid and shows it here: a picture goes into the Image, a template is
 * instantiated and scaled to the object's rectangle. Show keeps the load in m_load and finishes at
 * once or on completion. showLoaded then swaps the content, and fit runs again whenever the size
 * changes.
 */
#include "ui/widgets/AssetImage.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(AssetImage, Component, ())

void AssetImage::Show(const Guid& picture) {
  Assets* assets = Injection::Get<Assets>();
  if (!assets) return;
  m_load = assets->load(picture);
  if (m_load->done()) return showLoaded();
  m_load->completed.add(*this, [this](AssetLoad& load) {
    // A load that Show has replaced or Clear has dropped may still complete; its result is passed
    // over.
    if (&load == m_load.get()) showLoaded();
  });
}

bool AssetImage::isLoading() const { return m_load && !m_load->done(); }

void AssetImage::showLoaded() {
  if (m_drawn) m_drawn->destroy();
  Image* image = object().find<Image>();
  Picture* picture = dynamic_cast<Picture*>(m_load->asset());
  const Template* drawn = picture ? nullptr : m_load->source();
  // For a template this sets null, so the old picture doesn't show with it. With neither, the
  // image keeps what it had.
  if (image && (picture || drawn)) image->m_picture = Ref(picture);
  if (!drawn) return;
  m_drawn = &drawn->instantiate(object());
  RectTransform& place = needRect(object());
  place.settle();
  fit();
  place.sizeChanged.set(*this, [this] { fit(); });
  onDrawn.raise(*m_drawn);
}

void AssetImage::fit() {
  RectTransform* drawn = m_drawn ? m_drawn->find<RectTransform>() : nullptr;
  // Anchors that differ tie the size to the parent's, so no scale is needed.
  if (!drawn || drawn->m_anchorMin != drawn->m_anchorMax) return;
  const Vector2 room = needRect(object()).size(), size = drawn->size();
  if (size.x <= 0 || size.y <= 0) return;
  // The smaller ratio fits both ways and keeps the proportions: 200 by 100 in a room of 100 by 100
  // gives 0.5.
  const float scale = std::min(room.x / size.x, room.y / size.y);
  m_drawn->place.scale = {scale, scale, 1};
  drawn->m_anchoredPosition = {};
}

void AssetImage::Clear() {
  m_load.reset();
  if (m_drawn) m_drawn->destroy();
  if (Image* image = object().find<Image>()) image->m_picture.reset();
}

}  // namespace mirrowen
