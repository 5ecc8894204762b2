#pragma once

// The firm's people, and what their pay depends on.

struct PayComponents {
    int salary, commission;
};
PayComponents agreeOnPay();
void hireStaff();
