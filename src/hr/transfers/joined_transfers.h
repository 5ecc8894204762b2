#pragma once

#include "platform/system/money.h"

#include <QString>

#include <vector>

// A transfer on the lists for printing and export, where one may stand for several.
struct ListedTransfer {
    int transfer = 0; // X_I of the first that it stands for
    int kind = 0;
    bool isOfUsersKind = false;
    bool kindIsJoined = false;       // its transfers to one account become one (Laczyc_przelewy)
    bool goesToOtherAccount = false; // the kind pays to no account of an employee (Rodz_rach 0)

    Money amount;
    QString currency;
    QString bankNumber, checkDigits, account;
    QString recipient1, recipient2;
    QString title1, title2;
    QString classification; // chapter, paragraph and task

    int standsFor = 0;              // so many employees, on the list that is handed to the bank with it
    bool onControlList = false;     // its bank gets one transfer for all salaries
    bool onInformationList = false; // its kind is joined

    bool operator==(const ListedTransfer &) const = default;
};

// Salaries to one recipient and classification become one transfer, unless each is paid apart. Of users'
// kinds those to one account with the same second title do. Others never.
std::vector<ListedTransfer> joinedByRecipient(const std::vector<ListedTransfer> &transfers,
                                              bool salariesApart);

// Banks that get more salaries than `most` get them as one transfer, where the rule applies.
struct SalariesByBank {
    bool apply = false;
    int most = 0;
};
// The final list, in which kinds that are joined are one transfer too. Marks the transfers that it has
// joined.
std::vector<ListedTransfer> joinedByBank(std::vector<ListedTransfer> &transfers, SalariesByBank salaries);
