/*
 * Uses the debug options of a running game, by console commands and through the debug panel. The
 * sweep writes the pages anew after an option was used, takes one that is still unused, and waits
 * until the game is back in its running state before it counts console errors. The other tests
 * look at the answers to commands, at the question asked before a reset, and at how typed values
 * reach their callbacks.
 */
#include <map>
#include <set>

#include "board/grid/IGridHandler.h"
#include "board/managers/BonusItemManager.h"
#include "debug/DebugAlertWindow.h"
#include "debug/DebugOptions.h"
#include "debug/DebugPanel.h"
#include "engine/Links.h"
#include "engine/canvas/Label.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/tutorials/TutorialManager.h"
#include "services/ServiceManager.h"
#include "services/providers/ProviderCrashLog.h"
#include "support/ConsoleRecorder.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

// What is typed where any text will do; elsewhere the value that is there, or 1.
const std::map<std::string, std::string> texts{{"Language", "en"},
                                               {"SaveSnapshot", "morning"},
                                               {"LoadSnapshot", "morning"},
                                               {"LoadLeaderboard", "usd 0"},
                                               {"GetCurrentGoalValue", "lanternNight 1"},
                                               {"SendScore", "lanternNight 1 5"},
                                               {"Highlight", "MetaTopBar"},
                                               {"PointAtAlso", "MetaTopBar"},
                                               {"PlayChat", "D001-sweptQuay"},
                                               {"LoadModel", "Registry {}"}};
// They are there to be seen in the log.
const std::set<std::string> errors{"LogError",
                                   "Crash",
                                   "CatchObjectState",
                                   "SendCrashLogMessage",
                                   "SendCrashLogException",
                                   "CrashLogTestRejectIgnore",
                                   "LogOpenMoves",
                                   "DebugTruncateCollectionHistory",
                                   "SaveVerifyFail",
                                   "SaveWriteFail",
                                   "PhonePlatformSignIn"};

// Keeps the names already used next to the recorder in which errors are counted, so that a sweep
// neither repeats an option nor blames one for the errors of another.
class DebugOptionsTest : public GameWithoutLessons {
 protected:
  // Not every machine has something that opens pages.
  DebugOptionsTest() {
    // It claims success for whatever address it gets, so options that open links run to their end.
    Links::opener = [](const std::string&) { return true; };
  }
  // These outlive the game.
  ~DebugOptionsTest() override {
    Links::opener = nullptr;
    TutorialManager::areTutorialsDisabled = BonusItemManager::forceBubbleSpawn = false;
  }

  // Takes the state from the breadcrumbs of the crash log, which must have an entry for it by
  // then.
  static std::string shellState() {
    const auto* reports = Injection::Need<ServiceManager>().GetProvider<ProviderCrashLog>();
    return reports->GetBreadcrumbs().at("ShellState");
  }
  // Some options build the game anew.
  void settle() {
    // These frames come first because the state may still be RunModule right after a command that
    // is about to rebuild the game.
    frames(3);
    // The limit of 3000 frames turns a game that doesn't come back into a failure instead of an
    // endless wait.
    for (int i = 0; i < 3000 && !shellState().ends_with("RunModule"); ++i) frames(1);
    ASSERT_TRUE(shellState().ends_with("RunModule")) << shellState();
    frames(2);
  }

  // Sends the option as a command with a value that should change something. The last choice other
  // than the present one wins over the table of texts, and that wins over the present value: with
  // the choices a, b and c and the value a, it sends c.
  void useOnce(const DebugOption& option) {
    std::string value = option.value.empty() ? "1" : option.value;
    if (const auto text = texts.find(option.name); text != texts.end()) value = text->second;
    for (const std::string& choice : option.choices)
      if (choice != option.value) value = choice;
    // Counted before the command, so that the comparison below sees just what this option adds.
    const size_t before = console.errors.size();
    app.said.raise(option.name + " " + value);
    ASSERT_NO_FATAL_FAILURE(settle()) << option.name;
    if (errors.contains(option.name)) {
      app.said.raise(option.name + " off");
      // Gives errors that come late the time to arrive before the list is cut back.
      frames(90);
      console.errors.resize(before);
    }
    // The last error is read only if the check fails, since the message isn't built otherwise. The
    // list may well be empty when the check holds.
    EXPECT_EQ(console.errors.size(), before) << option.name << " " << value << ": " << console.errors.back();
    console.errors.resize(before);
  }

  // What comes and goes with an option is used, too.
  void useAll() {
    for (const DebugPageEntry& entry : debugPages()) {
      while (true) {
        // Written anew in each round, because the option used last may have added or removed
        // others.
        DebugPage page;
        entry.write(page);
        const auto next = std::ranges::find_if(page.options, [this](const DebugOption& option) {
          // Entries without a setter can't be used and are passed over.
          return option.set && !m_used.contains(option.name);
        });
        if (next == page.options.end()) break;
        // Noted before its use, so an option that stays on the page isn't found again and the loop
        // comes to an end.
        m_used.insert(next->name);
        ASSERT_NO_FATAL_FAILURE(useOnce(*next)) << entry.name;
      }
    }
  }

  ConsoleRecorder console;
  std::set<std::string> m_used;
};

