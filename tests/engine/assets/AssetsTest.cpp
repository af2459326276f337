/*
 * Builds scene objects from JSON templates and loads assets from a temporary folder, then checks
 * the result and the errors written to the console. Some templates are given as text, others are
 * written to files first and reached through a GUID made from their path without the extension. A
 * load started with load() is finished by a later frame of the world, while loadNow() returns the
 * asset at once. How long an asset stays in memory depends on who holds its load.
 */
#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "engine/draw/Picture.h"
#include "engine/timeline/Clips.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

// A screen as the game has them: it binds its parts and says what its buttons do.
class GreetingScreen : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_title;
  Weak<Button> m_closeButton;
  Weak<Label> m_hint;
  Weak<ScrollView> m_guests;
  Weak<CanvasGroup> m_fade;
  int32_t m_size = 0;
  int closed = 0;

  void Close() { ++closed; }
};

// Makes the listed fields and the method reachable from a template by name. JSON leaves out the
// prefix, so "title" fills m_title, and a button's "call" can name Close. A field that is missing
// from this list could not be set from JSON.
SCREEN_TYPE(GreetingScreen, Component, (m_title, m_closeButton, m_hint, m_guests, m_fade, m_size), (Close))

class AssetsTest : public testing::Test {
 protected:
  // The folder goes along so that templates named inside the JSON, such as templates/close, are
  // found among the files of the test.
  SceneObject& build(const std::string& json) {
    return Template(json, m_folder.path.string()).instantiate(m_world->root());
  }

  // Declared before the world and therefore destroyed after it, so the files outlive the objects
  // built from them.
  TemporaryFolder m_folder;
  Ref<World> m_world = make<World>();
};

// Who builds a screen would otherwise see too late that a button has nobody to tell.
TEST_F(AssetsTest, AScreenSaysWhichOfItsPartsAreMissing) {
  const ConsoleRecorder console;
  build(R"({ "name": "hello", "GreetingScreen": { "title": "", "hint": null, "fade": null }, "Label": {} })");
  // A null for hint and fade is accepted as an answer. The two errors are for closeButton and
  // guests, which the JSON does not mention at all, while the missing size is no error because it
  // is a number and not a part.
  ASSERT_EQ(console.errors.size(), 2u);
  EXPECT_EQ(console.errors[0], "Template hello, hello: GreetingScreen has no part closeButton");

  // Hardly any has a name of its own, so one that was read from a file is told by that.
  replaceFile(m_folder.path / "templates/wave.json", R"({ "Lable": {} })");
  const Ref<Assets> assets = make<Assets>(*m_world, m_folder.path);
  const Ref<Object> wave = assets->loadNow(guidOfPath("templates/wave"));
  dynamic_cast<const Template&>(*wave).instantiate(m_world->root());
  EXPECT_EQ(console.errors.back(), "Template templates/wave.json, object: no component Lable");
}

TEST_F(AssetsTest, ATemplateBindsItsPartsAndTakesOthersIn) {
  replaceFile(m_folder.path / "templates/close.json", R"({
    "name": "close", "Button": { "style": "coral" },
    "children": [ { "name": "text", "Label": { "text": "Close", "size": 30 } } ]
  })");
  // The entry for templates/close gives no name, so the object keeps "close" from its own file,
  // and the screen finds its button by that. What the entry adds is laid over the file: the child
  // called text gets "Leave" but keeps size 30. The "/" of the call means the root of this JSON,
  // where the screen sits, and not the button.
  SceneObject& object = build(R"({
    "name": "greeting",
    "GreetingScreen": { "title": "head/title", "closeButton": "close", "hint": "head/title", "size": 7 },
    "children": [
      { "name": "head", "children": [ { "name": "title", "Label": { "text": "Ahoy" } } ] },
      { "template": "templates/close",
        "Button": { "calls": [ { "on": "/", "call": "Close" } ] },
        "children": [ { "name": "text", "Label": { "text": "Leave" } } ] }
    ]
  })");
  auto* screen = object.find<GreetingScreen>();
  ASSERT_TRUE(screen && screen->m_title && screen->m_closeButton);
  EXPECT_EQ(screen->m_title->m_text, "Ahoy");
  EXPECT_EQ(screen->m_size, 7);
  EXPECT_EQ(screen->m_closeButton->m_style, "coral");
  const auto* text = object.child("close/text")->find<Label>();
  EXPECT_EQ(text->m_text, "Leave");
  EXPECT_EQ(text->m_size, 30);
  screen->m_closeButton->click();
  EXPECT_EQ(screen->closed, 1);
}

TEST_F(AssetsTest, WhoBuildsOnATemplateMayLayAnotherOverAPartOfIt) {
  replaceFile(m_folder.path / "templates/seat.json",
              R"({ "children": [ { "name": "guest", "Label": { "text": "Nobody", "size": 30 } } ] })");
  replaceFile(m_folder.path / "templates/tilda.json", R"({ "Label": { "text": "Tilda" } })");
  SceneObject& object = build(R"({
    "template": "templates/seat",
    "children": [ { "name": "guest", "template": "templates/tilda" } ]
  })");
  // The guest is matched by name with the one in seat.json, so there is still one child and not
  // two. Its text comes from tilda.json, and its size, which that file leaves open, from
  // seat.json.
  ASSERT_EQ(object.children().size(), 1u);
  const auto* guest = object.child("guest")->find<Label>();
  EXPECT_EQ(guest->m_text, "Tilda");
  EXPECT_EQ(guest->m_size, 30);
}

