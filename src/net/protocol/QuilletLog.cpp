#include "net/protocol/QuilletLog.h"

#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Quillet {

constexpr std::string_view LevelKey = "Quillet.LogLevel";

QuilletLogLevel QuilletLog::GetLogLevel() { return static_cast<QuilletLogLevel>(Preferences::GetInt(LevelKey)); }
void QuilletLog::SetLogLevel(QuilletLogLevel level) { Preferences::SetInt(LevelKey, static_cast<int32_t>(level)); }

void QuilletLog::OnFrame() { level_ = GetLogLevel(); }

void QuilletLog::Write(QuilletLogLevel level, const std::string& text) {
  const engine::LogLevel engineLevel = level == QuilletLogLevel::Error     ? engine::LogLevel::Error
                                       : level == QuilletLogLevel::Warning ? engine::LogLevel::Warning
                                                                           : engine::LogLevel::Info;
  Log::Write(engineLevel,
             (level == QuilletLogLevel::Debug ? "<b>[Quillet]</b><i>Debug</i>:" : "<b>[Quillet]</b>") + text);
}

AT_STAGE(StartQuilletLog, Stage::BeforeFirstScene) {
  const Ref<SceneObject> logger = SceneObject::Create("Quillet Logger");
  logger->KeepAcrossScenes();
  logger->AddComponent<QuilletLog>();
  QuilletLog::SetCurrentLevel(QuilletLog::GetLogLevel());
}

AT_STAGE(ResetQuilletLog, Stage::EngineShutdown) { QuilletLog::SetCurrentLevel(QuilletLogLevel::Error); }

DESCRIBE(QuilletLog) {
  type.Inherits<Component>()
      .Property<&QuilletLog::LogLevel, &QuilletLog::SetCurrentLevel>()
      .Methods<&QuilletLog::GetLogLevel, &QuilletLog::SetLogLevel>();
}

}  // namespace Quillet
