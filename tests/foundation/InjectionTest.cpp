/*
 * Checks a registry that keeps one instance per type in each of several numbered contexts. The
 * calls are static, so mappings would survive from test to test if the fixture did not destroy the
 * provider of its context. Misuse is not thrown but reported on the console, and the tests compare
 * those messages word for word.
 */
#include <gtest/gtest.h>

#include "foundation/Injection.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {

struct ITide {
  virtual ~ITide() = default;
  virtual int height() const = 0;
};

// The interface is not the first base, so its pointer differs from the object's.
struct Ocean : Object, ITide {
  explicit Ocean(int height) : m_height(height) {}
  int height() const override { return m_height; }
  int m_height;
};

namespace {

class InjectionTests : public testing::Test {
 protected:
  ~InjectionTests() override { Injection::DestroyProvider(context); }

  // The number appears in an expected message below, so the two must change together.
  static constexpr InjectionContext context = InjectionContext(5);
  engine::ConsoleRecorder console;
};

TEST_F(InjectionTests, FindsAnInstanceOnlyUnderTheTypeItWasMappedTo) {
  Injection::Map<ITide>(context, make<Ocean>(7));
  // The key is the type named in Map, not the class of the object. A Get that finds nothing
  // returns null without an error, as the empty console at the end shows.
  EXPECT_EQ(Injection::Get<Ocean>(context), nullptr);
  Weak<ITide> tide;
  Injection::Inject(context, tide);
  ASSERT_TRUE(tide);
  // Reads through the interface, so a pointer that was not adjusted from the object to its ITide
  // part would show here.
  EXPECT_EQ(tide->height(), 7);

  Injection::Map<Ocean>(context, make<Ocean>(8));
  EXPECT_EQ(Injection::Get<Ocean>(context)->height(), 8);
  EXPECT_TRUE(console.errors.empty());
}

TEST_F(InjectionTests, KeepsTheFirstInstanceOfAType) {
  Injection::Map<Ocean>(context, make<Ocean>(1));
  Injection::Map<Ocean>(context, make<Ocean>(2));
  // A null instance is refused as well and leaves its type unmapped.
  Injection::Map<ITide>(context, Ref<Ocean>());
  EXPECT_EQ(Injection::Get<Ocean>(context)->height(), 1);
  EXPECT_EQ(console.errors,
            (std::vector<std::string>{"Type mirrowen::Ocean already has an instance mapped.",
                                      "Tried to map a null instance to type mirrowen::ITide"}));
}

TEST_F(InjectionTests, ReportsWhatIsMissingAndLeavesTheFieldAlone) {
  // Keeps the object alive, as the weak field does not own it.
  const Ref<Ocean> own = make<Ocean>(3);
  Weak<Ocean> field = own;
  // Unlike Get, this reports a type that is not mapped. The field keeps its old value instead of
  // becoming null.
  Injection::Inject(context, field);
  EXPECT_EQ(field, own.get());
  // Contexts run from 0 to 7. An index outside them is reported even by Get.
  EXPECT_EQ(Injection::Get<Ocean>(InjectionContext(8)), nullptr);
  EXPECT_EQ(console.errors,
            (std::vector<std::string>{
                "[InjectProvider:5] does not have a mapped instance for type mirrowen::Ocean",
                "The maximum number of contexts is 8. You are trying access a context with index 8."}));
}

TEST_F(InjectionTests, EndsTheLastMappedFirstAndForgetsAll) {
  // Static because the member functions of a local class cannot use the ordinary local variables
  // around it.
  static std::string ended;
  struct First : Object {
    ~First() override { ended += "first "; }
  };
  struct Second : Object {
    explicit Second(First* first) : m_first(first) {}
    // The weak pointer tells whether First is still there. It must be, so that an instance can use
    // in its destructor what was mapped before it.
    ~Second() override { ended += m_first ? "second, with first; " : "second, alone; "; }
    Weak<First> m_first;
  };
  Injection::Map<First>(context, make<First>());
  Injection::Map<Second>(context, make<Second>(Injection::Get<First>(context)));
  const Weak<First> observer = Injection::Get<First>(context);
  Injection::DestroyProvider(context);
  EXPECT_EQ(ended, "second, with first; first ");
  // The provider held the last reference, so the instance has ended and is not merely forgotten.
  EXPECT_FALSE(observer);
  EXPECT_EQ(Injection::Get<First>(context), nullptr);
}

TEST_F(InjectionTests, LetsGoOfAnInstanceUnderOneTypeOnly) {
  const Weak<Ocean> ocean = Injection::Map<Ocean>(context, make<Ocean>(1));
  // The same object now stands under two types, each with its own hold on it.
  Injection::Map<ITide>(context, Ref(ocean.get()));
  Injection::Unmap<Ocean>(context);
  EXPECT_EQ(Injection::Get<Ocean>(context), nullptr);
  EXPECT_EQ(Injection::Get<ITide>(context)->height(), 1);
  // Accepted without an error, since Unmap has freed the type.
  Injection::Map<Ocean>(context, make<Ocean>(2));
  EXPECT_EQ(Injection::Get<Ocean>(context)->height(), 2);
  Injection::Unmap<ITide>(context);
  // The second type was the last to hold the object, so it ends only now.
  EXPECT_FALSE(ocean);
  EXPECT_TRUE(console.errors.empty());
  Injection::Unmap<ITide>(context);
  EXPECT_EQ(console.errors, std::vector<std::string>{"Type mirrowen::ITide doesn't have a mapped instance"});
}

}  // namespace
}  // namespace mirrowen
