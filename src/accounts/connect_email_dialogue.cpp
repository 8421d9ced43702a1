#include "accounts/connect_email_dialogue.h"

#include "accounts/connect_account_controller.h"
#include "analytics/analytics_handler.h"
#include "engine/scene/class_table.h"

template class ClassTable<ConnectEmailDialogue, Tap<&ConnectEmailDialogue::ConnectPressed>>;

void ConnectEmailDialogue::ConnectPressed() {
  AnalyticsHandler::Instance().DeltaUIEvent("ConnectEmail", "ConnectEmail", "SocialEngagement",
                                            "ConnectEmailPopup");
  Close(false);
  ConnectAccountController::Instance().OpenEmailConnect();
}
