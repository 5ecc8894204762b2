#pragma once

struct BuiltInCall;

// The quick calculator with the position's own bases and tax settings:
//     calc(amount, what, kind[, costs, relief[, base[, exempt[, rate[, middle]]]]])
// what   the amount is gross: 1 gives the net pay, 3 the employer's cost; net: 2 gives the gross pay, 4 the
// cost;
//        the cost: 5 gives the net, 6 the gross pay
// kind   0 employment, 1 mandate, 2 employment without tax
double byCalculator(const BuiltInCall &call);
