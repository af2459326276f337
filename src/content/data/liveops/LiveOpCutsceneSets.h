#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CutsceneDefinition;
class DataCondition;
class LiveOpCutsceneId;
class LiveOpShopItemId;
class PlayableAnimationDefinition;
class ShopItemDefinition;

class ConditionalCutscene;
class Cutscene;
class LiveOpSeasonPassCutsceneEntry;
class LiveOpSeasonPassCutsceneIdEntry;
class ProgressionCutscene;

// DRAFT
class LiveOpCutscenes : public VeskItem {
  MIRROWEN_RECORD(LiveOpCutscenes, VeskItem)
};

class EndOfContentCutscenes : public LiveOpCutscenes {
 public:
  VeskItemReference<CutsceneDefinition> m_fullIntro;
  VeskItemReference<CutsceneDefinition> m_fullOutro;
  VeskItemReference<CutsceneDefinition> m_repeatIntro;
  VeskItemReference<CutsceneDefinition> m_repeatOutro;
  MIRROWEN_RECORD(EndOfContentCutscenes, LiveOpCutscenes)
};

class LiveOpBoardCutscenes : public LiveOpCutscenes {
 public:
  std::vector<Ref<ProgressionCutscene>> m_outroCutscenes;
  Ref<Cutscene> m_introCutscene;
  MIRROWEN_RECORD(LiveOpBoardCutscenes, LiveOpCutscenes)
};

class LiveOpSeasonPassCutscenes : public LiveOpCutscenes {
 public:
  std::vector<VeskItemReference<CutsceneDefinition>> m_firstTimeIntro;
  std::vector<VeskItemReference<CutsceneDefinition>> m_repeatIntro;
  std::vector<Ref<LiveOpSeasonPassCutsceneEntry>> m_outroCutscenes;
  MIRROWEN_RECORD(LiveOpSeasonPassCutscenes, LiveOpCutscenes)
};

class LiveOpSeasonPassCutscenesIds : public LiveOpCutscenes {
 public:
  std::vector<VeskItemReference<LiveOpCutsceneId>> m_firstTimeIntroId;
  std::vector<VeskItemReference<LiveOpCutsceneId>> m_repeatIntroId;
  std::vector<Ref<LiveOpSeasonPassCutsceneIdEntry>> m_outroCutsceneIds;
  MIRROWEN_RECORD(LiveOpSeasonPassCutscenesIds, LiveOpCutscenes)
};

class LiveOpSeasonPassCutsceneEntry : public VeskItem {
 public:
  std::vector<VeskItemReference<ShopItemDefinition>> m_condition_oneOfShopItems;
  VeskItemReference<CutsceneDefinition> m_cutsceneToPlay;
  MIRROWEN_RECORD(LiveOpSeasonPassCutsceneEntry, VeskItem)
};

class LiveOpSeasonPassCutsceneIdEntry : public VeskItem {
 public:
  std::vector<VeskItemReference<LiveOpShopItemId>> m_condition_ownedShopItemRewardIds;
  VeskItemReference<LiveOpCutsceneId> m_cutsceneToPlay;
  MIRROWEN_RECORD(LiveOpSeasonPassCutsceneIdEntry, VeskItem)
};

class LiveOpGoodCauseCutscenes : public LiveOpCutscenes {
 public:
  VeskItemReference<CutsceneDefinition> m_intro;
  VeskItemReference<CutsceneDefinition> m_outro;
  MIRROWEN_RECORD(LiveOpGoodCauseCutscenes, LiveOpCutscenes)
};

class LiveOpConditionalCutscenes : public LiveOpCutscenes {
 public:
  std::vector<Ref<ConditionalCutscene>> m_introOptions;
  std::vector<Ref<ConditionalCutscene>> m_outroOptions;
  MIRROWEN_RECORD(LiveOpConditionalCutscenes, LiveOpCutscenes)
};

class Cutscene : public VeskItem {
 public:
  bool m_allowCutsceneToBePlayedOnceViewed = false;
  VeskItemReference<PlayableAnimationDefinition> m_playableAnimation;
  MIRROWEN_RECORD(Cutscene, VeskItem)
};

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

extern const IVeskUnion LiveOpCutscenesInheritance;

extern const IVeskUnion CutsceneInheritance;

}  // namespace mirrowen
