/*
 * Covers how objects in a scene are found by name, path, key or id and bound to the members that
 * ask for them. Attributes declared on BoundPanel feed both the reflection scanners and the tree's
 * Bind, which follows each marked path down from the root. Preset binders, prefab binders and
 * identifiers are instead recorded in shared places when their objects come to life, so those
 * tests depend on the order in which objects are made and destroyed.
 */
#include "KitTest.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "framework/ashgrove/binding/IdentifierManager.h"
#include "framework/ashgrove/binding/PrefabBinder.h"
#include "framework/ashgrove/binding/PresetBinder.h"
#include "framework/ashgrove/utility/ReflectUtilities.h"

using namespace engine;
using namespace Ashgrove::Common;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace BindingTests {

using Attribute::HierarchyObjectAttribute;

struct Mark {
  int Number;
};

struct MarkedPart {
  DESCRIBED(MarkedPart)
};
// The mark sits on the class, so it takes a scan of member types to find it, by way of the field
// Part.
DESCRIBE(MarkedPart) { type.Attribute(Mark{7}); }

class BoundPanel : public Component {
 public:
  Ref<Collider> Box;
  Ref<Transform> Lost, Written, Fixed;
  Shared<MarkedPart> Part;

  Ref<Transform> Writable() const { return Written; }
  void SetWritable(Ref<Transform> value) { Written = value; }
  Ref<Transform> ReadOnly() const { return Fixed; }
  void Plain() {}
  void Marked() {}

  DESCRIBED(BoundPanel)
};

DESCRIBE(BoundPanel) {
  using P = BoundPanel;
  type.Inherits<Component>();
  type.Fields<&P::Box>().With(HierarchyObjectAttribute{{"A", "Leaf"}});
  // With applies to the last member listed: Lost gets the path and Part does not, which is why
  // Bind warns once.
  type.State<&P::Part, &P::Lost>().With(HierarchyObjectAttribute{{"Nowhere"}});
  type.Property<&P::Writable, &P::SetWritable>().With(HierarchyObjectAttribute{{"B"}});
  // Without a setter there is nothing for Bind to write through, so Fixed stays empty.
  type.Property<&P::ReadOnly>().With(HierarchyObjectAttribute{{"B"}});
  type.Methods<&P::Plain, &P::Marked>().With(Mark{3});
}

class KitBindingTest : public KitTest {
 protected:
  // The given components go on the root. The second A, which has no Leaf, makes the name
  // ambiguous, and look-ups by name take the first.
  Ref<SceneObject> MakeFamily(const std::string& components = "") {
    return Make("Components: [" + components +
                "]\nChildren: [{Name: A, Children: [{Name: Leaf, Components: [BoxCollider]}]}, {Name: B}, {Name: A}]");
  }
};

TEST_F(KitBindingTest, ScannersFindMarksOnMembersAndOnTheirClasses) {
  using namespace Ashgrove::Utility::ReflectUtilities;
  const Ref<Component> panel = SceneObject::Create("Panel")->AddComponent<BoundPanel>();
  std::vector<std::string> found;
  const auto note = [&](const auto& member, const Mark& mark) { found.push_back(member.Name + ToString(mark.Number)); };
  FindAttributeInMethods<Mark>(*panel, note);
  FindAttributeInFields<Mark>(*panel, note);
  FindAttributeInFieldsType<Mark>(*panel, note);
  FindAttributeInPropertiesType<Mark>(*panel, note);
  FindAttributeInMethods<Mark>(*panel, nullptr);
  // Plain is absent because only the last method listed got the mark. The scan of fields adds
  // nothing, as no field is marked itself, and the null callback is accepted.
  EXPECT_THAT(found, ElementsAre("Marked3", "Part7"));
}

TEST_F(KitBindingTest, ATreeFindsChildrenByNameIdAndPath) {
  const Ref<SceneObject> root = MakeFamily();
  // Shared, because an empty path gives back this very tree.
  const auto tree = std::make_shared<HierarchyTree>(root);
  const Ref<Transform> first = root->GetTransform().GetChild(0);
  EXPECT_EQ(tree->GetChild("A"), first);
  EXPECT_EQ((*tree)[first.InstanceId()]->Target, first);
  EXPECT_EQ(tree->GetChildTrees("A").size(), 2u);
  EXPECT_TRUE(tree->GetChildTree(NamePath{"A", "Leaf"})->GetComponent<BoxCollider>());
  // A path that breaks off halfway gives an empty result, not an exception.
  EXPECT_FALSE(tree->GetChildTree(NamePath{"B", "Leaf", "Deeper"}));
  EXPECT_EQ(tree->GetChildTree(NamePath{}), tree);
}

TEST_F(KitBindingTest, ATreeCatchesUpWithTheSceneWhenALookUpMisses) {
  const Ref<SceneObject> root = MakeFamily();
  HierarchyTree tree(root);
  tree.GetChild("B")->SetParent(nullptr);
  EXPECT_FALSE(tree["B"]);
  tree.GetChild("A")->Owner().DestroyNow();
  // The A that the tree remembers is gone, so this comes back empty although a second A exists.
  // The miss also refreshes the list, which then holds just that second A.
  EXPECT_FALSE(tree["A"]);
  EXPECT_EQ(tree.GetChildList().size(), 1u);

  SceneObject::Create("Late", root->GetTransform());
  // The miss refreshes the tree but still returns empty, so it takes a second look-up to see Late.
  EXPECT_FALSE(tree["Late"]);
  EXPECT_TRUE(tree["Late"]);
}

TEST_F(KitBindingTest, AddPlacesOnceAndDeleteOnlyForgets) {
  const Ref<SceneObject> root = MakeFamily();
  root->GetTransform().SetPosition({5, 0, 0});
  HierarchyTree tree(root);
  const Ref<Transform> b = tree.GetChild("B"), added = SceneObject::Create("C")->GetTransform();
  tree.Delete(b);
  EXPECT_THAT([&] { tree.Delete(b); },
              ThrowsMessage<std::runtime_error>("Cannot remove item B. Not the child of this tree."));

  tree.Add(added, {}, {}, Vector3{2, 2, 2});
  tree.Add(added, Vector3{9, 9, 9});
  // The repeated Add changed nothing. C is at the world origin, which is -5 as seen from a parent
  // at x = 5.
  EXPECT_THAT(added->LocalPosition(), IsNear({-5, 0, 0}));
  EXPECT_THAT(added->LocalScale(), IsNear({2, 2, 2}));
  EXPECT_EQ(tree.GetChildList().back(), added);
  // Delete left B in the scene, so a refresh takes it in again.
  tree.RefreshChild();
  EXPECT_EQ(tree.GetChild("B"), b);
}

TEST_F(KitBindingTest, BindFillsMarkedFieldsAndWritableProperties) {
  const Ref<SceneObject> root = MakeFamily();
  const Ref<BoundPanel> panel = root->AddComponent<BoundPanel>();
  // Set beforehand to show that a path without a match clears the field instead of leaving the old
  // value.
  panel->Lost = root->GetTransform();
  HierarchyTree(root).Bind(*panel);
  EXPECT_EQ(panel->Box->Owner().Name(), "Leaf");
  EXPECT_EQ(panel->Written->Owner().Name(), "B");
  EXPECT_FALSE(panel->Fixed);
  EXPECT_FALSE(panel->Lost);
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(HasSubstr("Nowhere")));
}

