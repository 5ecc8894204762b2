#pragma once

#include "foundation/sql_helpers.h"
#include "interface/r_api_tables.h"
#include "modules/session.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"

#include <gmock/gmock.h>

inline TDateTime day(int year, int month, int dayOfMonth) { return encodeDate(year, month, dayOfMonth); }

// Values for the fields of a row, assigned in this order. Dates are plain numbers.
using Values = std::initializer_list<std::pair<QStringView, Variant>>;

// A session in which "PRACOWNICY" is open, for tests of all that hangs on an employee. Rows are written
// through the components, so with all rules; a refusal is thrown.
class Staff : public Session {
protected:
    void SetUp() override {
        Session::SetUp();
        ASSERT_NE(RApi::OpenTable(QStringLiteral("PRACOWNICY"), false), 0)
            << MainVar::mainLastError.toStdString();
    }

    // A new employee with the rows that everybody gets. The tables stand on him and on his main employment,
    // which has no dates yet. Gives his X_I.
    static int hire(QStringView surname = u"Nowak", QStringView givenName = u"Anna") {
        return add(*PDM->PracownikT, {{u"Nazwisko", surname.toString()}, {u"Imie", givenName.toString()}});
    }

    // Dates the current employment, as its contracts would; without an end it is open. Gives its X_I.
    static int employ(TDateTime from, TDateTime to = 0) {
        change(*PDM->ZatrT, {{u"Od", from}, {u"Do", to != 0 ? Variant(to) : Variant()}});
        return PDM->ZatrT[u"X_I"].AsInteger();
    }

    // Gives the new row's X_I, where it has one.
    static int add(RADOTable &table, Values values) {
        table.Reopen();
        table.Insert();
        store(table, values);
        return table.FindField(u"X_I") ? table[u"X_I"].AsInteger() : 0;
    }

    static void change(RADOTable &table, Values values) {
        table.Edit();
        store(table, values);
    }

    // Why the work was refused: the text of its failure, or of a silent abort what was reported before it.
    // Empty when it was done.
    static QString refusalOf(const std::function<void()> &work) {
        MainVar::mainLastError.clear();
        try {
            work();
            return {};
        } catch (const AbortException &abort) {
            return MainVar::mainLastError.isEmpty() ? abort.message() : MainVar::mainLastError;
        } catch (const Exception &failure) {
            return failure.message();
        }
    }

    // What the company's database holds: each row as its values joined by "|".
    static QStringList stored(const QString &select) {
        QStringList rows;
        for (const auto query = ParseSQL(select, false, 60); !query->Eof(); query->Next()) {
            QStringList values;
            for (const TField *field : query->Fields())
                values += field->DataType() == TFieldType::Boolean ? QString::number(field->AsBoolean())
                                                                   : field->AsString();
            rows += values.join(u'|');
        }
        return rows;
    }

    // Another user is editing that row of the database's table.
    static void lockByAnotherUser(QStringView table, int key) {
        ExecQuery(QStringLiteral("INSERT INTO LOCKS (X_IDE, X_TABLENAME, X_IUSER, X_USER, X_FIRMIDE) "
                                 "VALUES (%1, '%2', 2, 'EWA', 1)")
                      .arg(QString::number(key), table),
                  true, 60);
    }

private:
    static void store(RADOTable &table, Values values) {
        const Finally leaveNothingHalfDone([&] { table.Cancel(); });
        for (const auto &[name, value] : values)
            table.FieldByName(name).SetValue(value);
        table.Post();
    }
};
