#pragma once

#include <string>
#include <vector>

#include "content/data/settings/InGameSurveys.h"
#include "engine/Async.h"
#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "foundation/ModuleTask.h"
#include "state/conditions/IDurationSourceTarget.h"

namespace mirrowen {

class SurveyOfferDto;
enum class SurveyTriggerStatus : int32_t;

// A question to the player that the backend has sent, and what became of it.
class InGameSurvey final : public Object, public IRepeatingTimeSpanSourceTarget {
 public:
  // Null for what is no question, or none to be asked.
  static Ref<InGameSurvey> Create(const std::string& dataKey, const std::string& dataString);

  const std::string& Id() const { return m_id; }
  const InGameSurveyDefinition& definition() const { return *m_definition; }

  // Null as long as it was never due.
  const SurveyOfferDto* GetPlayerOffer() const;
  void SetStatus(SurveyTriggerStatus status) const;

  // How often it was answered or closed, and when last.
  int32_t GetOccurrenceCount() const override;
  DateTime GetLastOccurrenceDate() const override;

 private:
  std::string m_id;
  Ref<InGameSurveyDefinition> m_definition;
};

// Decides which question is due. It stays so until the player has answered it or closed it, and comes again
// after a restart.
class InGameSurveyManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override { onSurveyReady.clear(); }
  void Destroy() override;

  // One has become due.
  Event<InGameSurvey&> onSurveyReady;
  // Null for none.
  InGameSurvey* pendingSurvey() const { return m_pendingSurvey.get(); }
  const std::vector<Ref<InGameSurvey>>& surveys() const { return m_cachedSurveys; }
  void ShowPopup(InGameSurvey& survey) const;

  void SavePlayerActionAndClearSurvey(InGameSurvey& survey, bool accepted);

  void EvaluateConditions();

 private:
  void FetchTitleDataSurveys();
  Ref<InGameSurvey> ResolveSurveys() const;

  std::vector<Ref<InGameSurvey>> m_cachedSurveys;
  Ref<InGameSurvey> m_pendingSurvey;
};

// Asks what is due at the next quiet moment.
class InGameSurveyTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;

 private:
  void SurveyReadyCallback(InGameSurvey& survey);
  Async<> askInQuiet(Weak<InGameSurvey> due);

  bool m_hasAsked = false;
};

}  // namespace mirrowen