// The three lists run in parallel: the key Leaf stands for ./A/Leaf as a BoxCollider. A has no
// Camera, and its key then gives the object itself.
constexpr auto Presets =
    "PresetBinder: {pb_name: Shop, lst_key: [A, Leaf], lst_val: [./A, ./A/Leaf], lst_type: [Camera, BoxCollider]}";

TEST_F(KitBindingTest, PresetsAreServedByKeyAndByObjectToCodeAndScripts) {
  const Ref<SceneObject> root = MakeFamily(Presets);
  const Ref<PresetBinder> binder = PresetManager::I()->GetPresetBinder("Shop");
  const Ref<Transform> a = root->GetTransform().Find("A");
  EXPECT_TRUE(binder->GetReference("Leaf").As<BoxCollider>());
  // This key holds a collider, and it is not turned into the object that carries it.
  EXPECT_FALSE(binder->GetGameObject("Leaf"));
  EXPECT_EQ(binder->GetGameObject("A"), &a->Owner());
  EXPECT_EQ(binder->GetPresetObject(a, {"Leaf"})->gameObject->Name(), "Leaf");
  EXPECT_FALSE((*binder)["B"]);

  const Args names = Lua::Run(R"(
    local binder = Types.PresetManager.I:GetPresetBinder("Shop")
    return binder:GetPresetObject("A"):GetChild("Leaf").Owner.Name,
           binder:Indexer(binder:GetGameObject("A"), {"Leaf"}).gameObject.Name)",
                              "presets");
  EXPECT_EQ(names.at(0).ToString() + names.at(1).ToString(), "LeafLeaf");
}

