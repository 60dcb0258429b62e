#include "engine/assets/Assets.h"
#include "engine/base/math/Color.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "support/EngineTest.h"
#include "support/server/ProcessUsage.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Wire {
  Ref<Transform> End;
  DESCRIBED(Wire)
};
DESCRIBE(Wire) { type.Fields<&Wire::End>(); }

struct Lamp : Component {
  int Watts = 40;
  Color Tint;
  Ref<Lamp> Partner;
  Ref<CurveAsset> Flicker;
  std::vector<Shared<Wire>> Wires;
  BindableEvent<int> Switched;

  void SetWatts(int watts) { Watts = watts; }
  DESCRIBED(Lamp)
};
DESCRIBE(Lamp) {
  type.Inherits<Component>()
      .Fields<&Lamp::Watts, &Lamp::Tint, &Lamp::Partner, &Lamp::Flicker, &Lamp::Wires, &Lamp::Switched>()
      .Methods<&Lamp::SetWatts>();
}

class Content : public EngineTest {
 protected:
  Content() {
    App.AddContent({{"Lamp.prefab", R"(
Components:
  - Lamp:
      Tint: "#FF0000"
      Partner: ./Bulb
      Flicker: Flicker.asset
      Wires: [{End: ./Bulb}]
      Switched: [{Target: ./Bulb, Method: SetWatts}, {Method: SetWatts, Argument: 7}]
Children:
  - {Name: Bulb, Position: [0, 2, 0], Components: [Lamp]}
)"},
                    {"Flicker.asset", "Class: CurveAsset\nCurve: {Keys: [[0, 5]]}"},
                    {"Rooms/Hall.scene", R"(
Objects:
  - {Name: Plain, Template: Lamp.prefab}
  - Name: Changed
    Template: Lamp.prefab
    Components: [{Lamp: {Watts: 60, Partner: /Plain}}]
    Children: [{Name: Bulb, Active: false}]
)"}});
  }
};

TEST_F(Content, ACopyPointsIntoItselfAndSharesTheRest) {
  const Ref<Lamp> original = Instantiate(Assets::Load<Lamp>("Lamp.prefab"));
  int heard = 0;
  original->Switched.Add([&](int) { ++heard; });
  const Ref<Lamp> copy = Instantiate(original);
  Transform& bulb = copy->GetTransform().GetChild(0);

  EXPECT_EQ(copy->Owner().Name(), "Lamp");
  EXPECT_EQ(copy->Tint, Color::Red);
  EXPECT_EQ(copy->Wires.at(0)->End, &bulb);
  EXPECT_NE(original->Wires.at(0)->End, &bulb);
  EXPECT_EQ(copy->Flicker, Assets::Load<CurveAsset>("Flicker.asset"));
  copy->Switched.Clear();
  copy->Switched(25);
  EXPECT_THAT((std::array{bulb.GetComponent<Lamp>()->Watts, copy->Watts, original->Partner->Watts, heard}),
              ElementsAre(25, 7, 40, 0));
}

TEST_F(Content, AssetsAreTypedAndMissingOnesAreNone) {
  App.AddContent({{"Resources/a/b.json", "{}"}, {"icon.png.asset", "Class: TextAsset"}});
  EXPECT_FALSE(Assets::Load<TextAsset>("Flicker.asset"));
  EXPECT_FALSE(Assets::Load<TextAsset>("../content/README.md"));
  EXPECT_EQ(Assets::LoadResource<TextAsset>("a/b")->Text, "{}");
  EXPECT_EQ(Assets::Load<Asset>("icon.png")->Name, "icon");
}

TEST_F(Content, ASceneReplacesAllButWhatIsKept) {
  const Ref<SceneObject> gone = SceneObject::Create("Gone"), kept = SceneObject::Create("Kept");
  kept->KeepAcrossScenes();
  const Shared<SceneLoad> load = Scenes::Load("Hall");
  load->AllowActivation = false;
  Step(3);
  EXPECT_TRUE(gone && load->Progress == 0.9f);
  load->AllowActivation = true;
  EXPECT_EQ(Await(load->Done)->Name(), "Hall");
  EXPECT_TRUE(kept && !gone);

  const Ref<Lamp> changed = Scenes::Find("Changed")->GetComponent<Lamp>();
  EXPECT_EQ(changed->Watts, 60);
  EXPECT_EQ(changed->Tint, Color::Red);
  EXPECT_EQ(changed->Partner, Scenes::Find("Plain")->GetComponent<Lamp>());
  EXPECT_EQ(Scenes::FindAll<Lamp>().size(), 3u);

  EXPECT_THROW(Await(Scenes::Load("Nowhere")->Done), std::runtime_error);
  EXPECT_TRUE(changed);
}

TEST_F(Content, WhatASceneLoadsFirstMayGoWithIt) {
  App.AddContent({{"Fight.scene", "Objects: [{Name: Content, Components: [PassingAssets]}]"},
                  {"Spark.asset", "Class: TextAsset"}});
  Await(Scenes::Load("Hall")->Done);
  const Ref<CurveAsset> older = Assets::Load<CurveAsset>("Flicker.asset");
  Await(Scenes::Load("Fight")->Done);
  const Ref<TextAsset> passing = Assets::Load<TextAsset>("Spark.asset");
  Await(Scenes::Load("Hall")->Done);
  const Ref<TextAsset> anew = Assets::Load<TextAsset>("Spark.asset");
  EXPECT_TRUE(passing && anew && anew != passing);
  Advance(3);
  EXPECT_TRUE(older && anew && !passing);
}

TEST_F(Content, ATemplatesParametersGoWithIt) {
  constexpr size_t Size = 1 << 20;
  App.AddContent(
      {{"Fight.scene", "Objects: [{Name: Content, Components: [PassingAssets]}]"},
       {"Wide.prefab", "Components: [Lamp]\nParameters: {Tint: '.:Lamp.Tint=" + std::string(Size, '.') + "'}"}});
  const auto visit = [] {
    Await(Scenes::Load("Fight")->Done);
    EXPECT_TRUE(Assets::Load<SceneObject>("Wide.prefab"));
    Await(Scenes::Load("Hall")->Done);
  };
  Await(Scenes::Load("Hall")->Done);
  visit();
  const size_t before = ProcessUsage::HeapBytes();
  for (int i = 0; i < 3; ++i) visit();
  EXPECT_LT(ProcessUsage::HeapBytes(), before + Size);
}

TEST_F(Content, EachMistakeIsOneLineAndTheRestLoads) {
  App.AddContent({{"Bad.scene", R"(Objects:
  - Name: A
    Components:
      - Lantern
      - Lamp:
          Volts: 1
          Watts: many
          Partner: ./Nobody
          Switched: [{Method: Explode}]
          Tint: blue
  - {Template: Loop.prefab}
  - {Template: Torn.prefab}
)"},
                  {"Loop.prefab", "Children: [{Template: Loop.prefab}]"},
                  {"Torn.prefab", "Name: [a"}});
  Await(Scenes::Load("Bad")->Done);
  EXPECT_THAT(
      Logged.TakeErrors(),
      ElementsAre("Bad.scene: line 4, column 9: there is no class Lantern", HasSubstr("Loop.prefab: line 1"),
                  HasSubstr("Torn.prefab: line"), HasSubstr("line 12, column 6: there is no template Torn.prefab"),
                  HasSubstr("line 6, column 11: Lamp has no field Volts"), HasSubstr("Watts: many is no int32"),
                  HasSubstr("there is no Lamp at ./Nobody"), HasSubstr("no method Explode")));
  EXPECT_EQ(Scenes::FindFirst<Lamp>()->Tint, Color::Blue);
}

TEST_F(Content, SmallFilesThatAskForTooMuchFailWithOneError) {
  std::string aliases = "Name: &a0 " + std::string(4000, 'x') + "\n";
  for (int i = 1; i <= 19; ++i) aliases += Format("Key{0}: &a{0} [*a{1}, *a{1}]\n", i, i - 1);
  App.AddContent({{"Aliases.prefab", aliases}, {"Itself.prefab", "Children: [{Template: 'Itself.prefab#'}]"}});
  for (int i = 0; i < 30; ++i)
    App.AddContent({{Format("Twice{0}.prefab", i), Format("Children: [&t {{Template: Twice{0}.prefab}}, *t]", i + 1)}});
  for (int i = 0; i < 400; ++i)
    App.AddContent({{Format("Chain{0}.prefab", i), Format("Template: Chain{0}.prefab", i + 1)}});
  App.AddContent({{"Twice30.prefab", "Tag: End"}, {"Chain400.prefab", "Tag: End"}});

  for (const auto& [address, reason] : {std::pair{"Aliases.prefab", "too large"},
                                        {"Itself.prefab", "depends on this file"},
                                        {"Twice0.prefab", "too many objects"},
                                        {"Chain0.prefab", "too deeply"}}) {
    Assets::Load<SceneObject>(address);
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(testing::AllOf(testing::StartsWith(address), HasSubstr(reason))));
  }
  EXPECT_EQ(Assets::Load<SceneObject>("Chain390.prefab")->Tag(), "End");
}

TEST_F(Content, WhatALaterSourceHidesStillBelongsToItsOwn) {
  const auto shipped = AssetSource::InMemory({{"note.txt", "old"}});
  const auto patch = AssetSource::InMemory({{"note.txt", "new"}});
  Assets::Mount(shipped);
  const Ref<TextAsset> hidden = Assets::Load<TextAsset>("note.txt");
  Assets::Mount(patch);
  EXPECT_EQ(Assets::Load<TextAsset>("note.txt")->Text, "new");
  Assets::Unmount(patch, true);
  EXPECT_EQ(Assets::Load<TextAsset>("note.txt"), hidden);
  Assets::Unmount(shipped, true);
  EXPECT_FALSE(hidden);
}

TEST_F(Content, ABundleIsReadAndADamagedOneIsRefused) {
  const auto file = App.UserFolder() / "pack.zip";
  const std::string text = std::string(300, 'a') + "文本";
  WriteBundle(*AssetSource::InMemory({{"empty.txt", ""}, {"dir/文本.txt", text}}), file);
  const auto bundle = AssetSource::OpenBundle(file);
  Assets::Mount(bundle);
  const Ref<TextAsset> asset = Assets::Load<TextAsset>("dir/文本.txt");
  EXPECT_EQ(asset->Text, text);
  Assets::Unmount(bundle, true);
  EXPECT_FALSE(asset || Assets::Contains("empty.txt"));

  const std::string bytes = Files::Read(file);
  for (size_t i = 0; i < bytes.size(); ++i) {
    std::string damaged = bytes;
    damaged[i] ^= 0x7F;
    Files::Write(file, damaged);
    try {
      EXPECT_EQ(AssetSource::OpenBundle(file)->Read("dir/文本.txt"), text) << i;
    } catch (const FileError&) {
    }
  }

  std::string boasting = bytes;
  boasting[boasting.rfind("PK\1\2") + 27] = '\xF0';
  Files::Write(file, boasting);
  const auto huge = AssetSource::OpenBundle(file);
  EXPECT_THAT([&] { huge->Read(huge->Addresses().back()); }, testing::ThrowsMessage<FileError>(HasSubstr("too large")));
}

TEST_F(Content, AllShippedContentLoads) {
  const std::vector<std::string> addresses = Assets::List("");
  for (const std::string& address : addresses) EXPECT_TRUE(Assets::Load<Object>(address)) << address;
  EXPECT_THAT(addresses, testing::Contains("Scenes/S_Start.scene"));
}

using StoredPreferences = EngineTest;

TEST_F(StoredPreferences, SurviveARestartInAFileOfTheUsersOwn) {
  Preferences::SetInt("key", 3);
  Preferences::SetString("key", "音量");
  Preferences::SetFloat("volume", 0.35f);
  App.Restart();
  EXPECT_EQ(Preferences::GetString("key"), "音量");
  EXPECT_EQ(Preferences::GetInt("key", -1), -1);
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.35f);
  using std::filesystem::perms;
  EXPECT_EQ(status(App.UserFolder() / "preferences.json").permissions(), perms::owner_read | perms::owner_write);
}

TEST_F(StoredPreferences, ABrokenFileIsKeptAside) {
  Files::Write(App.UserFolder() / "preferences.json", R"({"Integers":{"a":1},"Te)");
  App.Restart();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("preferences.json.broken")));
  EXPECT_FALSE(Preferences::HasKey("a"));
  EXPECT_THAT(Files::Read(App.UserFolder() / "preferences.json.broken"), HasSubstr("Integers"));
}

TEST_F(StoredPreferences, NoCopyOfAKilledRunOutlastsTheNextStart) {
  const std::filesystem::path left = App.UserFolder() / "preferences.json.unfinished-a1B2c3";
  Files::Write(left, R"({"Texts":{"_token":"secret"}})");
  App.Restart();
  EXPECT_FALSE(exists(left));
}

}  // namespace
