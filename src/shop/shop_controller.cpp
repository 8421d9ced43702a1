#include "shop/shop_controller.h"

#include "engine/scene/class_table.h"
#include "net/external_communicator.h"
#include "net/item_service.h"

template class ClassTable<ShopController>;

void ShopController::OnCreate() {
  ExternalCommunicator::Instance().itemService().OnItemDataRecieved.Add(
      this, &ShopController::OnItemData);
}
void ShopController::UpdateItemsAndDiscount() {
  ExternalCommunicator::Instance().itemService().GetAllItemInfo("");
}
