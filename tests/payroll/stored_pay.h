#pragma once

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/staff.h"

// An employee with stored positions of pay lists, for whatever looks back at them.
class StoredPay : public Staff {
protected:
    struct ComponentValue {
        int slot = 0, id = 0;
        double WW = 0, WZ = 0, NOM = 0;
    };

    void SetUp() override {
        Staff::SetUp();
        employee = hire();
        employment = employ(day(2020, 1, 1));
        Compiler.CompilingLista = false;
    }

    // Rows are written past the components, whose rules would compute them anew.
    static int insert(const QString &table, const SqlParameters &values) {
        QStringList names, places;
        for (const auto &[name, value] : values) {
            names += bracketed(name);
            places += QStringLiteral(":") + name;
        }
        const auto added = ParseSQL(
            QStringLiteral("INSERT INTO %1 (%2) VALUES (%3) SELECT CAST(SCOPE_IDENTITY() AS int) AS N")
                .arg(table, names.join(u','), places.join(u',')),
            values, false, 60);
        return (*added)[u"N"].AsInteger();
    }

    static Variant date(int year, int month, int dayOfMonth) {
        return Variant::dateTime(day(year, month, dayOfMonth));
    }

    // Paid on the 10th of the month after the wage month, with the first two component slots as columns.
    static int storeList(int wageMonth, SqlParameters further = {}) {
        const TDateTime first = day(2024, wageMonth, 1);
        const Variant paid = Variant::dateTime(addMonths(first, 1) + 9);
        SqlParameters values = {{QStringLiteral("Od"), Variant::dateTime(first)},
                                {QStringLiteral("Do"), Variant::dateTime(addMonths(first, 1) - 1)},
                                {QStringLiteral("X_Data_kartoteki"), Variant::dateTime(first + 14)},
                                {QStringLiteral("Data_wyplaty"), paid},
                                {QStringLiteral("Data_wyplaty_ZUS"), paid},
                                {QStringLiteral("Data_wyplaty_kor"), paid},
                                {QStringLiteral("X_Indeks"), QByteArray("\1\2\0", 3)}};
        for (const auto &[name, value] : further) {
            std::erase_if(values, [&](const auto &known) { return known.first == name; });
            values.emplace_back(name, value);
        }
        return insert(QStringLiteral("Lista"), values);
    }

    int storePosition(int list, const std::vector<ComponentValue> &components,
                      const std::vector<std::pair<int, double>> &fields = {},
                      SqlParameters charged = {}) const {
        charged.insert(charged.end(), {{QStringLiteral("X_ILista"), list},
                                       {QStringLiteral("X_IPracownik"), employee},
                                       {QStringLiteral("X_IZatrudnienie"), employment}});
        for (const QStringView flag : {u"PodatRyczalt", u"KPodst"})
            if (std::ranges::find(charged, flag, &SqlParameters::value_type::first) == charged.end())
                charged.emplace_back(flag.toString(), false);
        const int position = insert(QStringLiteral("NPOZLIST"), charged);
        for (const ComponentValue &each : components)
            insert(QStringLiteral("POZLSKL"), {{QStringLiteral("X_I_POZL"), position},
                                               {QStringLiteral("X_IP"), each.slot},
                                               {QStringLiteral("X_I_SKL"), each.id},
                                               {QStringLiteral("WW"), each.WW},
                                               {QStringLiteral("WZ"), each.WZ},
                                               {QStringLiteral("NOM"), each.NOM}});
        for (int slot = 1; const auto &[id, value] : fields)
            insert(QStringLiteral("POZLSYS"), {{QStringLiteral("X_I_POZL"), position},
                                               {QStringLiteral("X_IP"), slot++},
                                               {QStringLiteral("X_I_SYS"), id},
                                               {QStringLiteral("WW"), value}});
        return position;
    }

    static int define(QStringView name, int leaveBase) {
        add(*MmDM->SkladnikT, {{u"Nazwa", name.toString()}, {u"Kod_RSK", 51}});
        change(*MmDM->SkladnikT, {{u"Kod_WPU", leaveBase}});
        return MmDM->SkladnikT[u"X_I"].AsInteger();
    }

    static double sum(Money amount) { return amount.toDouble(); }

    int employee = 0, employment = 0;
};
