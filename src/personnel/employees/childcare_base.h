#pragma once

#include "personnel/personnel_components.h"
#include "platform/system/money.h"

// The base of the pension and disability contributions that the state pays during childcare leave.
class ChildcareBase : public virtual PersonnelComponents {
public:
    Money CountPodstERWych(); // for the absence on which OkresZatrT stands
};

// As it is since September 2013: at most the limit, and at least the minimum wage, of which a part-timer is
// sure of three quarters.
Money boundedChildcareBase(Money base, Money limit, Money minimumWage, double fraction);
