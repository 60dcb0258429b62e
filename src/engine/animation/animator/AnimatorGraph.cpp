/*
 * Looks up the graph's parts by name, tests conditions and cleans the transitions on loading.
 * OnLoaded removes those that name an unknown state or parameter, so an Animator that follows the
 * rest finds its targets. Animator passes each condition the current value of its parameter, and
 * Holds compares that with the condition's own.
 */
#include "engine/animation/animator/AnimatorGraph.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

// Gives the first of several items with the same name, or null. The pointer goes into the vector
// and is valid only until that changes.
template <class T>
const T* FindNamed(const std::vector<T>& items, std::string_view name) {
  const auto found = std::ranges::find(items, name, &T::Name);
  return found == items.end() ? nullptr : &*found;
}

}  // namespace

// On and Off ignore Value. With Less and a Value of 1, a parameter of 0 holds and one of 1 does
// not.
bool AnimatorCondition::Holds(float parameter) const {
  switch (Test) {
    case AnimatorTest::On:
      return parameter != 0;
    case AnimatorTest::Off:
      return parameter == 0;
    case AnimatorTest::Greater:
      return parameter > Value;
    case AnimatorTest::Less:
      return parameter < Value;
    case AnimatorTest::Equals:
      // An exact comparison. It suits integers, which a float holds exactly up to 16777216, but a
      // computed fraction may miss by a rounding error.
      return parameter == Value;
    case AnimatorTest::NotEqual:
      return parameter != Value;
  }
  return false;
}

const AnimatorParameter* AnimatorGraph::FindParameter(std::string_view name) const {
  return FindNamed(Parameters, name);
}

const AnimatorState* AnimatorGraph::FindState(std::string_view name) const { return FindNamed(States, name); }

void AnimatorGraph::OnLoaded() {
  // Takes an untyped pointer so that it serves states and parameters alike.
  const auto lacks = [&](const void* found, const char* what, const std::string& name) {
    if (!found) Log::Error("The animator graph \"{0}\" has no {1} \"{2}\"", Name, what, name);
    return !found;
  };
  // The tests stop at the first name that is missing, so each removed transition logs one error.
  // An empty From is no error, as it stands for any state.
  std::erase_if(Transitions, [&](const AnimatorTransition& transition) {
    return (!transition.From.empty() && lacks(FindState(transition.From), "state", transition.From)) ||
           lacks(FindState(transition.To), "state", transition.To) ||
           std::ranges::any_of(transition.When, [&](const AnimatorCondition& condition) {
             return lacks(FindParameter(condition.Parameter), "parameter", condition.Parameter);
           });
  });
}

DESCRIBE(AnimatorParameter) {
  // The header's example writes a parameter as [Hp, Float, 100], in the order of these fields.
  type.Fields<&AnimatorParameter::Name, &AnimatorParameter::Kind, &AnimatorParameter::Default>();
}

DESCRIBE(AnimatorState) { type.Fields<&AnimatorState::Name, &AnimatorState::Clip, &AnimatorState::Speed>(); }

DESCRIBE(AnimatorCondition) {
  type.Fields<&AnimatorCondition::Parameter, &AnimatorCondition::Test, &AnimatorCondition::Value>();
}

DESCRIBE(AnimatorTransition) {
  using T = AnimatorTransition;
  type.Fields<&T::From, &T::To, &T::When, &T::ExitTime, &T::Fade>();
}

DESCRIBE(AnimatorGraph) {
  type.Inherits<Asset>().Fields<&AnimatorGraph::Parameters, &AnimatorGraph::States, &AnimatorGraph::Transitions>();
}

}  // namespace engine
