#pragma once

#include <vector>

#include "engine/assets/Template.h"
#include "engine/canvas/Toggle.h"
#include "meta/popups/AbstractSurveyPopup.h"

namespace mirrowen {

class InGameSurvey;
class InGameSurveyAnswer;
class RewardsPanel;

// Leads to a survey on the web.
class SurveyPromptPopup final : public AbstractSurveyPopup {
 public:
  static const ComponentType Type;

  void Initialise(const SurveyDefinition& survey) override;
  // The buttons. A popup that closes by itself, as with a reload, was not refused.
  void OnSurveyLinkButton();
  void OnCloseButton();

 private:
  Weak<const SurveyDefinition> m_surveyDefinition;  // until the player has decided
};

// Leads to the game's pages on social networks. The first visit brings gifts, which fly once the popup
// closes.
class SocialMediaPopup final : public AbstractSurveyPopup {
 public:
  static const ComponentType Type;

  Weak<RewardsPanel> m_rewardContainer;
  // Seen before the visit, and after it.
  Weak<SceneObject> m_links, m_rewardCollected;

  void Initialise(const SurveyDefinition& survey) override;
  // The buttons. The first one that is pressed counts.
  void OnInstagramButton();
  void OnFacebookButton();
  void OnCloseButton();

 protected:
  void DoHide() override;

 private:
  void OnSurveyLinkButton(const std::string& url);
  void showVisited(bool hasVisited);

  Weak<const SurveyDefinition> m_surveyDefinition;
  bool m_visited = false;
};

// One of the answers to a question.
class InGameSurveyRadioOption final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_text;
  Weak<Toggle> m_toggle;

  void Initialise(const InGameSurveyAnswer& answer, ToggleGroup& parentGroup);
  const std::string& Id() const { return m_id; }

 private:
  std::string m_id;
};

// Asks a question. Whoever answers is thanked, perhaps with gifts.
class InGameSurveyPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  bool m_autoCloseOnSend = true;  // once the gifts have landed
  Weak<Label> m_questionText;
  Weak<ToggleGroup> m_toggleGroup;
  TemplateOf<InGameSurveyRadioOption> m_option;
  Weak<Button> m_sendButton;
  Weak<SceneObject> m_closeButton, m_rewardWrapper;
  Weak<RewardsPanel> m_rewards;
  // In their places once the answer is sent: the thanks, and two ways out.
  Weak<SceneObject> m_thanks, m_doneButton, m_beside;

  void Initialise(InGameSurvey& survey);
  // The buttons. What was neither answered nor refused is asked again.
  void Send();
  void OnCloseButton();

 protected:
  void DoCompleteShow() override;

 private:
  const InGameSurveyRadioOption* chosen() const;
  void ClaimRewards();
  void showSent(bool isSent);

  Weak<InGameSurvey> m_survey;
  std::vector<Weak<InGameSurveyRadioOption>> m_options;
  bool m_sent = false;
};

}  // namespace mirrowen
