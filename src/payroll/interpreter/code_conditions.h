#pragma once

// How rules choose pay components by their codes. Messages print these numbers.

enum kodOps {
    kodNone,
    kodPOB, // where the given value comes from
    kodWRW, // counts into the total pay
    kodWPN, // into which bases of contributions: bits
    kodWPU, // into the base of leave pay
    kodWPC, // into the base of sick pay
    kodWPO, // kind of income
    kodWPZ, // into the base of health insurance
    kodWRP, // into the total of deductions
    kodWRD, // into the total of untaxed additions
    kodWPE, // into the base of the leave equivalent
    kodRSK, // kind of component
    kodPR,
    kodP8C,
    kodZ3,
    kodWDW,
    kodRW,
    kod26,
};

// warAnd asks for any bit of the value in sums, warAnd2 for all of them.
enum warOps { warNone, warEqual, warNotEqual, warAnd, warGreater, warLower, warCustom, warAnd2 };

// Which components count: all, those on the list being computed, those of the contract.
enum ssklOps { ssklWszystkie, ssklZAktualnejListy, ssklZAngazu };

// The given or the computed value.
enum wwwzOps { wwwzZadany, wwwzWyliczony };

// The comparison itself. Each query has its own list of the pairs of code and condition that it takes.
constexpr bool meetsCondition(int code, warOps warunek, int value) {
    // clang-format off
    switch (warunek) {
    case warEqual: return code == value;
    case warNotEqual: return code != value;
    case warAnd: return (code & value) != 0;
    case warAnd2: return (code & value) == value;
    case warGreater: return code > value;
    case warLower: return code < value;
    default: return false;
    }
    // clang-format on
}

// Fails for a pair that is not on that list.
[[noreturn]] void refuseCondition(kodOps kod, warOps warunek, bool codeIsKnown);
