#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class Quest;

// A quest of the season as an example, for what tells of the season: nobody can do it.
class DummySeasonPassQuestDisplay final : public Component {
 public:
  static const ComponentType Type;
  ~DummySeasonPassQuestDisplay() override;

  // One that stays for the season, not of the day; one that only comes with the pass.
  bool m_useSeasonalQuests = false, m_usePremiumQuests = false;
  float m_progressPercent = 0;  // from 0 to 1

 protected:
  void onEnabled() override;

 private:
  Ref<Quest> m_quest;
};

}  // namespace mirrowen
