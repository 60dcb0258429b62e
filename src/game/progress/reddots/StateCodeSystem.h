#pragma once
#include "engine/base/types/Value.h"
#include "framework/core/Singleton.h"
#include "framework/core/StateCode.h"

struct StateCodeLua;

// One flag for each state code, the scripts' own included. Every update queues a UIStateCodeUpdateEvent, also one that
// changes nothing. The flags are never cleared.
class StateCodeSystem : public Singleton<StateCodeSystem> {
 public:
  using Flags = std::vector<bool>;

  // A negative index throws.
  void UpdateStateByStateCode(::StateCode code, bool state, engine::Args parameters = {});
  void UpdateStateByIndex(int index, bool state, engine::Args parameters = {});
  void UpdateStateByStateCodeLua(const StateCodeLua& code, bool state, engine::Args parameters = {});
  // On, with the list as the one parameter, unless it is empty.
  template <class T>
  void UpdateStateByList(::StateCode code, std::vector<T> list) {
    const bool any = !list.empty();
    UpdateStateByStateCode(code, any, any ? engine::Args{engine::Value(std::move(list))} : engine::Args{});
  }

  // By the codes' numbers; it grows with the highest that was updated.
  const Flags& StateCodeArray() const { return flags_; }
  // A copy of the flags, and the copy before it.
  const Flags& BitArray();
  void SetBitArray(Flags bits);
  const Flags& BufferBitArray();
  void SetBufferBitArray(Flags bits) { formerBits_ = std::move(bits); }
  // For scripts: writing it replaces BitArray by the eight bits of its lowest byte.
  int64_t StateCode() const { return packedCode_; }
  void SetStateCode(int64_t code);
  std::vector<uint8_t> StatecodeBytes() const { return {static_cast<uint8_t>(packedCode_)}; }

  static void DebugBitArray(const Flags& bits);

 private:
  void Store(int index, bool state);
  void DectectBitArrayUpdate(int index, engine::Args parameters);
  void DectectBitArrayUpdate(const StateCodeLua& code, engine::Args parameters);

  Flags flags_ = Flags(32);
  std::optional<Flags> bits_, formerBits_;
  int64_t packedCode_ = 0;

  DESCRIBED(StateCodeSystem)
};
