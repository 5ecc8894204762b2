#pragma once

#include "hr/administration_components.h"

// Registers are closed up to a day, and lock each month some days after it began. Both are program settings
// by the register's name ("KartPracy", "Nieobecnosc" ...), which a firm and a group of users may have apart.
class ClosingDates : public virtual AdministrationComponents {
public:
    ClosingDates();

    // What is dated so may still be changed: by the closing date, with Blokada by the monthly lock. Unless
    // Silent, a refusal is reported.
    bool DostepnaData(const QString &Nazwa, bool Silent, TDateTime Data, bool Blokada);
    // What a register does before a post or delete: a closed date is reported and stops the work silently.
    void abortWhenClosed(const QString &Nazwa, TDateTime Data);
    // The same for the table's current row, by its column. A row that is moved must not leave a closed period
    // either.
    void abortWhenClosed(const QString &Nazwa, const RADOTable &table, QStringView column);
    TDateTime closedUpTo(const QString &Nazwa); // the last closed day; 0: the register is open

    QString GetFirmPrefix(); // of the settings' sections; empty unless the firm has closing dates of its own

private:
    QString sectionInForce();
    bool SprawdzDzien(int lockDay, TDateTime day);
    void EwidExceptTNewRecord();
};
