/*
 * Gives tests a register, a list type and helpers that define a list layout, add a list and put an
 * employment on it. The helpers work on the current rows of shared tables, so the order of calls
 * counts: addList comes before enter, and the wanted employment must be current in ZatrT.
 */
#pragma once

#include "payroll/component_slots.h"
#include "payroll/lists/column_index.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/under_contract.h"

// "Nowak" under contract, a register "Płace" and the list table, open. Lists are written as hosts write them.
class WithLists : public UnderContract {
protected:
    void SetUp() override {
        UnderContract::SetUp();
        seriesOfLists = add(*LDM->RejestrT, {{u"Nazwa", QStringLiteral("Płace")}});
        add(*LDM->RodzListT, {{u"Nazwa", QStringLiteral("Zwykła")}});
        LDM->ListaT->Reopen();
    }

    // With these components, then these system fields, in the first slots.
    static int define(const QString &name, const std::vector<int> &components,
                      const std::vector<int> &fields = {}, Values more = {}) {
        // SetUp opens ListaT but not this table, so it is opened here, before the new row.
        const ModuleTable table = LDM->DefListT;
        table->Reopen();
        table->Append();
        // Runs on every way out. If a column or Post throws, the half-filled row is dropped and
        // the next test finds the table out of edit mode.
        const Finally leaveNothingHalfDone([&] { table->Cancel(); });
        table[u"Nazwa"].SetAsString(name);
        fillSlots(components, fields);
        // Applied after the slots, so a caller can also overwrite what fillSlots wrote.
        for (const auto &[column, value] : more)
            table->FieldByName(column).SetValue(value);
        table->Post();
        return table[u"X_I"].AsInteger();
    }
    // Needs DefListT in edit or insert mode, because it writes straight into the current row.
    static void fillSlots(const std::vector<int> &components, const std::vector<int> &fields) {
        std::vector<ListColumn> columns;
        const auto fill = [&](rpOps kind, const std::vector<int> &ids) {
            // Slots are numbered from 1 separately for each kind: two components and one field
            // give component slots 1 and 2 and field slot 1.
            for (int slot = 0; const int id : ids) {
                columns.push_back({kind, ++slot});
                LDM->DefListT->FieldByName(slotField(columns.back())).SetAsInteger(id);
            }
        };
        fill(rpSkladnik, components);
        fill(rpSystemowe, fields);
        // The index lists the columns in display order, components first, and must match the slots
        // just filled.
        LDM->DefListT[u"X_Indeks"].SetAsBytes(indexOfColumns(columns));
    }

    static int addList(TDateTime payment, Values more = {}) {
        const ModuleTable lists = LDM->ListaT;
        lists->Append();
        const Finally leaveNothingHalfDone([&] { lists->Cancel(); });
        lists[u"Data_wyplaty"].SetAsDateTime(payment);
        for (const auto &[column, value] : more)
            lists->FieldByName(column).SetValue(value);
        lists->Post();
        return lists[u"X_I"].AsInteger();
    }

    // Puts the current employment on the current list. Gives the position's X_I.
    static int enter() {
        // The employment may be newer than the rows last read, so they are read again before it is
        // looked up.
        PDM->ZatrAllT->Requery();
        PDM->ZatrAllT->Locate(QStringLiteral("X_I"), PDM->ZatrT[u"X_I"].AsInteger());
        return add(*LDM->PozListT, {});
    }

    int seriesOfLists = 0;
};
