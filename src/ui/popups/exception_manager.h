#pragma once

#include <string>

#include "engine/scene/manager.h"

struct DialogueSettings;
struct ErrorMessageObject;

/// Turns errors of the backend and of the way to it into dialogues, and does what their buttons
/// say.
class ExceptionManager : public Manager<ExceptionManager> {
 public:
  Event<DialogueSettings> OnShowDialogue;

  void Init();  // from now on it hears of errors
  void showDialogue(ErrorMessageObject message);
  void onMessageAction(std::string action);  // the word that a dialogue's button carries
  Routine UpdateGamePressed();               // opens the store's page and quits

  // Alerts of the device itself.
  void ShowStoreKitCouldntInit();
  void ShowMD5IsZeroError();
};
