#pragma once

#include "payroll/pay_component_module.h"
#include "personnel/staff.h"

// "Nowak" has an employment without contracts. The first pay agreement has the component "Zasadnicza", and
// the program's day is 14 June 2024.
class UnderContract : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        MainVar::mainCurDate = day(2024, 6, 14);
        basicPay = addComponent(u"Zasadnicza", ComponentKind::basicPay, ValueSource::firstEngagement);
        hire();
    }

    static int addComponent(QStringView name, int kind, int sources) {
        return add(*MmDM->SkladnikT,
                   {{u"Nazwa", name.toString()}, {u"Kod_RSK", kind}, {u"Kod_POB", sources}});
    }

    // Both give the new row's X_I.
    static int addRow(tuOps kind, Values values) {
        PDM->UmPracaBeforeInsert(kind);
        return add(*PDM->UmPracaT, values);
    }
    static int conclude(TDateTime from, TDateTime to = 0, double pay = 5000) {
        if (to == 0)
            return addRow(tuUmowa, {{u"Data_zawarcia_umowy", from}, {u"X_01Zadany", pay}});
        return addRow(tuUmowa, {{u"Data_zawarcia_umowy", from},
                                {u"Rodzaj_umowy", ruOkreslony},
                                {u"Data_zakonczenia_pracy", to},
                                {u"X_01Zadany", pay}});
    }

    static RADOTable &contract(int ide) {
        EXPECT_TRUE(PDM->UmPracaT->Locate(QStringLiteral("X_I"), ide));
        return *PDM->UmPracaT;
    }

    int basicPay = 0;
};
