#pragma once
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/Ref.h"
#include "framework/core/Singleton.h"

class Product;

// What each actor has left in the world, so that it can go with the actor or with the room.
class ProductSystem : public Singleton<ProductSystem> {
 public:
  // Once for each actor, and again after a sweep.
  void InitAIProduct(int AIid);
  void InitPlayerProduct(int insId);

  // Also makes it a Normal product of that actor, and of no other: a pooled one leaves its last user's list.
  void AddActorProduct(int insId, engine::Ref<Product> product);
  void AddActorProducts(int insId, const std::vector<engine::Ref<Product>>& products);
  // Only takes it off its monster's list.
  void RemoveAIProduct(engine::Ref<Product> product);
  // Removes a monster's products; its Deathrattles only when it was the last monster.
  void RemoveAIProducts(int AIid);

  // Both sweeps remove all that is listed and forget the actors. Of what is not listed, the second takes only bullets.
  void RemoveAllProducts();
  void RemoveAllBullets();

  // What is listed for that actor, the oldest first.
  std::vector<engine::Ref<Product>> ProductsOf(int insId) const;

 private:
  // Each with the number of its adding.
  using Products = engine::Dictionary<engine::Ref<Product>, uint64_t>;

  void Sweep(bool onlyUnlistedBullets);

  engine::Dictionary<int, Products> ofMonsters_, ofPlayers_;
  uint64_t added_ = 0;

  DESCRIBED(ProductSystem)
};
