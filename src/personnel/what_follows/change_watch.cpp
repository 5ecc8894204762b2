#include "personnel/what_follows/change_watch.h"

#include "benefits/benefits_module.h"
#include "hr/plans/employment_tour.h"
#include "personnel/personnel_module.h"
#include "personnel/what_follows/what_follows.h"
#include "platform/system/finally.h"
#include "tables/host_rows.h"
#include "tables/rado_buffer.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// One row of the list, as a table sees it.
struct Watched {
    const StoredValue *value;
    const Cause *cause;
};

// A value that a change has left to be worked out.
struct Due {
    const StoredValue *value = nullptr;
    Reach reach = Reach::employment;
    int employee = 0, employment = 0; // employment 0: the row belongs to the person
    TDateTime since = 0;

    bool isAboutTheSame(const Due &other) const {
        return value == other.value && reach == other.reach && employee == other.employee &&
               employment == other.employment;
    }
};

struct Employment {
    int key = 0;
    TDateTime from = 0;
};

std::vector<Due> due;     // by the change under way
std::vector<Due> waiting; // for the end of an employee's edit, left by earlier ones

// --- Noting what a row changes

std::vector<Watched> causesIn(QStringView table) {
    std::vector<Watched> watched;
    for (const StoredValue &value : storedValues())
        for (const Cause &cause : value.causes)
            if (cause.table.compare(table, Qt::CaseInsensitive) == 0)
                watched.push_back({&value, &cause});
    return watched;
}

// A value of a row that is about to be written or deleted: as it is stored, and as it will be.
struct ColumnChange {
    Variant before, after;

    // A copy is held against its original.
    ColumnChange(const RADOTable &table, QStringView column, bool isCopy = false) {
        const TField *field = table.FindField(column.toString());
        if (!field || field->FieldNo() <= 0)
            return;
        const ado::Recordset &rows = *table.Recordset();
        if (table.State() != TDataSetState::Insert)
            before = rows.valueIn(rows.bookmark(), field->FieldNo() - 1);
        else if (isCopy)
            before = table.Buffer->valueOf(*field);
        if (table.Editing())
            after = rows.value(field->FieldNo() - 1);
    }

    // What a new row leaves empty changes nothing.
    explicit operator bool() const { return before != after && !(isEmpty(before) && isEmpty(after)); }

    TDateTime firstDay() const {
        const TDateTime one = before.toDateTime(), other = after.toDateTime();
        return one == 0 || other == 0 ? std::max(one, other) : std::min(one, other);
    }

private:
    static bool isEmpty(const Variant &value) {
        if (value.holds<QByteArray>())
            return value.toBytes().isEmpty();
        return value.isNull() ||
               (value.holds<QString>() ? value.toString().isEmpty() : value.toDouble() == 0);
    }
};

int keyIn(const RADOTable &table, std::initializer_list<QStringView> columns) {
    for (const QStringView column : columns)
        if (const TField *key = table.FindField(column.toString()); key && !key->IsNull())
            return key->AsInteger();
    return 0;
}

int employmentOf(const RADOTable &table) {
    return table.TableName.compare(u"HISTORIA", Qt::CaseInsensitive) == 0
               ? keyIn(table, {u"X_I"})
               : keyIn(table, {u"X_IAktZatrudnienie", u"X_I_HISTORII", u"X_IHistoria"});
}

int employeeOf(const RADOTable &table, int employment) {
    if (const int employee = keyIn(table, {u"X_IPracownik"}))
        return employee;
    if (employment == PDM->ZatrT[u"X_I"].AsInteger())
        return PDM->ZatrT[u"X_IPracownik"].AsInteger();
    return selectValue(u"SELECT [X_IPracownik] FROM HISTORIA WITH (NOLOCK) WHERE [X_I]=:Employment"_s,
                       {{u"Employment"_s, employment}})
        .toInt();
}

std::vector<Owner> ownersOf(const RADOTable &table, const Cause &cause) {
    if (cause.owners)
        return cause.owners(table, [&](QStringView column) { return ColumnChange(table, column).before; });
    const int employment = employmentOf(table);
    return {{employeeOf(table, employment), employment}};
}

void note(const Due &change) {
    const auto known =
        std::ranges::find_if(due, [&](const Due &each) { return each.isAboutTheSame(change); });
    if (known != due.end()) {
        known->since = std::min(known->since, change.since);
        return;
    }
    if (change.value->remember && std::ranges::find(due, change.value, &Due::value) == due.end())
        change.value->remember(change.since);
    due.push_back(change);
}

// As an annex begins with the terms of the contract before it, and changes only some. One that goes before
// its original is no continuation.
bool goesOnFromOriginal(const RADOTable &table, QStringView since) {
    if (table.State() != TDataSetState::Insert || since.isEmpty() || !table._FromBufInsert || !table.Buffer ||
        !table.Buffer->IsDataInBuffer)
        return false;
    const TField &day = table.FieldByName(since);
    return table.Buffer->valueOf(day).toDateTime() <= day.AsDateTime();
}

void noteChange(const RADOTable &table, std::span<const Watched> causes) {
    for (const auto &[value, cause] : causes) {
        const bool isCopy = goesOnFromOriginal(table, cause->since);
        // The day of a new row says only since when it changes something.
        const auto isChanged = [&, isNew = table.State() == TDataSetState::Insert](QStringView column) {
            return !(isNew && column == cause->since) && ColumnChange(table, column, isCopy);
        };
        if (!cause->columns.isEmpty() && std::ranges::none_of(cause->columns.tokenize(u' '), isChanged))
            continue;
        const TDateTime since = cause->since.isEmpty() ? 0 : ColumnChange(table, cause->since).firstDay();
        if (since == 0 && !cause->since.isEmpty() && table.State() == TDataSetState::Insert)
            continue; // as the empty employment of a new employee
        for (const Owner &owner : ownersOf(table, *cause))
            note({value, cause->reach, owner.employee, owner.employment, std::max(since, owner.since)});
    }
}

