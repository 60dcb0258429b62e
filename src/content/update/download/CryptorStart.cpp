// Apart from the cryptor, which the packing tool links without the application.
#include <openssl/crypto.h>

#include "content/update/CryptorKeys.h"
#include "engine/scene/Application.h"

AT_STAGE(FindCryptorKeys, engine::Stage::Engine) {
  Ovarin::Cryption::CryptorKeys::UseContent(engine::Application::Settings().DataPath);
}

// The workers hash and decrypt, and they end after the exit handlers have run: the library must outlast them.
AT_STAGE(KeepCryptoLibrary, engine::Stage::Engine, -100) { OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr); }
