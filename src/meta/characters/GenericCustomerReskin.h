#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Random.h"
#include "foundation/Engine.h"

namespace mirrowen {

class SkeletonAnimation;

// Dresses a figure by chance, so that the people who fill the town do not look alike, and lets it nod now and
// then. Skins are told in SkeletonData.h; a part without any is left out.
class GenericCustomerReskin final : public Component {
 public:
  static const ComponentType Type;

  // Which skin of each list is worn.
  struct SkinConfiguration {
    int32_t hair = 0, eyes = 0, nose = 0, mouth = 0, head = 0, topGarment = 0, bottomGarment = 0,
            accessory = 0, vest = 0, hairAccessory = 0;
    bool shouldUseBun = false, shouldUseVest = false;
  };

  // The first on its object when there is none.
  Weak<SkeletonAnimation> m_skeleton;
  float m_addBunProbability = 0, m_addVestProbability = 0;
  std::vector<std::string> m_hairSkins, m_eyesSkins, m_noseSkins, m_mouthSkins, m_headSkins,
      m_topGarmentSkins, m_bottomGarmentSkins, m_accessories, m_vest, m_hairAccessories;
  std::string m_blinkAnimation;

  // Once, unless it was reset.
  void Initialise();
  void CustomiseCharacter(const SkinConfiguration& config);
  const SkinConfiguration& SkinConfig() const { return m_skinConfig; }

  void DoAnimation();
  bool IsAnimating() const { return m_isAnimating; }
  bool IsAnimationComplete() const;
  void ResetAnimation();

 private:
  SkinConfiguration m_skinConfig;
  bool m_isInitialised = false, m_isAnimating = false;
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen
