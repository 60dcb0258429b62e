// Apart from the cryptor, which the packing tool links without the application.
#include "content/update/CryptorKeys.h"
#include "engine/scene/Application.h"

AT_STAGE(FindCryptorKeys, engine::Stage::Engine) {
  Ovarin::Cryption::CryptorKeys::UseContent(engine::Application::Settings().DataPath);
}
