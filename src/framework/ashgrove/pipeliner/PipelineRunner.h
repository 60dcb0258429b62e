#pragma once
#include "framework/ashgrove/pipeliner/UnitCollection.h"

namespace Ashgrove::Pipeliner {

// Runs a request through its processors and then its effectors. Each stage is ordered anew for every request.
class PipelineRunner {
 public:
  using Unit = engine::Shared<PipelineUnit>;
  using Sequencer = engine::Shared<IPipelineSequencer>;

  std::string Name;

  explicit PipelineRunner(std::string name) : Name(std::move(name)) {}
  void SetName(std::string name) { Name = std::move(name); }

  // A unit stands in a stage once.
  PipelineRunner& WithProcessor(const Unit& unit);
  PipelineRunner& WithEffector(const Unit& unit);
  PipelineRunner& RemoveProcessor(const Unit& unit);
  PipelineRunner& RemoveEffector(const Unit& unit);
  PipelineRunner& WithProcessorSequencer(Sequencer sequencer);
  PipelineRunner& WithEffectorSequencer(Sequencer sequencer);

  UnitCollection Processors() const { return processors_.Units; }
  UnitCollection Effectors() const { return effectors_.Units; }
  Sequencer ProcessorsSequencer() const { return processors_.Order; }
  Sequencer EffectorsSequencer() const { return effectors_.Order; }

  // A unit's exception ends it.
  void Handle(IPipelineRequest& request);
  void Dispose() { processors_ = effectors_ = {}; }

 private:
  struct Stage {
    UnitCollection Units;
    Sequencer Order;

    void AddOnce(const Unit& unit);
  };

  Stage processors_, effectors_;

  DESCRIBED(PipelineRunner)
};

namespace PipelineManager {

// A runner is registered once; several may share a name.
void RegisterPipeline(const engine::Shared<PipelineRunner>& runner);
void RemovePipeline(const engine::Shared<PipelineRunner>& runner);
// The first of that name, or none.
engine::Shared<PipelineRunner> FindByName(const std::string& name);
std::vector<engine::Shared<PipelineRunner>> GetAllPipelines();

}  // namespace PipelineManager
}  // namespace Ashgrove::Pipeliner
