#pragma once

#include <string>

#include "engine/scene/manager.h"

struct DialogueSettings;
struct ErrorMessageObject;

/// The link between errors and dialogues: shows errors of the backend, and of the connection to it,
/// and carries out the actions of the dialogue's buttons.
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
