#pragma once

#include <functional>

#include "liveops/screens/LiveOpPhasePopups.h"
#include "services/ISocialProfileService.h"

namespace mirrowen {

class AssetImage;
class PlayerAvatarIconDefinition;

// How the player is called and looks beside others. What he writes is checked while he writes it, and
// complaints wait until he has begun.
class ProfilePopup final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  // Whether the backend has the profile then, or the player left without one. The popup stays until all that
  // `whenSaved` begins is done.
  static Async<bool> Edit(AbstractLiveOpPhase* phase, std::function<Async<>()> whenSaved = {});

  void OnConfirmButtonClicked();
  void OnCloseButtonClicked() { Close(); }
  void OnChooseAvatarButtonClicked() { (void)chooseAvatar(); }

  Weak<AssetImage> m_avatarImage;
  Weak<InputField> m_inputField;
  Weak<Button> m_button;
  Weak<SceneObject> m_validAvatarIndicator, m_invalidAvatarIndicator;
  Weak<SceneObject> m_validNameIndicator, m_invalidNameIndicator;
  Weak<Label> m_invalidNameText;
  Weak<SceneObject> m_loadingIcon, m_enlistingLabel, m_closeButton;

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"prof"}; }
  void DoCompleteClose() override;

 private:
  // The id of the text that says what is wrong with it; empty for a good name.
  std::string findFault(const std::string& name) const;
  void refresh();
  Async<> chooseAvatar();
  Async<> send();
  void setIsSending(bool isSending);

  std::string m_avatar;
  bool m_hasTriedToEnterText = false, m_hasTriedToSelectAvatar = false, m_isSaved = false;
  std::function<void(bool)> m_answer;
  std::function<Async<>()> m_whenSaved;
};

// A picture that the player may choose.
class AvatarToggle final : public Component {
 public:
  static const ComponentType Type;

  void Setup(const PlayerAvatarIconDefinition& avatar);
  const std::string& avatarId() const { return m_avatarId; }

  Weak<AssetImage> m_avatarImage;
  Weak<Toggle> m_toggle;

 private:
  std::string m_avatarId;
};

// All of them, and the chosen one large.
class SelectAvatarPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // `answer` gets what is chosen when the popup has gone.
  void Setup(const std::string& avatarId, std::function<void(const std::string&)> answer);

  Weak<AssetImage> m_chosenAvatarImage;
  Weak<SceneObject> m_toggleContainer;
  TemplateOf<AvatarToggle> m_avatarToggleTemplate;

 protected:
  void DoShow() override;
  void DoCompleteClose() override;

 private:
  void choose(const std::string& avatarId);

  std::vector<Weak<AvatarToggle>> m_avatarToggles;
  std::string m_avatar;
  std::function<void(const std::string&)> m_answer;
};

}  // namespace mirrowen
