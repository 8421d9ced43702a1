#pragma once

#include <string>

#include "engine/scene/manager.h"

struct DialogueSettings;
struct ErrorMessageObject;

/// Shows errors of the backend, and of the connection to it, as dialogues and carries out the
/// actions of their buttons.
class ExceptionManager : public Manager<ExceptionManager> {
 public:
  Event<DialogueSettings> OnShowDialogue;

  void Init();  // starts listening for errors
  void showDialogue(ErrorMessageObject message);
  void onMessageAction(std::string action);  // carries out the action of a pressed button
  Routine UpdateGamePressed();               // opens the store's page and quits

  // Alerts of the operating system.
  void ShowStoreKitCouldntInit();
  void ShowMD5IsZeroError();
};
