#pragma once
#include "engine/base/Callback.h"

class Product;

// What the shared helpers ask of the battle, which fills these in at start-up. They last until the application shuts
// down. Without a battle there are no product lists.
struct BattleHooks {
  // Takes the product off its creator's list.
  engine::Callback<engine::Ref<Product>> RemoveAIProduct;

  static BattleHooks& Get();
};
