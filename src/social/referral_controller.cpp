#include "social/referral_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<ReferralController>;