// Sweeps the pages twice, the second time with the board shown, which reaches options that weren't
// there before.
TEST_F(DebugOptionsTest, EachDoesItsWorkWhileTheGameGoesOn) {
  back();
  useAll();
  // Popups that the options left open would be in the way of the tap on the play button.
  Injection::Need<MoravelUIPopupController>().ForceCloseAllPopups();
  frames(60);
  tap(Injection::Get<MetaHudController>()->playButton()->object());
  frames(60);
  ASSERT_TRUE(Injection::Get<IGridHandler>()->isShown());
  // These three are forgotten so that the second sweep uses them again, now with the board shown.
  for (const char* again : {"ReloadMeta", "ClearBoard", "GiveAllGenerators"}) m_used.erase(again);
  useAll();
  // Keeps the test from passing with pages that are empty or hardly filled.
  EXPECT_GT(m_used.size(), 300u);
}

TEST_F(DebugOptionsTest, TheLogTellsWhatBecameOfEachOrWhatWouldBeRight) {
  const std::pair<const char*, const char*> answers[] = {
      {"garden 4", "garden 4: done"},
      {"garden 99", "garden can't be \"99\", but one of: any 1 2 3 4 5 6 7 8"},
      {"Gems many", "Not a number: many"},
      {"PlayerLevel 0", "Players have levels from 1 to 99"},
      {"ProgressionStory 2.1", "ProgressionStory: 2.1"},
      {"chat nope", "There is no chat \"nope\" in content/content/chats.json"},
      {"town crowded",
       "The town can be full, empty, closed, display, memory or colours, not \"town crowded\""},
      {"away -5", "It is \"away 90\", in minutes, not \"away -5\""},
      {"score picnic=x", "It is \"score NAME=5\", not \"score picnic=x\""},
      {"store ajar", "The store can be open or closed, not ajar"}};
  for (const auto& [command, answer] : answers) {
    console.errors.clear();
    console.messages.clear();
    app.said.raise(command);
    // An answer may be an error or a plain message. Both lists were emptied before the command, so
    // if there are errors the answer is among them.
    const auto& told = console.errors.empty() ? console.messages : console.errors;
    ASSERT_FALSE(told.empty()) << command;
    EXPECT_EQ(told.back(), answer);
  }
  // The wrong commands above caused these errors on purpose.
  console.errors.clear();
}

TEST_F(DebugOptionsTest, ThePanelHasAllPagesAndAsksBeforeWhatCantBeUndone) {
  app.said.raise("options");
  frames(2);
  auto* panel = app.world().root().findBelow<DebugPanel>();
  ASSERT_TRUE(panel);
  ASSERT_EQ(panel->m_pages->children().size(), debugPages().size());
  for (const Ref<SceneObject>& tab : panel->m_pages->children()) {
    tab->findBelow<Button>()->click();
    frames(1);
    EXPECT_FALSE(panel->m_page->m_options->children().empty()) << tab->findBelow<Label>()->m_text;
  }
  // The loop ended on the last tab, so the first page is opened again to find its button.
  const Ref<SceneObject> first = panel->m_pages->children().front();
  first->findBelow<Button>()->click();
  frames(1);
  // Clicks the button with this caption on the page that is shown. FAIL needs a function that
  // returns nothing, and it is reached only if no button fits.
  const auto press = [panel](const std::string& caption) {
    for (Button* button : panel->m_page->m_options->findAllBelow<Button>())
      if (button->object().findBelow<Label>()->m_text == caption) return button->click();
    FAIL() << caption;
  };
  press("ResetModel");
  frames(2);
  auto* question = app.world().root().findBelow<DebugAlertWindow>();
  ASSERT_TRUE(question);
  // After this answer the game has to go on as it was, without being built anew.
  question->Close(DebugAlertWindow::Result::Cancel);
  frames(60);
  EXPECT_TRUE(shellState().ends_with("RunModule"));
}

TEST_F(DebugOptionsTest, WhatIsTypedCountsOnceWhetherEnterOrATapElsewhereEndsIt) {
  app.said.raise("options");
  frames(2);
  auto* panel = app.world().root().findBelow<DebugPanel>();
  std::vector<std::string> taken;
  // Replaces the page by one with a single field whose callback notes each value it gets.
  panel->m_page->Show([&taken](DebugPage& page) {
    page.text("Take", "", [&taken](const std::string& text) { taken.push_back(text); });
  });
  // Looks the field up for each text, since the page may have been drawn anew after the last one
  // was taken.
  const auto type = [&](const char* text) -> InputField& {
    frames(2);
    InputField& field = *panel->m_page->m_options->findBelow<InputField>();
    tap(field.object());
    field.type(text);
    return field;
  };
  type("one").press(EditKey::Enter);
  type("two");
  // Losing the focus ends the typing here in place of Enter.
  app.stage().setFocus(nullptr);
  frames(2);
  // If Enter and the loss of focus both counted, "one" would be in the list twice.
  EXPECT_EQ(taken, (std::vector<std::string>{"one", "two"}));
}

TEST_F(DebugOptionsTest, ANumberGoesUpFromWhatWasTypedLast) {
  app.said.raise("options");
  frames(2);
  const auto* panel = app.world().root().findBelow<DebugPanel>();
  int64_t number = 5;
  panel->m_page->Show([&number](DebugPage& page) {
    page.number(
        "Number", number, [&number](int64_t typed) { number = typed; }, 10);
  });
  frames(2);
  InputField& field = *panel->m_page->m_options->findBelow<InputField>();
  tap(field.object());
  field.setText("50");
  // The last button adds the step of 10. The 50 wasn't submitted, yet the step has to start from
  // it: 50 + 10 is 60, while a step from the old 5 would give 15.
  tap(panel->m_page->m_options->findAllBelow<Button>().back()->object());
  EXPECT_EQ(number, 60);
}

}  // namespace
}  // namespace mirrowen
