#include "game/progress/reddots/StateCodeSystem.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ConnectionEvents.h"
#include "game/progress/reddots/RedDotNotification.h"

using namespace engine;

namespace {

void Announce(RedDotNotification notification) {
  EventManager::QueueEvent(UIStateCodeUpdateEvent(Share(std::move(notification))));
}

}  // namespace

void StateCodeSystem::UpdateStateByStateCode(::StateCode code, bool state, Args parameters) {
  UpdateStateByIndex(static_cast<int>(code), state, std::move(parameters));
}

void StateCodeSystem::UpdateStateByIndex(int index, bool state, Args parameters) {
  Store(index, state);
  DectectBitArrayUpdate(index, std::move(parameters));
}

void StateCodeSystem::UpdateStateByStateCodeLua(const StateCodeLua& code, bool state, Args parameters) {
  Store(code.Index, state);
  DectectBitArrayUpdate(code, std::move(parameters));
}

void StateCodeSystem::Store(int index, bool state) {
  if (index < 0) throw std::out_of_range(Format("{0} is no state code", index));
  if (index >= std::ssize(flags_)) flags_.resize(index + size_t{2});
  flags_[index] = state;
  SetBitArray(flags_);
}

void StateCodeSystem::DectectBitArrayUpdate(int index, Args parameters) {
  Announce(RedDotNotification(static_cast<::StateCode>(index), BitArray()[index], std::move(parameters)));
}

void StateCodeSystem::DectectBitArrayUpdate(const StateCodeLua& code, Args parameters) {
  Announce(RedDotNotification(code, BitArray()[code.Index], std::move(parameters)));
}

const StateCodeSystem::Flags& StateCodeSystem::BitArray() { return bits_ ? *bits_ : bits_.emplace(flags_); }

void StateCodeSystem::SetBitArray(Flags bits) { formerBits_ = std::exchange(bits_, std::move(bits)); }

const StateCodeSystem::Flags& StateCodeSystem::BufferBitArray() {
  return formerBits_ ? *formerBits_ : formerBits_.emplace(flags_.size());
}

void StateCodeSystem::SetStateCode(int64_t code) {
  packedCode_ = code;
  Flags& bits = bits_.emplace(8);
  for (size_t bit = 0; bit < bits.size(); ++bit) bits[bit] = code >> bit & 1;
}

void StateCodeSystem::DebugBitArray(const Flags& bits) {
  Log::Info("【位打印】:  ==================================");
  for (size_t index = 0; index < bits.size(); ++index)
    Log::Info("【位打印】:  index{0}    value  {1}", index, bits[index]);
}

DESCRIBE(StateCodeSystem) {
  using T = StateCodeSystem;
  type.Methods<&T::UpdateStateByStateCode>()
      .Defaults({Args()})
      .Methods<&T::UpdateStateByIndex>()
      .Defaults({Args()})
      .Methods<&T::UpdateStateByStateCodeLua>()
      .Defaults({Args()})
      .Properties<&T::StateCodeArray, &T::StatecodeBytes>()
      .Property<&T::BitArray, &T::SetBitArray>()
      .Property<&T::BufferBitArray, &T::SetBufferBitArray>()
      .Property<&T::StateCode, &T::SetStateCode>();
}
