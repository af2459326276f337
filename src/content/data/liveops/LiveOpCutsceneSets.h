#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CutsceneDefinition;
class DataCondition;
class LiveOpCutsceneId;
class LiveOpShopItemId;
class PlayableAnimationDefinition;
class ShopItemDefinition;

// One animation that an event may play.
class Cutscene : public VeskItem {
 public:
  bool m_allowCutsceneToBePlayedOnceViewed = false;
  VeskItemReference<PlayableAnimationDefinition> m_playableAnimation;
  MIRROWEN_RECORD(Cutscene, VeskItem)
};

// Applies from a share of the event's goal progress on; 1 is all of it.
class ProgressionCutscene : public Cutscene {
 public:
  float m_progress = 0;
  MIRROWEN_RECORD(ProgressionCutscene, Cutscene)
};

class ConditionalCutscene : public Cutscene {
 public:
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(ConditionalCutscene, Cutscene)
};

extern const IVeskUnion CutsceneInheritance;

// The short story that an event tells when it begins and when it ends. Each kind of event has its own kind of
// set, with its own way to choose.
class LiveOpCutscenes : public VeskItem {
  MIRROWEN_RECORD(LiveOpCutscenes, VeskItem)

 protected:
  LiveOpCutscenes() = default;
};

// The full intro plays until the player has seen it once, the repeat intro ever after. No outro is played.
class EndOfContentCutscenes : public LiveOpCutscenes {
 public:
  VeskItemReference<CutsceneDefinition> m_fullIntro;
  VeskItemReference<CutsceneDefinition> m_fullOutro;
  VeskItemReference<CutsceneDefinition> m_repeatIntro;
  VeskItemReference<CutsceneDefinition> m_repeatOutro;
  MIRROWEN_RECORD(EndOfContentCutscenes, LiveOpCutscenes)
};

// The last outro in the list whose progress is reached decides.
class LiveOpBoardCutscenes : public LiveOpCutscenes {
 public:
  Ref<Cutscene> m_introCutscene;
  std::vector<Ref<ProgressionCutscene>> m_outroCutscenes;
  MIRROWEN_RECORD(LiveOpBoardCutscenes, LiveOpCutscenes)
};

class LiveOpSeasonPassCutsceneEntry : public VeskItem {
 public:
  std::vector<VeskItemReference<ShopItemDefinition>> m_condition_oneOfShopItems;  // none: always applies
  VeskItemReference<CutsceneDefinition> m_cutsceneToPlay;
  MIRROWEN_RECORD(LiveOpSeasonPassCutsceneEntry, VeskItem)
};

// One of the intros, by chance: of the first-time ones in the family's first season, afterwards of the repeat
// ones that were not watched yet. The first outro that applies plays.
class LiveOpSeasonPassCutscenes : public LiveOpCutscenes {
 public:
  std::vector<VeskItemReference<CutsceneDefinition>> m_firstTimeIntro;
  std::vector<VeskItemReference<CutsceneDefinition>> m_repeatIntro;
  std::vector<Ref<LiveOpSeasonPassCutsceneEntry>> m_outroCutscenes;
  MIRROWEN_RECORD(LiveOpSeasonPassCutscenes, LiveOpCutscenes)
};

class LiveOpSeasonPassCutsceneIdEntry : public VeskItem {
 public:
  std::vector<VeskItemReference<LiveOpShopItemId>> m_condition_ownedShopItemRewardIds;
  VeskItemReference<LiveOpCutsceneId> m_cutsceneToPlay;
  MIRROWEN_RECORD(LiveOpSeasonPassCutsceneIdEntry, VeskItem)
};

// The same through item ids, which the event's item definitions give their meaning.
class LiveOpSeasonPassCutscenesIds : public LiveOpCutscenes {
 public:
  std::vector<VeskItemReference<LiveOpCutsceneId>> m_firstTimeIntroId;
  std::vector<VeskItemReference<LiveOpCutsceneId>> m_repeatIntroId;
  std::vector<Ref<LiveOpSeasonPassCutsceneIdEntry>> m_outroCutsceneIds;
  MIRROWEN_RECORD(LiveOpSeasonPassCutscenesIds, LiveOpCutscenes)
};

class LiveOpGoodCauseCutscenes : public LiveOpCutscenes {
 public:
  VeskItemReference<CutsceneDefinition> m_intro;
  VeskItemReference<CutsceneDefinition> m_outro;
  MIRROWEN_RECORD(LiveOpGoodCauseCutscenes, LiveOpCutscenes)
};

// The first option that applies plays.
class LiveOpConditionalCutscenes : public LiveOpCutscenes {
 public:
  std::vector<Ref<ConditionalCutscene>> m_introOptions;
  std::vector<Ref<ConditionalCutscene>> m_outroOptions;
  MIRROWEN_RECORD(LiveOpConditionalCutscenes, LiveOpCutscenes)
};

extern const IVeskUnion LiveOpCutscenesInheritance;

}  // namespace mirrowen
