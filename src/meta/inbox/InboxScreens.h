#pragma once

#include "engine/assets/Template.h"
#include "meta/hud/MetaEntrypointController.h"
#include "meta/inbox/InboxMessage.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AssetImage;
class BreadcrumbUIController;
class RewardsPanel;

// The mailbox on the town's screen, while there are letters in it that want something.
class InboxEntrypoint final : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  Weak<BreadcrumbUIController> m_numberedBreadcrumb;

  // Above most others.
  int32_t GetBreadcrumbNumber() const override;
  TimeSpan GetTimeLeft() const override { return TimeSpan::max(); }
  void Initialise() override;
  void UpdateViewState() override;
  // The button.
  void OnEntryPointButton();
};

// A letter in the list.
class InboxMessageCell final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_titleText, m_senderText, m_dateText;
  Weak<AssetImage> m_icon;
  // What lies in it, as the settings mark that; it is new.
  Weak<AssetImage> m_rewardTag;
  Weak<SceneObject> m_newTag;

  void Initialise(InboxMessage& message);
  bool IsUnread() const { return m_message && !m_message->ShouldAppearAsRead(); }
  void Refresh();
  // The button.
  void Open();

 private:
  Weak<InboxMessage> m_message;
};

class InboxPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // Instead of letters: there are none; they wait for the connection.
  Weak<SceneObject> m_messageCellsContainer, m_emptyText, m_waitingText;
  TemplateOf<InboxMessageCell> m_cell;

  static void ShowPopup();
  void Open(InboxMessage& letter);

 protected:
  void DoPlace() override;
  void DoCompleteShow() override;
  void DoCompleteClose() override;

 private:
  void onLetterClosed(const InboxMessage& letter, bool hadGifts);
  void updateLetters();
  void show(std::vector<Weak<InboxMessage>> letters);

  std::vector<Weak<InboxMessage>> m_letters;
};

// One letter, with what it brings.
class InboxMessagePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_titleText, m_senderText, m_dateText, m_bodyText, m_ctaButtonText;
  Weak<AssetImage> m_icon;
  // Comes from the net, if at all.
  Weak<Image> m_headerImage;
  Weak<RewardsPanel> m_rewards;
  Weak<Button> m_ctaButton;
  // Seen once the gifts were taken.
  Weak<SceneObject> m_rewardsClaimedWrapper;
  // A tap there puts away a letter that asks for nothing.
  Weak<SceneObject> m_beside;

  void Initialise(InboxMessage& message);
  // The button.
  void ExecuteCta();

 private:
  void RefreshCtaSection();
  void ClaimRewards();
  Async<> showHeaderImage(std::string url);

  Weak<InboxMessage> m_message;
};

}  // namespace mirrowen
