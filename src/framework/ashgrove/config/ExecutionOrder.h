#pragma once

// When the framework's components get their hooks: lower is earlier, and ordinary components stand at 0.
namespace Ashgrove::Config::ExecutionOrder {

inline constexpr int PREFAB_BINDER = -10000;
inline constexpr int DCL_SINGLETON = -6000;
inline constexpr int NON_LOCK_SINGLETON = -5990;
inline constexpr int COMPONENT_SINGLETON = -5900;
inline constexpr int MESSENGER_SINGLETON = -4800;
inline constexpr int MESSENGER_OBJECT = -4700;
inline constexpr int EVENT_MANAGER = -4500;
inline constexpr int PREFAB_POOL = -3000;
inline constexpr int NAVMESH_BUILDER = -500;

}  // namespace Ashgrove::Config::ExecutionOrder
