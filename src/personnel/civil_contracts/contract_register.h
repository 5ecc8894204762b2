#pragma once

#include <QString>

// A row of RejestrUZ, as it is stored, wherever a host has left the component.
struct ContractRegister {
    QString layout;
    int firstNumber = 0, yearOfFirstNumber = 0; // for a firm that begins to use the program in that year
    bool monthly = false;                       // the numbers start again each month
    int costKind = 0;                           // under which its contracts are booked; 0: they aren't

    static ContractRegister read(int id); // all empty when there is none such
};
