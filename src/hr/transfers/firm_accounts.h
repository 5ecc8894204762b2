#pragma once

#include <QString>

#include <vector>

// A bank account of the connected firm, with what its settings say about the transfers from it.
struct FirmAccount {
    int ide = 0;
    QString name, number;
    int bank = 0;
    bool isDefault = false;
    bool paysEachApart = false;      // NPP: transfers to one recipient are not joined
    bool paysSalariesByBank = false; // one transfer to each bank that gets more salaries than:
    int moreSalariesThan = 0;

    bool operator==(const FirmAccount &) const = default;
};

// From the server: BankAccT shows those of the firm on which a host has left FirmT.
class FirmAccounts {
public:
    FirmAccounts();

    // Each gives an account without number or X_I when there is none.
    FirmAccount withIde(int ide) const;
    FirmAccount named(const QString &name) const;
    FirmAccount defaultOne() const;
    // As a transfer keeps the number of the ordering party.
    FirmAccount orderingFrom(const QString &checkDigits, const QString &number) const;

private:
    template <typename Condition>
    FirmAccount first(Condition meets) const;

    std::vector<FirmAccount> accounts;
};
