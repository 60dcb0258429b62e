#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/async/Task.h"
#include "engine/base/math/Shapes.h"
#include "engine/navigation/NavSettings.h"
#include "engine/navigation/NavSource.h"

namespace engine {

namespace navigation {
class Surface;
struct BuildInput;
}  // namespace navigation

// One walkable surface, empty until it is built. Its maker destroys it.
//
//   mesh_ = New<NavMeshData>();
//   NavMesh::Add(mesh_);
//   mesh_->Build(NavSourceMarker::Collect(), room);
class NavMeshData : public Asset {
 public:
  NavMeshData();
  ~NavMeshData() override;

  // From what the sources have inside the box, whose sides count as edges. The mesh lies within 0.05 of the floors.
  // A build from the same values as the one before costs nothing. Unsound ones are an error, and the mesh stays.
  void Build(std::vector<NavSource> sources, Bounds box, NavSettings settings = {});
  // The former mesh serves until the task is done. Of builds that overlap, the one that was begun last counts.
  Task<> BuildInBackground(std::vector<NavSource> sources, Bounds box, NavSettings settings = {});

  // None while nothing is walkable.
  navigation::Surface* Surface() const { return surface_.get(); }

 private:
  using Input = std::shared_ptr<const navigation::BuildInput>;

  void OnDestroy() override;
  // None when there is nothing to do.
  Input Begin(navigation::BuildInput input);
  void Adopt(Input input, std::unique_ptr<navigation::Surface> surface);

  std::unique_ptr<navigation::Surface> surface_;
  Input builtFrom_;
  Input wanted_;

  DESCRIBED(NavMeshData)
};

}  // namespace engine
