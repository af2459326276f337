/*
 * Checks how content of an event gets into a marked place of the screen. A definition names the
 * place, the asset to show and the conditions; the manager maps it together with its owner, and
 * containers with that place swap their original content for the asset while the conditions hold.
 * The injected object learns from its context whom it belongs to. The fixture supplies an asset
 * folder, a pool, a manager and a place called "shop", and has to map them before a container is
 * built.
 */
#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/framework/Fields.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/assets/Assets.h"
#include "foundation/ManagedPool.h"
#include "state/conditions/DataConditionalResolver.h"
#include "support/TemporaryFolder.h"
#include "ui/ScreenFixture.h"
#include "ui/injection/UIIdentifiedContainer.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

// A condition that the tests switch by hand. Its answer is the static flag, which the resolver
// registered in the fixture reads.
struct LanternsAreLit final : DataCondition {
  static inline bool holds = false;
  MIRROWEN_RECORD(LanternsAreLit, DataCondition)
};
MIRROWEN_FIELDS(LanternsAreLit)

class LanternScore final : public PooledInstance, public IInterfaceInjectedComponent {
 public:
  static const ComponentType Type;
  // Keeps the owner so that a test can see which event the shown object was made for.
  void InitializeInterfaceInjection(InterfaceInjectionContext& context) override {
    owner = context.contentItem()->owner();
  }
  Object* owner = nullptr;
};
COMPONENT_TYPE(LanternScore, PooledInstance, ())

namespace {

// A shop sign in a place of the screen, which an event would like for its score.
class InterfaceInjectionTest : public ScreenTest {
 protected:
  InterfaceInjectionTest() {
    // The template has to lie in the folder under the path from which score() derives the asset's
    // GUID, there without the ".json".
    engine::replaceFile(folder.path / "templates/score.json", R"({ "LanternScore": {} })");
    Injection::Map<Assets>(make<Assets>(*world, folder.path));
    Injection::Map<AddressableManagedPool>(InjectionContext::Meta, make<AddressableManagedPool>(*world));
    Injection::Map<InterfaceInjectionManager>(manager);
    DataConditionalResolver::Instance().AddResolver<LanternsAreLit>(
        [](const LanternsAreLit&) { return LanternsAreLit::holds; });
    CMSService::Initialize();
    // The settings belong to the content, so the place can join them only after
    // CMSService::Initialize().
    place->m_Id = "shop";
    place->m_Guid = guidOfPath("shop");
    CMS::settings()->m_uiContainerIdentifier->Add(place);
    Loc::setIsCMSAvailable(true);
    // The flag is static and outlives a test, so each one starts by clearing it.
    LanternsAreLit::holds = false;
  }
  ~InterfaceInjectionTest() override {
    Loc::setIsCMSAvailable(false);
    // Takes down the Meta context, where the pool was mapped, so that the next test does not meet
    // a pool bound to a world that is gone.
    Injection::DestroyProvider(InjectionContext::Meta);
    CMSService::Dispose();
  }

  // With null the definition names no place. Such an object can still be a content item, but no
  // container will show it.
  static Ref<InjectedInterfaceObjectDefinition> score(UIContainerIdentifier* place) {
    const auto object = make<InjectedInterfaceObjectDefinition>();
    if (place) object->m_Identifier.setValue(place);
    object->m_objectAsset = make<VeskAssetReferenceWrapper>();
    object->m_objectAsset->m_AssetGUID = guidOfPath("templates/score").toString();
    // This is what makes the sign disappear while the score is shown.
    object->m_repalceOriginalContent = true;
    return object;
  }
  // The sign is listed as original content, so the container switches it off and on. The
  // placeholder stands where injected content will go.
  SceneObject& openShop() {
    return build<UIIdentifiedContainer>(R"({
      "UIIdentifiedContainer": {
        "place": "shop",
        "placeholderPrefab": { "name": "place", "SceneObjectInstancePlaceholder": {} },
        "originalContent": [ "sign" ]
      },
      "children": [ { "name": "sign" } ]
    })")
        .object();
  }

  engine::TemporaryFolder folder;
  const Ref<InterfaceInjectionManager> manager = make<InterfaceInjectionManager>();
  const Ref<UIContainerIdentifier> place = make<UIContainerIdentifier>();
  const Ref<Object> event = make<Object>();
};

TEST_F(InterfaceInjectionTest, AnEventTakesAPlaceWhileItsConditionsHold) {
  SceneObject& shop = openShop();
  const auto sign = [&] { return shop.child("sign")->activeSelf(); };
  const auto shown = [&] {
    // Content does not appear or vanish within the call that causes it, so some frames pass before
    // looking.
    frames(5);
    return shop.findBelow<LanternScore>();
  };
  const auto lanterns = make<InjectedInterfaceDefinition>();
  lanterns->m_conditions = {make<LanternsAreLit>()};
  lanterns->m_objects = {score(place.get()), score(nullptr)};
  manager->AddMapping({lanterns}, *event);
  // Mapping the same definition again adds nothing. Of its two objects one has no place, which
  // leaves one possible content.
  manager->AddMapping({lanterns}, *event);
  EXPECT_EQ(manager->GetPossibleContent(place->guid()).size(), 1u) << "once, and only what has a place";
  // The content is known to the manager but not shown, as the condition does not hold yet.
  EXPECT_FALSE(shown());
  EXPECT_TRUE(sign());

  LanternsAreLit::holds = true;
  // A plain flag tells nobody that it has changed, so the manager is asked to evaluate again.
  manager->EvaluateConditions();
  ASSERT_TRUE(shown());
  EXPECT_EQ(shown()->owner, event.get());
  EXPECT_FALSE(sign());

  // The condition still holds here; taking the mapping away is enough to clear a place that is
  // already open.
  manager->RemoveMapping({lanterns});
  EXPECT_FALSE(shown());
  EXPECT_TRUE(manager->GetPossibleContent(place->guid()).empty());
  // A screen that opens meanwhile finds what is there.
  manager->AddMapping({lanterns}, *event);
  // This container is built after AddMapping(), so it cannot rely on being told of a change and
  // has to ask for what is there.
  SceneObject& second = openShop();
  frames(5);
  EXPECT_TRUE(second.findBelow<LanternScore>());
  EXPECT_FALSE(second.child("sign")->activeSelf());
}

TEST_F(InterfaceInjectionTest, WhoAsksEarlyLearnsWhatAPlaceShows) {
  auto& context = build<InterfaceInjectionContext>(
      R"({ "SceneObjectInstancePlaceholder": {}, "InterfaceInjectionContext": {} })");
  int told = 0;
  // The callback waits until an item is set, or runs at once if there is one already.
  const auto ask = [&] { context.onContentItemSet(*event, [&](InterfaceInjectionContext&) { ++told; }); };
  const auto item = make<UIIdentifiedContentItem>(score(nullptr), *event);
  ask();
  EXPECT_EQ(told, 0);
  context.SetContentItem(item.get());
  // Setting the same item again must not tell the listeners twice.
  context.SetContentItem(item.get());
  EXPECT_EQ(told, 1);
  ask();
  EXPECT_EQ(told, 2);
  // The next one who uses the place has something else to show.
  context.object().find<AbstractInstancePlaceholder>()->ReturnToPool();
  EXPECT_FALSE(context.contentItem());
}

}  // namespace
}  // namespace mirrowen
