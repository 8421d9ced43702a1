#include "platform/desktop.h"

#include <SDL.h>

#include "engine/base/text.h"
#include "platform/device.h"

Desktop& Desktop::Instance() { return WorldSingleton<Desktop>(); }

void Desktop::Alert(const std::string& title, const std::string& text, const std::string& button) {
  RecordCall("Alert", title, text, button);
  if (!HasScreen()) return;
  SDL_MessageBoxButtonData only{};
  only.flags = SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT | SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
  only.text = button.empty() ? "OK" : button.c_str();
  SDL_MessageBoxData box{};
  box.title = title.c_str();
  box.message = text.c_str();
  box.numbuttons = 1;
  box.buttons = &only;
  int pressed = 0;
  if (SDL_ShowMessageBox(&box, &pressed) != 0)
    Log(LogLevel::Warning, fmt::format("{}: {} ({})", title, text, SDL_GetError()));
}
void Desktop::ComposeMail(const std::string& to, const std::string& subject,
                          const std::string& body) {
  Device::Instance().OpenExternalUrl(fmt::format("mailto:{}?subject={}&body={}", UrlEncoded(to),
                                                 UrlEncoded(subject), UrlEncoded(body)));
}
void Desktop::Copy(const std::string& text) {
  RecordCall("Copy", text);
  if (HasScreen()) SDL_SetClipboardText(text.c_str());
}
void Desktop::Share(const std::string& title, const std::string& subject, const std::string& text) {
  RecordCall("Share", title, subject, text);
  ComposeMail("", subject, text);
}
