#include "app/Launcher.h"

#include "content/update/download/OvarinAssetServer.h"
#include "support/EngineTest.h"

namespace AssetServer = Ovarin::AssetServer::OvarinAssetServer;

using testing::FieldsAre;

using LauncherTest = GameTest;

TEST_F(LauncherTest, BundlesComeFromTheGameServerUnlessTheProfileNamesAnother) {
  for (const auto& [profile, url] : {std::pair("", "http://10.0.0.7:18888/"), {"https://cdn/", "https://cdn/"}}) {
    Sandbox::AddContent({{"Scenes/S_Start.scene", "Objects: []"},
                         {"Resources/Ovarin/AssetServerProfile.asset",
                          engine::Format("{{Class: OvarinServerProfile, baseUrl: \"{0}\"}}", profile)}});
    std::vector<std::string> words{"--server", "10.0.0.7"};
    Launcher::Instance()->Options = Options::Parse(words);
    Await(Launcher::Instance()->Open("S_Start"));
    EXPECT_EQ(AssetServer::ServerUrl(), url);
    App.Restart();
  }
}

TEST(OptionsTest, AServerHasANameOrAnAddressOfEitherKind) {
  const auto parse = [](const char* server) { return Options::Parse({"--server", server}).Server.value(); };
  EXPECT_THAT(parse("a.test"), FieldsAre("a.test", 18888, 19999, false));
  EXPECT_THAT(parse("https://10.0.0.7:1:2"), FieldsAre("10.0.0.7", 1, 2, true));
  EXPECT_THAT(parse("[::1]"), FieldsAre("[::1]", 18888, 19999, false));
  EXPECT_THAT(parse("https://[::1]:1:2"), FieldsAre("[::1]", 1, 2, true));
  for (const char* server : {"", ":1:2", "a.test:1", "a.test:1:2:3", "::1", "[::1]:1"})
    EXPECT_THROW(parse(server), std::invalid_argument) << server;
}
