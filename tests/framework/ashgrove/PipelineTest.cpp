/*
 * Runs requests through pipelines whose units append a stamp to the request, so that one string
 * shows which units ran and in what order. A runner passes a request to its processors first and
 * then to its effectors, and a sequencer sorts only the stage it was given to. Other tests match a
 * unit against requests without a runner, and register runners with the static PipelineManager
 * from C++ and from Lua.
 */
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "framework/ashgrove/pipeliner/PipelineRunner.h"
#include "support/EngineTest.h"

namespace PipelineTests {

using namespace engine;
using namespace Ashgrove::Pipeliner;

struct Parcel : IPipelineRequest {
  std::string Stamps;
  DESCRIBED(Parcel)
};
DESCRIBE(Parcel) { type.Inherits<IPipelineRequest>(); }

struct HeavyParcel : Parcel {
  DESCRIBED(HeavyParcel)
};
DESCRIBE(HeavyParcel) { type.Inherits<Parcel>(); }

struct Stamper : PipelineUnit {
  explicit Stamper(std::string stamp) : Stamp(std::move(stamp)) {}
  UnitExecuteStatus Execute(IPipelineRequest& request) override {
    static_cast<Parcel&>(request).Stamps += Stamp;
    return UnitExecuteStatus::Passed;
  }
  std::string Stamp;
};

struct PickyStamper : Stamper {
  using Stamper::Stamper;
  DESCRIBED(PickyStamper)
};
// Matching goes by the exact class: a Parcel is rejected, while a HeavyParcel, which derives from
// it, passes.
DESCRIBE(PickyStamper) { type.Inherits<PipelineUnit>().Attribute(RequireRequestAttribute::Of<Parcel>()); }

struct ByFirstLetter : IPipelineSequencer {
  // Higher puts a behind b. Only the first letter counts, so b1 and b2 are equal and keep the
  // order they were added in.
  UnitPriority Sort(const PipelineUnit& a, const PipelineUnit& b) override {
    const bool isLater = static_cast<const Stamper&>(a).Stamp[0] > static_cast<const Stamper&>(b).Stamp[0];
    return isLater ? UnitPriority::Higher : UnitPriority::EqualOrLower;
  }
};

using PipelineTest = EngineTest;

TEST_F(PipelineTest, OrdersEachStageByItsOwnSequencer) {
  const auto b1 = Share(Stamper("b1")), a = Share(Stamper("a")), b2 = Share(Stamper("b2")), c = Share(Stamper("c"));
  PipelineRunner runner("Post");
  runner.WithProcessor(c).WithProcessor(b1).WithProcessor(b2).WithProcessor(a).WithProcessor(b1);
  runner.WithProcessorSequencer(Share(ByFirstLetter())).WithEffector(c).WithEffector(b1).WithEffector(a);
  Parcel parcel;
  runner.RemoveEffector(b1).RemoveEffector(b2).Handle(parcel);
  runner.Dispose();
  runner.Handle(parcel);
  // The sorted processors give a, b1, b2, c, with b1 running once though added twice. The
  // effectors have no sequencer and give c, a as added. The Handle after Dispose adds nothing.
  EXPECT_EQ(parcel.Stamps, "ab1b2cca");
}

TEST_F(PipelineTest, AUnitRejectsExactlyTheListedClasses) {
  PickyStamper unit("x");
  Parcel parcel;
  unit.TryMatch(parcel);
  EXPECT_EQ(unit.LastExecuteStatus, UnitExecuteStatus::Rejected);
  EXPECT_EQ(parcel.Stamps, "");
  HeavyParcel heavy;
  unit.TryMatch(heavy);
  EXPECT_EQ(unit.LastExecuteStatus, UnitExecuteStatus::Passed);
}

TEST_F(PipelineTest, TheRegistryFindsTheFirstOfAName) {
  const auto first = Share(PipelineRunner("Post")), second = Share(PipelineRunner("Post"));
  for (const auto& runner : {first, second, first}) PipelineManager::RegisterPipeline(runner);
  EXPECT_EQ(PipelineManager::FindByName("Post"), first);
  EXPECT_FALSE(PipelineManager::FindByName("post"));
  // One removal is enough for a runner that was registered twice.
  PipelineManager::RemovePipeline(first);
  EXPECT_THAT(PipelineManager::GetAllPipelines(), testing::ElementsAre(second));
}

TEST_F(PipelineTest, AScriptRegistersTheEndOfAChain) {
  // The With call has to return the runner to the script as well, and a nil sequencer is accepted.
  Lua::Run("Types.PipelineManager.RegisterPipeline(Types.PipelineRunner('Post'):WithEffectorSequencer(nil))", "test");
  EXPECT_TRUE(PipelineManager::FindByName("Post"));
}

}  // namespace PipelineTests
