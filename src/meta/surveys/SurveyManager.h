#pragma once

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class SurveyDefinition;
class SurveyOfferBehaviour;
class SurveyOfferDto;

// Invitations to something outside the game: a survey on the web, or the game's pages on social networks.
// Whoever accepts one is never asked again; whoever passes it over is asked as often as its row says.
class SurveyManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override {}

  // The first one that is for this player, by their priorities. Null for none.
  const SurveyDefinition* ResolveSurveys() const;
  bool ShouldOfferSurvey(const SurveyDefinition& survey) const;
  void ShowPopup(const SurveyDefinition& survey) const;
  // The player has answered, or passed it over.
  void OnSurveyCompleted(const SurveyDefinition& survey, bool accepted) const;
  void RaiseSocialLinkOfferedEvent(const SurveyDefinition& survey) const;

 private:
  const SurveyOfferDto* offerOf(const SurveyDefinition& survey) const;
  bool CheckOfferBehaviour(const SurveyOfferBehaviour* behaviour, const SurveyOfferDto& offer) const;
};

// Shows one when the town opens, at the next quiet moment.
class SurveyTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;
};

}  // namespace mirrowen
