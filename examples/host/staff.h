#pragma once

// The firm's people, and what their pay depends on.

int agreeOnPay(); // gives the number of the pay component that contracts name
void hireStaff();
