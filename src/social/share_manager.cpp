#include "social/share_manager.h"

#include "engine/scene/class_table.h"
#include "platform/desktop.h"

template class ClassTable<ShareManager>;

void ShareManager::Share(const std::string& title, const std::string& subject,
                         const std::string& message) {
  Desktop::Instance().Share(title, subject, message);
}
