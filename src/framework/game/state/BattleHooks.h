#pragma once
#include "engine/base/Callback.h"

class Product;

// What the shared helpers ask of the battle, which fills these in at start-up. They last until the application shuts
// down. Without a battle nobody is a boss, no point is on the map, and there are no product lists.
struct BattleHooks {
  engine::Function<bool(int actorId)> IsBoss;
  // Whether the current room has space for a circle there.
  engine::Function<bool(float x, float z, float radius)> CheckPointIsOnMap;
  // Takes the product off its creator's list.
  engine::Callback<engine::Ref<Product>> RemoveAIProduct;

  static BattleHooks& Get();
};
