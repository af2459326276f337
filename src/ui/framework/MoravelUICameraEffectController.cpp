#include "ui/framework/MoravelUICameraEffectController.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/animation/Animator.h"
#include "foundation/Injection.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

COMPONENT_TYPE(MoravelUICameraEffectController, Component, (m_effectAnimator))

static constexpr int32_t neededMemoryMB = 2000;

void MoravelUICameraEffectController::Initialize(MoravelUIController& controller) {
  const auto* device = Injection::Get<Device>();
  m_postEffectSupported = device && device->systemMemoryMB >= neededMemoryMB;
  for (BaseUILayer* layer : controller.GetLayers()) {
    auto* popups = dynamic_cast<PopupUILayer*>(layer);
    if (!popups) continue;
    m_popupUiLayers.push_back(popups);
    popups->OnShow.add(*this, [this](IUiShowHide&) { UpdateState(); });
    popups->OnHide.add(*this, [this](IUiShowHide&) { UpdateState(); });
    popups->OnElementAdded.add(*this, [this](BaseLayerElement&) { UpdateState(); });
    popups->OnElementRemoved.add(*this, [this](BaseLayerElement&) { UpdateState(); });
  }
}

void MoravelUICameraEffectController::UpdateState() {
  if (!m_postEffectSupported || !m_effectAnimator) return;
  m_effectAnimator->setBool(
      "Active", std::any_of(m_popupUiLayers.begin(), m_popupUiLayers.end(), [](const auto& layer) {
        return layer && layer->hasFadingPopup();
      }));
}

void MoravelUICameraEffectController::InstantHide() {
  if (!m_postEffectSupported || !m_effectAnimator || !m_effectAnimator->object().activeInHierarchy()) return;
  m_wasActive = m_effectAnimator->getBool("Active");
  m_effectAnimator->object().setActive(false);
}

void MoravelUICameraEffectController::InstantShow() {
  if (!m_postEffectSupported || !m_effectAnimator || m_effectAnimator->object().activeInHierarchy()) return;
  m_effectAnimator->object().setActive(true);
  m_effectAnimator->setBool("Active", m_wasActive);
}

}  // namespace mirrowen
