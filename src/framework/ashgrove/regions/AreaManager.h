#pragma once
#include "framework/ashgrove/common/SingletonBases.h"
#include "framework/ashgrove/regions/AreaListener.h"

namespace Ashgrove::Common {
inline namespace Controller {

// The enabled areas and area listeners, which register themselves.
class AreaManager : public Singleton::DCLSingletonBase<AreaManager> {
 public:
  using Areas = std::vector<engine::Ref<Area>>;

  void RegistArea(engine::Ref<Area> area);
  bool RemoveArea(engine::Ref<Area> area) { return std::erase(activeAreas_, area) > 0; }
  // By the name of their objects, not by their own. Gives their number.
  int RemoveAreaAt(std::string_view areaName);
  Areas GetActiveAreas() const;

  void RegistListener(engine::Ref<AreaListener> listener);
  bool RemoveListener(engine::Ref<AreaListener> listener) { return std::erase(checkers_, listener) > 0; }
  // Those that are known to be inside.
  std::vector<engine::Ref<AreaListener>> In(engine::Ref<Area> area) const;

  // Whether the target is inside, as it and the areas are at the call; a worker works it out. Without areas, all
  // active ones.
  engine::Task<InsideStates<Area>> Check(engine::Ref<engine::Transform> target);
  engine::Task<InsideStates<Area>> Check(engine::Ref<engine::Transform> target, Areas areas);
  engine::Task<bool> Check(engine::Ref<engine::Transform> target, engine::Ref<Area> area);

 private:
  Areas activeAreas_;
  std::vector<engine::Ref<AreaListener>> checkers_;

  DESCRIBED(AreaManager)
};

}  // namespace Controller
}  // namespace Ashgrove::Common
