#include "app/Launcher.h"

#include "content/update/download/OvarinAssetServer.h"
#include "support/EngineTest.h"

namespace AssetServer = Ovarin::AssetServer::OvarinAssetServer;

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