TEST_F(KitBindingTest, ARefusedPresetBinderTakesTheNameWithItWhenItGoes) {
  const Ref<SceneObject> first = MakeFamily(Presets), second = MakeFamily(Presets);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("PresetBinder named Shop has already binded!"));
  EXPECT_EQ(PresetManager::I()->GetPresetBinder("Shop"), first->GetComponent<PresetBinder>());
  // Destroying the refused binder unregisters the shared name, so the first one can no longer be
  // found by it although it is still alive.
  second->DestroyNow();
  EXPECT_FALSE(PresetManager::I()->GetPresetBinder("Shop"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("PresetBinder named Shop has not binded!"));
}

TEST_F(KitBindingTest, APrefabBinderOutlivesItsObjectAndKeepsItsName) {
  Sandbox::AddContent({{"Crate.prefab", "Tag: First"}, {"Other/Crate.prefab", "Tag: Second"}, {"Note.txt", "hello"}});
  const std::string binder = "Components: [PrefabBinder: {items: [Crate.prefab, Other/Crate.prefab, Note.txt]}]";
  // The binder stays usable after its object is destroyed. Names are file names without folder or
  // extension, so both crates are called Crate and the first one listed is kept.
  Make(binder)->DestroyNow();
  Step(2);
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("Duplicate object name Crate in binder default"));
  EXPECT_EQ(PrefabBinder::Default()->GetObject<SceneObject>("Crate")->Tag(), "First");
  // A wrong type gives an empty result, while an unknown name throws.
  EXPECT_FALSE(PrefabBinder::Default()->GetObject<SceneObject>("Note"));
  EXPECT_THAT([] { PrefabBinder::Default()->GetObject("Gun"); },
              ThrowsMessage<std::runtime_error>("Object Gun not found!"));

  Make(binder);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("Binder default has already existed!"));
  App.Restart();
  EXPECT_FALSE(PrefabBinder::Default());
}

TEST_F(KitBindingTest, IdentifiersAreCollectedForEachLoadedScene) {
  Sandbox::AddContent(
      {{"Yard.scene", R"(
Objects:
  - {Name: Gate, Active: false, Components: [BoxCollider, ObjectIdentifier: {id: gate, type: BoxCollider}]}
  - {Name: Twin, Components: [ObjectIdentifier: {id: gate}]})"},
       {"Shed.scene", "Objects: [{Components: [ObjectIdentifier: {id: door, type: engine.Transform}]}]"}});
  // Gate is recorded although it is inactive. Twin repeats its id and is refused, and the error
  // gives the object's name, not the id.
  const Ref<Scene> yard = Await(Scenes::Load("Yard")->Done);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("Identifier Twin has already been recorded."));
  const Ref<Scene> shed = Await(Scenes::Load("Shed", LoadMode::Additive)->Done);
  EXPECT_EQ(IdentifierHelper::GetElementById<BoxCollider>(yard, "gate")->Owner().Name(), "Gate");
  EXPECT_TRUE(IdentifierHelper::GetElementById(shed, "door")->Target.As<Transform>());
  EXPECT_FALSE(IdentifierHelper::GetElementById<BoxCollider>(shed, "door"));
  EXPECT_FALSE(IdentifierHelper::GetElementById(shed, "gate"));

  // Two copies of one scene are now loaded, and each has its own door, so the look-up goes by the
  // scene itself and not by its name.
  const Ref<Scene> again = Await(Scenes::Load("Shed", LoadMode::Additive)->Done);
  EXPECT_EQ(IdentifierHelper::GetElementById(again, "door")->Owner().GetScene(), again);
  // This load is not additive, so Yard goes and takes its identifiers with it.
  Await(Scenes::Load("Shed")->Done);
  EXPECT_FALSE(IdentifierManager::I()->GetSceneIdentifiers("Yard"));
}

}  // namespace BindingTests
