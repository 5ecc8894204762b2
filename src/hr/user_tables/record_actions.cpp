#include "hr/user_tables/record_actions.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/reported_reason.h"
#include "hr/statements/stored_statements.h"
#include "hr/user_tables/record_values.h"
#include "main/data.h"
#include "main/rights/right_tables.h"
#include "platform/system/finally.h"
#include "tables/record_masters.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/user_defined/user_questions.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// A failure whose text says all.
struct Refusal : Exception {
    using Exception::Exception;
};

// The answer of the work, false when it fails. An action that is only checked leaves no word behind.
bool reportingFailure(bool silent, const std::function<bool()> &work) {
    const QString former = std::exchange(mainLastError, {});
    const Finally keep([&] {
        if (silent || mainLastError.isEmpty())
            mainLastError = former;
    });
    const auto failed = [&](const QString &text) {
        if (!silent)
            ErrorMsg(text);
        return false;
    };
    try {
        return work();
    } catch (const Refusal &refusal) {
        return failed(refusal.message());
    } catch (const Exception &failure) {
        return failed(u"Problem z wykonaniem żądanej akcji (%1)"_s.arg(reasonLeftByRule(failure.message())));
    }
}

void requireRow(const TDataSet &action) {
    if (action.IsEmpty())
        throw Refusal(u"Nie można zlokalizować żądanej akcji"_s);
}

RADOTable &tableOfAction(const QString &outwardName) {
    if (RADOTable *table = RADOTable::FindTableByName(outwardName))
        return *table;
    throw Refusal(u"Nie można zlokalizować tabeli żądanej akcji"_s);
}

using ColumnPair = std::pair<QString, QString>; // of the action: which column to set, and its new value
void changeRecord(RADOTable &table, int key, const TDataSet &action,
                  std::initializer_list<ColumnPair> columns, ChangeBy how) {
    std::vector<NewValue> values;
    for (const auto &[column, value] : columns)
        values.push_back({action.FieldByName(column).AsString(), action.FieldByName(value).AsString()});
    if (!storeNewValues(table, key, values, how))
        throw Refusal(u"Problem z odnalezieniem właściwego rekordu"_s);
}

// Definitions may name it in brackets, as statements do.
const TField &keyField(const RADOTable &table, const QString &name) {
    const TField *plain = table.FindField(name);
    return plain ? *plain : table.FieldByName(name.mid(1).chopped(1));
}

// About the record where the author wrote only a condition. One that the server refuses doesn't hold.
bool conditionHolds(RADOTable &row, const RADOTable &target, int key, const QString &condition) {
    if (condition.isEmpty())
        return true;
    try {
        const QString expanded = row.ParseUserObject(condition);
        if (rado::isWholeStatement(condition))
            return findValue(expanded).has_value();
        return findValue(databaseOf(target), u"select 1 from %1 WITH (NOLOCK) where %2=%3 and (%4)"_s.arg(
                                                 rado::nameInSql(target), bracketed(target.PrimaryKeyField),
                                                 QString::number(key), expanded))
            .has_value();
    } catch (const Exception &) {
        return false;
    }
}

void withWindowsDetached(const std::function<void()> &work) {
    DM->AllDisableLFormBM();
    const Finally reattach([] { DM->AllEnableLFormBM(); });
    work();
}

} // namespace

// --- Actions of stored statements

std::unique_ptr<TADOQuery> RecordActions::actionOfStatement(const QString &name) {
    for (RADOTable *table : {tblActZest, tblRightsZest}) // where they lie is known once they have been opened
        if (!table->Active())
            table->Reopen();
    return selectRows(databaseOf(*tblActZest),
                      u"SELECT * FROM ACTZEST WITH (NOLOCK) WHERE [X_I_ZEST]=:Statement AND [NAZWA]=:Name"_s,
                      {{u"Statement"_s, tblZestawienia[u"X_I"].AsInteger()}, {u"Name"_s, name}});
}

// A statement that names no group is open to all.
void RecordActions::requireRightToStatement() {
    if (mainUserIde <= Users::adminIde || mainUserRightsName == rights::administrators)
        return;
    const std::vector<int> groups = selectNumbers(
        databaseOf(*tblRightsZest),
        u"SELECT [X_I_GRUPY] FROM UPRZESTSQL WITH (NOLOCK) WHERE [X_I_ZEST]=:Statement AND [RODZAJ]=:Kind"_s,
        {{u"Statement"_s, tblZestawienia[u"X_I"].AsInteger()}, {u"Kind"_s, rightToStatement}});
    if (!groups.empty() && std::ranges::count(groups, mainUserRights) == 0)
        throw Exception(u"Nie masz praw do tego zestawienia SQL"_s);
}

bool RecordActions::AkcjeClick(RADOTable &Table, const QString &Nazwa, bool Check, bool DisableAll) {
    return reportingFailure(Check, [&] {
        const auto action = actionOfStatement(Nazwa);
        requireRow(*action);
        requireRightToStatement();
        const auto text = [&](const QString &column) { return action->FieldByName(column).AsString(); };
        RADOTable &target = tableOfAction(text(u"TABLENAME"_s));
        const Variant key = keyField(Table, text(u"KEY"_s)).Value();
        if (key.isNull())
            return false;
        const bool applies = conditionHolds(Table, target, key.toInt(), text(u"CONDITION"_s));
        if (Check)
            return applies;

        const Finally showChange([&] { Table._Requery(false, true, true); });
        const auto change = [&] {
            changeRecord(target, key.toInt(), *action,
                         {{u"FIELDNAME"_s, u"VALUE"_s},
                          {u"FIELDNAME2"_s, u"VALUE2"_s},
                          {u"FIELDNAME3"_s, u"VALUE3"_s}},
                         ChangeBy::action);
        };
        if (applies)
            DisableAll ? withWindowsDetached(change) : change();
        return applies;
    });
}

// --- Positions of workflow actions

bool RecordActions::PozUserActionClick(int PozUserActionIde, int Ide) {
    return reportingFailure(false, [&] {
        mainPozUserActionIde = PozUserActionIde;
        const Finally over([] { mainPozUserActionIde = 0; });
        for (RADOTable *table : {DM->UserActionsT, DM->PozUserActsT}) // a firm may keep its own
            if (!table->Active())
                table->Reopen();
        const auto position = selectRows(
            databaseOf(*DM->PozUserActsT),
            u"SELECT o.[Tabela], po.[Pole_1], po.[Pole_2], po.[Pole_3], po.[Wartosc_1], po.[Wartosc_2], "
            u"po.[Wartosc_3] FROM POZOBIEGDOK po WITH (NOLOCK) LEFT JOIN OBIEGDOK o ON "
            u"o.[X_I]=po.[X_IAction] "
            u"WHERE po.[X_I]=:Position"_s,
            {{u"Position"_s, PozUserActionIde}});
        requireRow(*position);
        RADOTable &target = tableOfAction(position->FieldByName(u"Tabela").AsString());
        const auto change = [&] {
            withWindowsDetached([&] {
                changeRecord(target, Ide, *position,
                             {{u"Pole_1"_s, u"Wartosc_1"_s},
                              {u"Pole_2"_s, u"Wartosc_2"_s},
                              {u"Pole_3"_s, u"Wartosc_3"_s}},
                             ChangeBy::workflow);
            });
        };
        if (dtmTabele && hangsOn(&target, *dtmTabele->tblKartaPracy))
            dtmTabele->besideCardMonth(change); // the host goes on with his card
        else
            change();
        return true;
    });
}
