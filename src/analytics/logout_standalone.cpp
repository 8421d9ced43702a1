#include "analytics/logout_standalone.h"

#include "engine/scene/class_table.h"
#include "platform/web_page.h"

template class ClassTable<LogoutStandalone>;

void LogoutStandalone::OnStart() { WebPage::Instance().Call("logout"); }
