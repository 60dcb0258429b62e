/*
 * Builds a walkable surface, at once or in the background, and puts it in place of the former one.
 * Begin checks the values and notes them in wanted_, and Adopt stores the surface along with the
 * values it came from. The first tells whether a finished build still counts, the second whether a
 * new one is needed.
 */
#include "engine/navigation/NavMeshData.h"

#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/surface/Builder.h"
#include "engine/navigation/surface/Surface.h"

namespace engine {
namespace {

// A function of its own, because a coroutine must not hold a lambda among its temporaries.
Task<std::unique_ptr<navigation::Surface>> StartBuild(std::shared_ptr<const navigation::BuildInput> input) {
  // The copied pointer keeps the values alive for the background thread, even if the mesh is
  // destroyed meanwhile.
  return InBackground([input] { return navigation::BuildSurface(*input); });
}

}  // namespace

NavMeshData::NavMeshData() = default;
// Defined here because deleting the surface needs its full type, which the header only declares.
NavMeshData::~NavMeshData() = default;

void NavMeshData::Build(std::vector<NavSource> sources, Bounds box, NavSettings settings) {
  const Input input = Begin({std::move(sources), box, std::move(settings)});
  // If the build throws, Adopt is not reached and the former surface stays.
  if (input) Guard([&] { Adopt(input, navigation::BuildSurface(*input)); });
}

Task<> NavMeshData::BuildInBackground(std::vector<NavSource> sources, Bounds box, NavSettings settings) {
  navigation::BuildInput values{std::move(sources), box, std::move(settings)};
  const Input input = Begin(std::move(values));
  if (!input) co_return;
  const Task<std::unique_ptr<navigation::Surface>> building = StartBuild(input);
  try {
    std::unique_ptr<navigation::Surface> surface = co_await building;
    // Compares pointers, not values: when B was begun after A, wanted_ holds B and the result of A
    // is dropped.
    if (wanted_ == input) Adopt(input, std::move(surface));
  } catch (...) {
    Log::Exception(std::current_exception());
  }
}

void NavMeshData::OnDestroy() {
  // A build still under way then no longer matches, and cannot bring a surface back.
  wanted_ = nullptr;
  Adopt(nullptr, nullptr);
}

NavMeshData::Input NavMeshData::Begin(navigation::BuildInput input) {
  if (const char* fault = input.Fault()) {
    Log::Error("A navigation mesh cannot be built: {0}", fault);
    return nullptr;
  }
  const bool isBuilt = builtFrom_ && *builtFrom_ == input;
  // Asking again for what is already built also calls off a running build: with A in place and B
  // under way, a request for A clears wanted_, and B is dropped.
  return wanted_ = isBuilt ? nullptr : std::make_shared<navigation::BuildInput>(std::move(input));
}

void NavMeshData::Adopt(Input input, std::unique_ptr<navigation::Surface> surface) {
  builtFrom_ = std::move(input);
  surface_ = std::move(surface);
  detail::NoteNavMeshChange();
}

DESCRIBE(NavMeshData) {
  type.Inherits<Asset>()
      .Methods<&NavMeshData::Build>()
      .Defaults({NavSettings{}})
      .Methods<&NavMeshData::BuildInBackground>()
      .Defaults({NavSettings{}});
}

}  // namespace engine
