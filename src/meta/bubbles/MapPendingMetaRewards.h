#pragma once

#include <vector>

#include "foundation/ModuleTask.h"
#include "meta/bubbles/BubbleController.h"
#include "save/records/player/PendingMetaRewardRecords.h"

namespace mirrowen {

class CharacterDefinition;
class MapCharacter;

// Stands where a reward waits: over somebody who has something to tell, at its cutscene's place when none of
// them is in town, or at that of the thing there.
class PendingItemBubbleOwner final : public Object, public IBubbleOwner {
 public:
  explicit PendingItemBubbleOwner(Ref<PendingMetaRewardItemDto> reward);
  Vector3 bubbleWorldPosition() const override;
  const Ref<PendingMetaRewardItemDto>& reward() const { return m_reward; }

 private:
  void findSpeaker();

  const Ref<PendingMetaRewardItemDto> m_reward;
  std::vector<Weak<CharacterDefinition>> m_speakers;
  Weak<MapCharacter> m_speaker;  // the first of them who is there
  Vector3 m_position;
};

// A tap gives the player what waits there.
class MapPendingMetaRewardBubbleController final : public BubbleController {
 public:
  static const ComponentType Type;

  // One of them is there: a thing to take, or somebody who has something to tell.
  Weak<SceneObject> m_gift, m_talk;

 protected:
  void DoShow() override;
  void OnButtonClicked() override;
};

// Puts a bubble on the map for each reward that is still to be collected. One counts as collected when the
// player has seen all of it, so that nobody misses a scene by leaving early.
class MapPendingMetaRewardsTask final : public IModuleTask, public ISecondaryConstructTask {
 public:
  void SecondaryConstruct() override;

 private:
  void Register(PendingMetaRewardItemDto& item);

  std::vector<Ref<PendingItemBubbleOwner>> m_owners;
};

}  // namespace mirrowen
