#pragma once

// Codes of transfers and of their libraries.

enum class OrderKind { ordinary = 0, tax = 1, zus = 2, ppk = 3 }; // NPrzelew.Rodzaj

// RodzPrze.X_IPredefined. The first ones are also the rows' X_I, by which transfers refer to them; that of
// PPK depends on what users had added by the time it came.
namespace TransferKind {
enum : int {
    zus = 1,
    tax = 2,
    byHand = 3,
    salary = 4,
    bailiff = 5,
    ppk = 6,
    lastPredefined = 50,
    ofUsers = 51
};
}

enum class CreditedAccount { other = 0, employeesFirst = 1, employeesSecond = 2 }; // RodzPrze.Rodz_rach
