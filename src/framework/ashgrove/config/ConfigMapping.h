/*
 * Offers the application's settings as string properties of a singleton, which is the model that
 * configuration texts are filled from. A property takes part only if it is also given a
 * placeholder name where the type is described.
 */
#pragma once
#include "engine/scene/Application.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Config {

// The values of the configuration's placeholders.
class ConfigMapping : public Common::Singleton::DCLSingletonBase<ConfigMapping> {
 public:
  // These read the settings at each call and store nothing, so a text filled later sees the values
  // of that time.
  std::string PersistantPath() const { return engine::Application::Settings().PersistentDataPath; }
  std::string StreamingAssetsPath() const { return engine::Application::Settings().StreamingAssetsPath; }
  std::string DataPath() const { return engine::Application::Settings().DataPath; }
  std::string Platform() const { return engine::Application::Settings().Platform; }
  std::string ProductName() const { return engine::Application::Settings().ProductName; }
  std::string ProductVersion() const { return engine::Application::Settings().ProductVersion; }
  // The engine is built and released with the game.
  std::string EngineVersion() const { return ProductVersion(); }

  DESCRIBED(ConfigMapping)
};

}  // namespace Ashgrove::Config