// --- Working it out

std::vector<Employment> employmentsOf(int employee) {
    const auto rows = selectRows(u"SELECT [X_I], [Od] FROM HISTORIA WITH (NOLOCK) WHERE "
                                 u"[X_IPracownik]=:Employee AND [AktZatrudnienie]=1 AND "
                                 u"ISNULL([Skasowany],0)=0 ORDER BY [Od], [X_I]"_s,
                                 {{u"Employee"_s, employee}});
    std::vector<Employment> employments;
    for (TDataSet &row = *rows; !row.Eof(); row.Next())
        employments.push_back({row[u"X_I"].AsInteger(), row[u"Od"].AsDateTime()});
    return employments;
}

bool reaches(const Due &change, const Employment &employment, std::span<const Employment> all) {
    if (change.employment == 0 || change.reach == Reach::allEmployments)
        return true;
    if (change.reach == Reach::employment)
        return employment.key == change.employment;
    const auto own = std::ranges::find(all, change.employment, &Employment::key);
    return own != all.end() && employment.from > own->from;
}

// Of the employment on which the tables stand.
void workOut(std::span<const Due> changes) {
    for (const StoredValue &value : storedValues()) {
        std::optional<TDateTime> since;
        for (const Due &change : changes)
            if (change.value == &value)
                since = std::min(since.value_or(change.since), change.since);
        if (since)
            value.workOut(*since);
    }
}

// What is being entered must not be posted by a move to another employment.
bool mayLeaveRows() { return !PDM->PracownikT->Editing() && !PDM->PracownikT->MasterDetailEdited(); }

// False when that has to wait.
bool workOutElsewhere(int employee, int employment, std::span<const Due> changes) {
    if (!mayLeaveRows())
        return false;
    const Finally back([rows = RowPositions(*PDM->PracownikT)] { rows.restore(); });
    EmploymentTour tour;
    if (tour.goTo(employee, employment))
        workOut(changes);
    return true;
}

std::vector<Due> workOutFor(int employee, const std::vector<Due> &changes) {
    std::vector<Due> waiting;
    const std::vector<Employment> all = employmentsOf(employee);
    for (const Employment &employment : all) {
        std::vector<Due> own;
        std::ranges::copy_if(changes, std::back_inserter(own),
                             [&](const Due &change) { return reaches(change, employment, all); });
        if (own.empty())
            continue;
        if (employment.key == PDM->ZatrT[u"X_I"].AsInteger())
            workOut(own);
        else if (!workOutElsewhere(employee, employment.key, own))
            for (Due &change : own) {
                change.employment = employment.key;
                change.reach = Reach::employment;
                waiting.push_back(change);
            }
    }
    return waiting;
}

// Until nothing is left: what is worked out may itself be a cause.
void workOutWhatIsDue() {
    const QScopedValueRollback byRule(TDataSet::RulesAtWork,
                                      TDataSet::RulesAtWork + 1); // nothing is typed in
    std::ranges::copy(waiting, std::back_inserter(due));
    std::vector<Due> stillWaiting;
    while (!due.empty()) {
        std::vector<Due> changes = std::exchange(due, {});
        const auto others =
            std::ranges::stable_partition(changes, [employee = changes.front().employee](const Due &each) {
                return each.employee == employee;
            });
        due.assign(others.begin(), others.end());
        changes.erase(others.begin(), others.end());
        std::ranges::move(workOutFor(changes.front().employee, changes), std::back_inserter(stillWaiting));
    }
    waiting = std::move(stillWaiting);
}

// A program may have made only some of the modules.
bool canWorkOut() { return PDM && dtmTabele && ZDM; }

void changeWithWhatFollows(const RADOTable &table, std::span<const Watched> causes,
                           const std::function<void()> &change) {
    if (!canWorkOut())
        return change();
    static bool isUnderWay = false; // a change writes further rows: what follows needs the last state
    const auto noteAndChange = [&] {
        if (!table.Editing())
            noteChange(table, causes);
        change();
    };
    if (isUnderWay)
        return noteAndChange();
    const QScopedValueRollback outermost(isUnderWay, true);
    const Finally unlessDone([] { due.clear(); });
    bool madeOtherwise = false;
    try {
        noteAndChange();
    } catch (const MadeOtherwise &) {
        madeOtherwise = true;
    }
    workOutWhatIsDue();
    if (madeOtherwise)
        throw MadeOtherwise();
}

} // namespace

void watchCauses(std::span<RADOTable *const> tables) {
    for (RADOTable *each : tables) {
        RADOTable &table = *each;
        const std::vector<Watched> causes = causesIn(table.TableName);
        const bool othersWaitForIt = table.TableName.compare(u"PRACOWNK", Qt::CaseInsensitive) == 0;
        if (causes.empty() && !othersWaitForIt)
            continue;
        table.AroundWrite = [&table, causes, others = table.AroundWrite](const auto &write) {
            if (canWorkOut())
                noteChange(table, causes);
            others ? others(write) : write();
        };
        table.AroundChange = [&table, causes, others = table.AroundChange](const auto &change) {
            others([&] { changeWithWhatFollows(table, causes, change); });
        };
        if (othersWaitForIt)
            table.AfterCancel = [others = table.AfterCancel](TDataSet &row) {
                if (others)
                    others(row);
                if (!waiting.empty())
                    row.AroundChange([] {});
            };
    }
}
