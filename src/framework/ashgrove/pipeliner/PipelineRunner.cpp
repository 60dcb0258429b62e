/*
 * Keeps two stages of units for each runner, passes requests through them, and holds the list of
 * registered runners. The With and Remove calls change only the stored stages; Handle builds a
 * fresh queue from each stage and runs it. The PipelineManager functions work on one shared list,
 * which co-owns its runners until they are removed or the shutdown stage clears it.
 */
#include "framework/ashgrove/pipeliner/PipelineRunner.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Ashgrove::Pipeliner {

void PipelineRunner::Stage::AddOnce(const Unit& unit) {
  // Units compare by pointer, so two units of one class can both stand here.
  if (std::count(Units.begin(), Units.end(), unit) == 0) Units.Add(unit);
}

PipelineRunner& PipelineRunner::WithProcessor(const Unit& unit) {
  processors_.AddOnce(unit);
  return *this;
}

PipelineRunner& PipelineRunner::WithEffector(const Unit& unit) {
  effectors_.AddOnce(unit);
  return *this;
}

PipelineRunner& PipelineRunner::RemoveProcessor(const Unit& unit) {
  processors_.Units.Remove(unit);
  return *this;
}

PipelineRunner& PipelineRunner::RemoveEffector(const Unit& unit) {
  effectors_.Units.Remove(unit);
  return *this;
}

PipelineRunner& PipelineRunner::WithProcessorSequencer(Sequencer sequencer) {
  processors_.Order = std::move(sequencer);
  return *this;
}

PipelineRunner& PipelineRunner::WithEffectorSequencer(Sequencer sequencer) {
  effectors_.Order = std::move(sequencer);
  return *this;
}

void PipelineRunner::Handle(IPipelineRequest& request) {
  // The effectors are queued after the processors have run, so an effector added by a processor
  // still serves this request, while an added processor waits for the next.
  for (const Stage* stage : {&processors_, &effectors_})
    PipelineSequencer::BuildQueue(stage->Units, stage->Order).Execute(request);
}

namespace PipelineManager {
namespace {
std::vector<Shared<PipelineRunner>> runners;
}

AT_STAGE(ForgetPipelines, Stage::Shutdown) { runners.clear(); }

void RegisterPipeline(const Shared<PipelineRunner>& runner) {
  // Null is turned away here because FindByName dereferences the entries it searches.
  if (runner && std::count(runners.begin(), runners.end(), runner) == 0) runners.push_back(runner);
}

void RemovePipeline(const Shared<PipelineRunner>& runner) { std::erase(runners, runner); }

Shared<PipelineRunner> FindByName(const std::string& name) {
  const auto found = std::ranges::find_if(runners, [&](const auto& runner) { return runner->Name == name; });
  return found == runners.end() ? nullptr : *found;
}

std::vector<Shared<PipelineRunner>> GetAllPipelines() { return runners; }

DESCRIBE_NAMESPACE(Ashgrove::Pipeliner::PipelineManager) {
  type.Methods<&RegisterPipeline, &RemovePipeline, &FindByName, &GetAllPipelines>();
}

}  // namespace PipelineManager

DESCRIBE(PipelineRunner) {
  using Self = PipelineRunner;
  type.Constructor<std::string>()
      .State<&Self::Name>()
      .Properties<&Self::Processors, &Self::Effectors, &Self::ProcessorsSequencer, &Self::EffectorsSequencer>()
      .Methods<&Self::SetName, &Self::WithProcessor, &Self::WithEffector, &Self::RemoveProcessor, &Self::RemoveEffector,
               &Self::WithProcessorSequencer, &Self::WithEffectorSequencer, &Self::Handle, &Self::Dispose>();
}

}  // namespace Ashgrove::Pipeliner
