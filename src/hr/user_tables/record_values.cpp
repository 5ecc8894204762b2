#include "hr/user_tables/record_values.h"

#include "foundation/main_var.h"
#include "platform/dataset/data_source.h"
#include "platform/system/finally.h"
#include "tables/rado_table.h"
#include "tables/record_masters.h"
#include "tables/rows_by_sql.h"
#include "tables/user_defined/user_questions.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int windowOfNobody = -1; // no window gets this number, so messages to it go nowhere

// The user's number takes its place first: a value of the record may hold the same letters.
std::optional<Variant> valueOf(RADOTable &table, const QString &definition) {
    const QString statement =
        table.ParseUserObject(QString(definition).replace(u"<NOW>"_s, QString::number(MainVar::mainUserIde)));
    return findValue(rado::isWholeStatement(definition) ? statement : u"select "_s + statement);
}

// Rules of a work card's rows look at the days in the card buffers.
void readCardMonth(RADOTable &master, int day) {
    if (!dtmTabele || &master != dtmTabele->tblKartaPracy)
        return;
    const CardMonth month = {master[u"ROK"].AsInteger(), master[u"MIESIAC"].AsInteger()};
    setCardMonth(month);
    dtmTabele->ZerujMiesiac(month.year, month.month);
    dtmTabele->CzytajMiesiac(month.year, month.month);
    if (day > 0)
        dtmTabele->GetECP(day);
}

RADOTable *masterSavedWith(const RADOTable &table) {
    if (const TDataSource *link = table.VirtualMasterSource)
        return dynamic_cast<RADOTable *>(link->DataSet());
    RADOTable *master = table.MasterTable();
    return table._CustomMasterDetail && master && master->_AutoTransact ? master : nullptr;
}

// Nobody is there to be asked. A refused change is cancelled, and says why it was refused.
void changeUnasked(RADOTable &table, const std::function<void()> &change) {
    const QScopedValueRollback post(table._BeforePostConfirmation, false),
        cancel(table._BeforeCancelConfirmation, false), reasons(table.IsFormActive, true);
    const Finally leaveNothingHalfDone([&] { table.Cancel(); });
    table.Edit();
    change();
    if (table.Editing())
        table.Post();
}

void goBackTo(RADOTable &table, int key) {
    if (!table.Locate(table.PrimaryKeyField, key))
        throw Exception(u"Ten rekord został usunięty przez innego użytkownika"_s);
}

// Read only now that the record is locked: another user may have changed it a moment ago. All are read before
// the first is stored, so each definition sees the record as it was.
void assignNewValues(RADOTable &table, const std::vector<NewValue> &values) {
    std::vector<std::pair<QString, Variant>> found;
    for (const auto &[column, definition] : values)
        if (const auto value = definition.isEmpty() ? std::nullopt : valueOf(table, definition))
            found.emplace_back(column, *value);
    for (const auto &[column, value] : found)
        rado::storeUserValue(table.FieldByName(column), value);
}

void changeWithMaster(RADOTable &master, RADOTable &table, int key, ChangeBy how,
                      const std::function<void()> &change) {
    const int window = how == ChangeBy::workflow ? windowOfNobody : 0;
    const auto shownIn = [&](const RADOTable &each) {
        return each._LFormHandle ? each._LFormHandle : window;
    };
    const QScopedValueRollback own(table._LFormHandle, shownIn(table)),
        masters(master._LFormHandle, shownIn(master));
    changeUnasked(master, [&] {
        goBackTo(table, key); // the master's rows may have been read again
        change();
    });
}

} // namespace

bool storeNewValues(RADOTable &table, int key, const std::vector<NewValue> &values, ChangeBy how) {
    const auto change = [&] {
        // It is a user's change like any other, so whatever refuses those refuses it.
        const QScopedValueRollback byUser(TDataSet::RulesAtWork, 0);
        changeUnasked(table, [&] { assignNewValues(table, values); });
    };
    const auto store = [&] {
        const QScopedValueRollback keepsHistory(table.InAction, how == ChangeBy::action);
        if (RADOTable *master = masterSavedWith(table))
            changeWithMaster(*master, table, key, how, change);
        else
            change();
    };
    return atRecord(table, key, store, readCardMonth);
}
