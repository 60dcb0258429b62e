#include "framework/game/effects/ProductSystem.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "framework/game/effects/Product.h"

using namespace engine;

namespace {

// A copy, since a product that is removed may take others off the list.
std::vector<Ref<Product>> InOrder(const Dictionary<Ref<Product>, uint64_t>& products) {
  std::vector<Ref<Product>> ordered = products.Keys();
  std::ranges::sort(ordered, {}, [&](const Ref<Product>& product) { return products.At(product); });
  return ordered;
}

void Remove(Ref<Product> product) {
  if (product) Guard([&] { product->OnRemove(); });
}

}  // namespace

void ProductSystem::InitAIProduct(int AIid) { ofMonsters_.Add(AIid, {}); }
void ProductSystem::InitPlayerProduct(int insId) { ofPlayers_.Add(insId, {}); }

void ProductSystem::AddActorProduct(int insId, Ref<Product> product) {
  for (Dictionary<int, Products>* lists : {&ofMonsters_, &ofPlayers_}) {
    if (Products* former = lists->Find(product->creatorID)) former->Remove(product);
    if (Products* list = lists->Find(insId)) list->Set(product, ++added_);
  }
  product->Init(insId, ProductType::Normal);
}

void ProductSystem::AddActorProducts(int insId, const std::vector<Ref<Product>>& products) {
  for (const Ref<Product>& product : products) AddActorProduct(insId, product);
}

void ProductSystem::RemoveAIProduct(Ref<Product> product) {
  if (Products* list = product ? ofMonsters_.Find(product->creatorID) : nullptr) list->Remove(product);
}

void ProductSystem::RemoveAIProducts(int AIid) {
  if (!ofMonsters_.Contains(AIid)) return;
  const std::vector<Ref<Product>> products = InOrder(ofMonsters_.At(AIid));
  const auto removeAll = [&](ProductType type) {
    for (const Ref<Product>& product : products) {
      if (product && product->type == type) Remove(product);
    }
  };
  removeAll(ProductType::Normal);
  if (ofMonsters_.size() <= 1) removeAll(ProductType::Deathrattle);
  ofMonsters_.Remove(AIid);
}

void ProductSystem::RemoveAllProducts() { Sweep(false); }
void ProductSystem::RemoveAllBullets() { Sweep(true); }

void ProductSystem::Sweep(bool onlyUnlistedBullets) {
  Dictionary<Ref<Product>, bool> listed;
  for (const Dictionary<int, Products>* lists : {&ofMonsters_, &ofPlayers_}) {
    for (const auto& [creator, products] : *lists) {
      for (const Ref<Product>& product : InOrder(products)) listed.TryAdd(product, true);
    }
  }
  for (const Ref<Product>& product : listed.Keys()) Remove(product);
  for (const Ref<Product>& product : Scenes::FindAll<Product>()) {
    if (product && !listed.Contains(product) && (product->IsBullet() || !onlyUnlistedBullets)) Remove(product);
  }
  ofMonsters_.Clear();
  ofPlayers_.Clear();
}

std::vector<Ref<Product>> ProductSystem::ProductsOf(int insId) const {
  const Products* list = ofMonsters_.Contains(insId) ? ofMonsters_.Find(insId) : ofPlayers_.Find(insId);
  return list ? InOrder(*list) : std::vector<Ref<Product>>();
}

DESCRIBE(ProductSystem) {
  using T = ProductSystem;
  type.Methods<&T::InitAIProduct, &T::InitPlayerProduct, &T::AddActorProduct, &T::RemoveAIProduct, &T::RemoveAIProducts,
               &T::RemoveAllProducts, &T::RemoveAllBullets, &T::ProductsOf>()
      .Method<&T::AddActorProducts>("AddActorProduct");
}
