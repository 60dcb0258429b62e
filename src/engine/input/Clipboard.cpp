#include "engine/input/Clipboard.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/input/InputState.h"

namespace engine::Clipboard {
namespace {

bool HasDesktop() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

}  // namespace

std::string GetText() {
  if (!HasDesktop()) return detail::InputState::Get().OwnClipboard;
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return text ? text.get() : "";
}

void SetText(const std::string& text) {
  if (!HasDesktop()) {
    detail::InputState::Get().OwnClipboard = text;
  } else if (SDL_SetClipboardText(text.c_str()) != 0) {
    Log::Warning("The clipboard did not take the text: {0}", SDL_GetError());
  }
}

}  // namespace engine::Clipboard

DESCRIBE_NAMESPACE(engine::Clipboard) { type.Methods<&engine::Clipboard::GetText, &engine::Clipboard::SetText>(); }
