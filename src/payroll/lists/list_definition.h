#pragma once

#include "payroll/lists/column_index.h"

#include <algorithm>

// A row of DEFLIST, as it is stored.
struct ListDefinition {
    int X_I = 0;
    QString Nazwa;
    bool Aktywna = false;
    bool X_DBL = false;       // positions are computed in four laps
    bool X_MAIN = false;      // the wages themselves, not something paid beside them
    bool X_NOKART = false;    // work cards may be missing
    bool X_NOKASA = false;    // without health insurance
    bool X_NOPOTR = false;    // garnishments take what there is, whatever the law leaves to the employee
    bool X_TylkoAlim = false; // ... but only for alimony
    bool AOZ = false;
    int X_IAngaz = 0;        // the engagement whose days count; 0: all
    int X_RodzOpod = 0;      // how its income is taxed
    int netPayComponent = 0; // holds the net pay that garnishments go by; 0: it is computed
    ListLayout layout;

    struct PrintSettings {
        bool Indywid = false; // these hold, not the program's
        int Il_kol = 0;
        int Forma = 0;
        bool Zaw_wiersz = false, LND = false;
    } print;

    static ListDefinition ofRow(const TDataSet &row);
    bool hasField(int id) const { return std::ranges::count(layout.ids[rpSystemowe], id) > 0; }
};
