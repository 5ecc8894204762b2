#pragma once

#include <QStringView>

class TDataSet;

// Awards and benefits that a pay list has paid are changed only after a question, and never when the list is
// closed. A question answers itself with no where nobody is there to answer it.
struct PaidOnListTexts {
    QStringView wasPaid;         // "... została już wypłacona": the list's number follows
    QStringView isPaid;          // "... jest już wypłacona"
    QStringView nameWhenDeleted; // "kary/nagrody"
};
void abortEditOfPaid(const TDataSet &entry, const PaidOnListTexts &texts);
void abortDeleteOfPaid(const TDataSet &entry, const PaidOnListTexts &texts);
