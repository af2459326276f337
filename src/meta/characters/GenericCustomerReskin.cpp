/*
 * Picks one skin from each list by chance, hands the chosen names to the skeleton as one set, and
 * plays a single blink on a track of its own. Initialise draws the indexes and passes them to
 * CustomiseCharacter, which also takes a configuration made elsewhere. The blink goes in a cycle:
 * DoAnimation starts it, IsAnimationComplete tells when its track has run empty, and
 * ResetAnimation clears the state for the next one.
 */
#include "meta/characters/GenericCustomerReskin.h"

#include "engine/ComponentType.h"
#include "meta/characters/SkeletonAnimation.h"

namespace mirrowen {

COMPONENT_TYPE(GenericCustomerReskin,
               Component,
               (m_skeleton,
                m_addBunProbability,
                m_addVestProbability,
                m_hairSkins,
                m_eyesSkins,
                m_noseSkins,
                m_mouthSkins,
                m_headSkins,
                m_topGarmentSkins,
                m_bottomGarmentSkins,
                m_accessories,
                m_vest,
                m_hairAccessories,
                m_blinkAnimation))

// The tracks below carry the pose.
static constexpr int32_t blinkTrack = 2;

void GenericCustomerReskin::Initialise() {
  // The flag is set before the work, so a second call returns here and the figure keeps its
  // clothes.
  if (std::exchange(m_isInitialised, true)) return;
  if (!m_skeleton) m_skeleton = object().find<SkeletonAnimation>();
  const auto any = [this](const std::vector<std::string>& skins) {
    return m_random.between(0, int32_t(skins.size()));
  };
  SkinConfiguration config;
  config.hair = any(m_hairSkins);
  config.nose = any(m_noseSkins);
  config.eyes = any(m_eyesSkins);
  config.mouth = any(m_mouthSkins);
  config.head = any(m_headSkins);
  config.hairAccessory = any(m_hairAccessories);
  config.topGarment = any(m_topGarmentSkins);
  config.bottomGarment = any(m_bottomGarmentSkins);
  config.accessory = any(m_accessories);
  config.vest = any(m_vest);
  config.shouldUseBun = m_random.unit() < m_addBunProbability;
  config.shouldUseVest = m_random.unit() < m_addVestProbability;
  CustomiseCharacter(config);
  ResetAnimation();
}

void GenericCustomerReskin::CustomiseCharacter(const SkinConfiguration& config) {
  m_skinConfig = config;
  std::vector<std::string> worn;
  const auto wear = [&worn](const std::vector<std::string>& skins, int32_t index) {
    // No index is valid for an empty list, so such a part is left out instead of read past the
    // end.
    if (index >= 0 && size_t(index) < skins.size()) worn.push_back(skins[size_t(index)]);
  };
  wear(m_noseSkins, config.nose);
  wear(m_eyesSkins, config.eyes);
  wear(m_hairSkins, config.hair);
  wear(m_mouthSkins, config.mouth);
  wear(m_headSkins, config.head);
  wear(m_topGarmentSkins, config.topGarment);
  wear(m_bottomGarmentSkins, config.bottomGarment);
  wear(m_accessories, config.accessory);
  if (config.shouldUseBun) wear(m_hairAccessories, config.hairAccessory);
  if (config.shouldUseVest) wear(m_vest, config.vest);
  if (m_skeleton) m_skeleton->SetSkins(std::move(worn));
}

void GenericCustomerReskin::DoAnimation() {
  const auto* const blink = m_skeleton ? m_skeleton->data().FindAnimation(m_blinkAnimation) : nullptr;
  if (!blink) return;
  m_skeleton->SetAnimation(blinkTrack, *blink, false);
  m_isAnimating = true;
}

bool GenericCustomerReskin::IsAnimationComplete() const {
  // Needs a blink that was started: before DoAnimation and after ResetAnimation this is false,
  // even with nothing on the track.
  return m_isAnimating && !(m_skeleton && m_skeleton->GetCurrent(blinkTrack));
}

void GenericCustomerReskin::ResetAnimation() {
  m_isAnimating = false;
  if (m_skeleton) m_skeleton->SetEmptyAnimation(blinkTrack);
}

}  // namespace mirrowen
