#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "framework/core/Singleton.h"

class Product;

// What each actor has left in the world, so that it can go with the actor or with the room.
class ProductSystem : public Singleton<ProductSystem> {
 public:
  // Once for each actor, and again after a sweep.
  void InitAIProduct(int AIid);
  void InitPlayerProduct(int insId);

  // Also makes it a Normal product of that actor.
  void AddActorProduct(int insId, engine::Ref<Product> product);
  // Only takes it off its monster's list.
  void RemoveAIProduct(engine::Ref<Product> product);
  // Removes a monster's products; its Deathrattles only when it was the last monster.
  void RemoveAIProducts(int AIid);

  // Both sweeps remove all that is listed and forget the actors. Of what is not listed, the second takes only bullets.
  void RemoveAllProducts();
  void RemoveAllBullets();

  DESCRIBED(ProductSystem)
};
