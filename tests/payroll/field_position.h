#pragma once

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/under_contract.h"

// A position without a list, on which single system fields are computed: "Nowak", employed full time since
// 2020 for 5,000.00. The other fields and the components hold what the test gives them.
//
//     begin(day(2025, 10, 31));
//     EXPECT_EQ(computed(TSklPracZUS_E, {{TPodstWymER, 5000}}), 488);
class FieldPosition : public UnderContract {
protected:
    struct Component {
        double value = 0;
        SlotCodes codes;
    };
    using Inputs = std::vector<std::pair<int, double>>;

    void SetUp() override {
        UnderContract::SetUp();
        Compiler.Source = {};
        conclude(day(2020, 1, 1));
        PDM->POdliczT->Reopen();
    }
    void TearDown() override {
        leave();
        UnderContract::TearDown();
    }

    // A new position for the month in which it is paid. What the fields left for each other is gone.
    TSourceData &begin(TDateTime paid) {
        leave();
        Compiler.Source = {};
        Compiler.Reset();
        loaded = true;
        Compiler.CompilingLista = true;
        Compiler.FirstLoop = Compiler.LastLoop = false; // a failure is thrown, and warnings are not due
        TSourceData &s = Compiler.Source;
        const DateParts date = decodeDate(paid);
        s.IPracownik = PDM->PracownikT[u"X_I"].AsInteger();
        s.CountWsp = true;
        s.IZatrudnienie = PDM->ZatrT[u"X_I"].AsInteger();
        s.DataW = s.OrgDataW = paid;
        s.DataOd = s.KpOd = s.SklDataOd = encodeDate(date.year, date.month, 1);
        s.DataDo = s.KpDo = s.SklDataDo = addMonths(s.DataOd, 1) - 1;
        s.YearW = s.YearWyn = s.YearOd = s.YearDo = date.year;
        s.MonthW = s.MonthWyn = s.MonthOd = s.MonthDo = date.month;
        s.DayW = date.day, s.DayOd = 1, s.DayDo = decodeDate(s.DataDo).day;
        return s;
    }

    // Gives these values to fields and to new components.
    static void put(const Inputs &fields) {
        for (const auto &[id, value] : fields)
            if (Compiler.IstniejePole(id))
                Compiler.fieldAt(Compiler.NrSys(id)).SystemoweWw = value;
            else
                Compiler.AddSystemowe(id, value, 0);
    }
    static void putPay(std::initializer_list<Component> components) {
        for (const Component &each : components)
            Compiler.AddSkladnik(Compiler.SkladnikCount() + 1, 0, each.value, 0, each.codes);
    }

    static double computed(int field, const Inputs &inputs = {}) {
        put(inputs);
        if (!Compiler.IstniejePole(field))
            put({{field, 0}});
        Compiler.CompileSystemowe(Compiler.NrSys(field));
        return Compiler.Sys(field);
    }

private:
    void leave() {
        if (loaded)
            Compiler.Cancel();
        loaded = false;
    }

    bool loaded = false;
};