// A panel that moves itself must not move the screen that it becomes a part of.
TEST_F(AssetsTest, ATemplateWithinAnotherKeepsItsOwnRoot) {
  replaceFile(m_folder.path / "templates/swell.json", R"({
    "children": [ { "name": "clip", "AnimateClip": { "target": "/" } }, { "name": "inner", "AnimateClip": { "target": "/clip" } } ]
  })");
  replaceFile(m_folder.path / "templates/panel.json", R"({
    "name": "panel", "children": [ { "name": "swell", "template": "templates/swell" } ]
  })");
  SceneObject& object = build(R"({
    "children": [ { "template": "templates/panel", "children": [ { "name": "own", "AnimateClip": { "target": "/" } } ] } ]
  })");
  const auto targetOf = [&](const char* path) {
    // Returns the bare address, so that a target can be compared with the object expected at a
    // path.
    return object.child(path)->find<AnimateClip>()->m_target.get();
  };
  // A path that begins with "/" counts from the root of the template in which it is written. For
  // the clips of swell.json that is the swell object, two levels down; "own" is written in the
  // outer JSON, so its root is the whole object although it hangs below panel.
  EXPECT_EQ(targetOf("panel/swell/clip"), object.child("panel/swell"));
  EXPECT_EQ(targetOf("panel/swell/inner"), object.child("panel/swell/clip"));
  EXPECT_EQ(targetOf("panel/own"), &object);
}

TEST_F(AssetsTest, APictureNeedsNoTemplate) {
  std::filesystem::create_directory(m_folder.path / "pictures");
  make<Surface>(2, 2)->savePng((m_folder.path / "pictures/dot.png").string());
  const Ref<Assets> assets = make<Assets>(*m_world, m_folder.path);
  const Ref<AssetLoad> picture = assets->load(guidOfPath("pictures/dot"));
  m_world->runFrame(TimeSpan::fromSeconds(0.016));
  ASSERT_TRUE(picture->source());
  // The asset is a bare picture, yet its source can be instantiated: the object made from it has
  // an Image that shows the very same picture and not a copy.
  EXPECT_EQ(picture->source()->instantiate(m_world->root()).find<Image>()->m_picture.get(), picture->asset());
  EXPECT_FALSE(assets->exists(guidOfPath("templates/GreetingScreen")));
}

TEST_F(AssetsTest, WhoWaitsHearsOfWhatAnotherCouldNotWaitFor) {
  replaceFile(m_folder.path / "templates/empty.json", "{}");
  const Ref<Assets> assets = make<Assets>(*m_world, m_folder.path);
  const Ref<AssetLoad> load = assets->load(guidOfPath("templates/empty"));
  int completed = 0;
  load->completed.add(*m_world, [&](AssetLoad&) { ++completed; });
  // Finishes the asset before the frame that would have done so for the load above. The listener
  // must still be told, and only once.
  EXPECT_TRUE(assets->loadNow(load->guid));
  m_world->runFrame(TimeSpan::fromSeconds(0.016));
  EXPECT_EQ(completed, 1);
}

TEST_F(AssetsTest, LoadsAreSharedEndOnceAndAreLetGo) {
  replaceFile(m_folder.path / "templates/empty.json", "{}");
  const Guid guid = guidOfPath("templates/empty");
  const Ref<Assets> assets = make<Assets>(*m_world, m_folder.path);
  int completed = 0;
  Ref<AssetLoad> load = assets->load(guid);
  // Adds 1 only for a load that succeeded, so a failed one would leave the count at 0.
  load->completed.add(*m_world, [&](AssetLoad& done) { completed += done.succeeded(); });
  // Asking again for an asset that is still loading gives the same load and starts no second one.
  EXPECT_EQ(assets->load(guid), load);
  EXPECT_FALSE(load->done());
  EXPECT_FALSE(assets->isLoaded(guid));
  m_world->runFrame(TimeSpan::fromSeconds(0.016));
  EXPECT_EQ(completed, 1);
  EXPECT_TRUE(assets->isLoaded(guid));
  EXPECT_TRUE(assets->load(guid)->done());

  // Nobody holds it any more: the next one reads it again.
  const Weak<Object> asset(load->asset());
  // The loads returned in the checks above were temporaries and are gone, so this is the last
  // reference. The weak one must be empty right away, without waiting for a frame.
  load.reset();
  EXPECT_FALSE(asset);
  EXPECT_FALSE(assets->isLoaded(guid));

  const Ref<AssetLoad> missing = assets->load(guidOfPath("templates/nowhere"));
  m_world->runFrame(TimeSpan::fromSeconds(0.016));
  // A missing file ends the load like any other: done, but not succeeded, so a caller has to ask
  // for both.
  EXPECT_TRUE(missing->done());
  EXPECT_FALSE(missing->succeeded());
  EXPECT_FALSE(assets->isLoaded(missing->guid));

  // It may be made while the game runs.
  replaceFile(m_folder.path / "templates/nowhere.json", "{}");
  // The failed load of the same GUID is still held by missing, and must not be taken for the
  // answer now that the file exists.
  EXPECT_TRUE(assets->loadNow(guidOfPath("templates/nowhere")));
}

}  // namespace
}  // namespace engine
