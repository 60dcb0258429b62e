#pragma once
#include <map>

#include "engine/animation/Animated.h"
#include "engine/animation/animator/AnimatorGraph.h"
#include "engine/animation/clips/ClipMixer.h"

namespace engine {

// Plays the clips that its graph picks by parameters, with at most one transition a frame. Disabling it puts the state
// and the parameters back. A parameter that the graph does not have, in that kind, is an error; without a graph the
// animator ignores everything.
class Animator : public Animated {
 public:
  float Speed = 1;

  Ref<AnimatorGraph> Graph() const { return graph_; }
  void SetGraph(Ref<AnimatorGraph> graph);

  void SetFloat(std::string_view name, float value) { Set(name, Kind::Float, value); }
  void SetInteger(std::string_view name, int value) { Set(name, Kind::Int, static_cast<float>(value)); }
  void SetBool(std::string_view name, bool value) { Set(name, Kind::Bool, value); }
  void SetTrigger(std::string_view name) { Set(name, Kind::Trigger, 1); }
  void ResetTrigger(std::string_view name) { Set(name, Kind::Trigger, 0); }
  float GetFloat(std::string_view name) const { return Has(name, Kind::Float) ? ValueOf(name) : 0; }
  int GetInteger(std::string_view name) const { return Has(name, Kind::Int) ? Truncate(ValueOf(name)) : 0; }
  bool GetBool(std::string_view name) const { return Has(name, Kind::Bool) && ValueOf(name) != 0; }

  // Enters a state, whatever the transitions say.
  void Play(std::string_view state, float fade = 0);
  std::string StateName() const;
  // Lengths of the state's clip that have been played; 1 for a state without one.
  float NormalizedTime() const;

 protected:
  void Advance(float seconds) override;
  void OnDisable() override;

 private:
  using Kind = AnimatorParameterKind;

  void Reset();
  bool Has(std::string_view name, Kind kind) const;
  void Set(std::string_view name, Kind kind, float value);
  float ValueOf(std::string_view name) const;
  bool IsOpen(const AnimatorTransition& transition) const;
  void Take(const AnimatorTransition& transition);

  Ref<AnimatorGraph> graph_;
  std::map<std::string, float, std::less<>> values_;  // those that were set
  std::optional<std::string> state_;                  // none before the first frame
  Shared<ClipState> clip_;
  detail::ClipMixer mixer_;

  DESCRIBED(Animator)
};

}  // namespace engine
