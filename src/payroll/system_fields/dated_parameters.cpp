#include "payroll/system_fields/dated_parameters.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "payroll/definition_tables.h"
#include "payroll/system_fields/missing_parameter.h"
#include "payroll/system_fields/statutory_sets.h"
#include "payroll/system_fields/system_field.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/typed_in.h"

using namespace Qt::StringLiterals;

namespace {

TDateTime lastDayOf(int year, int month) { return encodeDate(year, month, daysInMonth(year, month)); }

bool holdsAmounts(const TField *field) {
    return field->DataType() == TFieldType::Currency || field->DataType() == TFieldType::BCD ||
           field->DataType() == TFieldType::Float;
}

// A new set continues the latest one, so it begins after that.
TDateTime startAfter(const ParameterSet *latest) {
    const TDateTime start = latest && latest->Do != 0
                                ? latest->Do + 1
                                : encodeDate(MainVar::mainActYear, MainVar::mainActMonth, 1);
    if (!latest || latest->Od < start)
        return start;
    const DateParts begun = decodeDate(latest->Od);
    return addMonths(encodeDate(begun.year, begun.month, 1), 1);
}

void propose(RADOTable &table, const ParameterSet &set) {
    for (const auto &[name, place] : *set.columns)
        if (TField *column = table.FindField(name); column && !wasTypedIn(*column))
            column->SetAsCurrency(set.amounts[place]);
}

void endSet(RADOTable &table, int set, TDateTime end) {
    const TableWalk walk(table);
    if (!table.Locate(u"X_I"_s, set))
        return;
    table.Edit();
    const Finally giveUp([&] { table.Cancel(); });
    if (end == 0)
        table[u"Do"].Clear();
    else
        table[u"Do"].SetAsDateTime(end);
    table.Post();
}

// The set before a deleted one had ended for it, and holds on in its place.
struct Successor {
    int set = 0;
    TDateTime end = 0;
};

Successor successorOf(int deleted, const DatedParameters::ParameterSets &all) {
    const auto set = std::ranges::find(all, deleted, &ParameterSet::X_I);
    if (set == all.end() || set == all.begin() || !set->covers(set->Od))
        return {};
    const ParameterSet &before = *std::prev(set);
    return before.Do + 1 == set->Od ? Successor{before.X_I, set->Do} : Successor();
}

} // namespace

DatedParameters::DatedParameters() {
    ParametrPolaSysT->BeforeOpen = handler(this, &DatedParameters::ParametrPolaSysTBeforeOpen);
    ParametrPolaSysT->OnCalcFields = [this](TDataSet &set) {
        set[u"Aktywny"].SetAsBoolean(!set[u"X_I"].IsNull() && set[u"X_I"].AsInteger() == activeSetIde());
    };
    ParametrPolaSysT->BeforeInsert = [this](TDataSet &) {
        lookForChangedParameters();
        const std::shared_ptr<const ParameterSets> &all = sets.get();
        latest = all->empty() ? nullptr : std::shared_ptr<const ParameterSet>(all, &all->back());
    };
    ParametrPolaSysT->OnNewRecord = handler(this, &DatedParameters::ParametrPolaSysTNewRecord);
    for (TField *field : ParametrPolaSysT->Fields())
        if (holdsAmounts(field))
            field->OnChange = noteChange;
    ParametrPolaSysT[u"Od"].OnChange = [this](const TField &start) {
        if (ParametrPolaSysT->State() == TDataSetState::Insert && latest)
            propose(*ParametrPolaSysT, *setOn(start.AsDateTime()));
    };
    ParametrPolaSysT->AfterPost = handler(this, &DatedParameters::ParametrPolaSysTAfterPost);
    const auto successor = std::make_shared<Successor>();
    ParametrPolaSysT->BeforeDelete = [this, successor](TDataSet &set) {
        sets.lookAtCounter();
        *successor = successorOf(set[u"X_I"].AsInteger(), *sets.get());
    };
    ParametrPolaSysT->AfterDelete = [this, successor](TDataSet &) {
        if (const auto [set, end] = std::exchange(*successor, {}); set != 0)
            endSet(*ParametrPolaSysT, set, end);
    };
    showAsMark(ParametrPolaSysT[u"Aktywny"]);
}

// --- Look-ups

DatedParameters::ParameterSets DatedParameters::readSets() {
    const auto rows =
        selectRows(databaseOf(*ParametrPolaSysT), u"SELECT * FROM PARAM_PS ORDER BY [Od], [X_I]"_s);
    std::vector<TField *> amountFields = rows->Fields();
    std::erase_if(amountFields, std::not_fn(holdsAmounts));
    const auto columns = std::make_shared<ParameterSet::Columns>();
    for (const TField *field : amountFields)
        columns->emplace(field->FieldName, columns->size());

    ParameterSets all;
    for (const TDataSet &row : rows) {
        all.push_back({row[u"X_I"].AsInteger(), row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), columns});
        for (const TField *field : amountFields)
            all.back().amounts.push_back(field->AsCurrency());
    }
    for (size_t next = 1; next < all.size(); ++next)
        if (all[next - 1].Do == 0) // it held until the next one began
            all[next - 1].Do = all[next].Od - 1;
    return all;
}

std::shared_ptr<const ParameterSet> DatedParameters::setOn(TDateTime day) {
    const std::shared_ptr<const ParameterSets> all = sets.get();
    return {all, setInForce(*all, dateOf(day))};
}

Money DatedParameters::amountOn(QStringView column, TDateTime day, bool conditional) {
    const std::shared_ptr<const ParameterSet> set = setOn(day);
    if (!set || !set->covers(dateOf(day)))
        tellOfMissingSet([&] {
            const QString warning = u"Brak parametru \"%1\" na dzień %2"_s.arg(column, dateToStr(day));
            conditional ? void(CondWarnMsg(missingParameterWarning, warning)) : WarningMsg(warning);
        });
    return set ? (*set)[column] : Money();
}

Money DatedParameters::PobierzWartParametru(QStringView Nazwa, TDateTime Data) {
    return amountOn(Nazwa, Data, false);
}

Money DatedParameters::PobierzWartParametruOd(QStringView Nazwa, int Year, int Month, bool Cond) {
    return amountOn(Nazwa, encodeDate(Year, Month, 1), Cond);
}

Money DatedParameters::PobierzWartParametruDo(QStringView Nazwa, int Year, int Month, bool Cond) {
    return amountOn(Nazwa, lastDayOf(Year, Month), Cond);
}

bool DatedParameters::isCovered(TDateTime day) {
    const std::shared_ptr<const ParameterSet> set = setOn(day);
    return set && set->covers(dateOf(day));
}

bool DatedParameters::CheckParametryOd(int Year, int Month) { return isCovered(encodeDate(Year, Month, 1)); }
bool DatedParameters::CheckParametryDo(int Year, int Month) { return isCovered(lastDayOf(Year, Month)); }

QString DatedParameters::PobierzParametr(QStringView nazwa) const {
    const TField *field = ParametrPolaSysT->Active() ? ParametrPolaSysT->FindField(nazwa) : nullptr;
    return field ? field->AsString() : u"0"_s;
}

// --- Missing sets

void DatedParameters::tellOfMissingSet(const std::function<void()> &tell) {
    if (computedList == 0 || std::exchange(*listToldOf, computedList) != computedList)
        tell();
}

void DatedParameters::warnUnlessCovered(TDateTime payment) {
    if (const auto set = setOn(payment); set && !set->covers(dateOf(payment)))
        tellOfMissingSet([&] {
            CondWarnMsg(missingParameterWarning,
                        u"Brak zestawu parametrów na dzień %1. Przyjęto parametry obowiązujące od %2"_s.arg(
                            dateToStr(payment), dateToStr(set->Od)));
        });
}

// --- The active set and the system fields

int DatedParameters::activeSetIde() {
    constexpr int notSet = -1;
    const QString section = u"Parametry"_s, key = u"Aktywny"_s;
    const int ofUser = DM->ReadUserIniInt(section, key, notSet);
    return ofUser != notSet ? ofUser : DM->ReadProgramIniInt(section, key, DefaultActParNum);
}

std::shared_ptr<const ParameterSet> DatedParameters::activeParameterSet() {
    const std::shared_ptr<const ParameterSets> all = sets.get();
    if (all->empty())
        return nullptr;
    const auto active = std::ranges::find(*all, activeSetIde(), &ParameterSet::X_I);
    return {all, active == all->end() ? &all->back() : &*active};
}

void DatedParameters::passToFields(const ParameterSet &set) {
    for (const auto &[name, place] : *set.columns)
        if (const std::optional<ParameterKey> key = ParameterKey::named(name))
            ZapiszParametr(*key, set.amounts[place], 0);
    setOfFields = set;
}

void DatedParameters::updateFields() {
    if (!_ObjectsCreated)
        return;
    const std::shared_ptr<const ParameterSets> all = sets.get();
    const auto stored = std::ranges::find(*all, setOfFields.X_I, &ParameterSet::X_I);
    if (stored != all->end() && stored->amounts != setOfFields.amounts)
        passToFields(*stored);
}

void DatedParameters::lookForChangedParameters() {
    sets.lookAtCounter();
    updateFields();
}

void DatedParameters::prepareParameterSets() {
    sets.lookAtCounter();
    if (!sets.get()->empty() || ParametrPolaSysT->Editing())
        return;
    storeFirstRows(*ParametrPolaSysT, 1, [year = decodeDate(today()).year](int) {
        return SqlParameters{{u"Od"_s, Variant::dateTime(encodeDate(year, 1, 1))},
                             {u"Do"_s, Variant::dateTime(encodeDate(year, 12, 31))}};
    });
}

void DatedParameters::storeParameters(int set, const std::vector<std::pair<QString, Money>> &columns) {
    const TableWalk walk(*ParametrPolaSysT);
    if (columns.empty() || !ParametrPolaSysT->Locate(u"X_I"_s, set, {}, true))
        return;
    ParametrPolaSysT->Edit();
    const Finally giveUp([this] { ParametrPolaSysT->Cancel(); });
    for (const auto &[name, amount] : columns)
        if (TField *field = ParametrPolaSysT->FindField(name))
            field->SetAsCurrency(amount);
    ParametrPolaSysT->Post();
}

void DatedParameters::storeStatutorySets() {
    RADOTable &table = *ParametrPolaSysT;
    table.ForceReopen(); // which puts it into the database of the connected firm's definitions
    bool isChanged = false;
    inTransaction(table._Bin, [&] {
        const auto stored = selectRows(databaseOf(table), u"SELECT * FROM PARAM_PS ORDER BY [Od], [X_I]"_s);
        for (const auto &[set, columns] : amountsKnownSince(*stored)) {
            updateRow(table, set, columns);
            isChanged = true;
        }
        sets.forget(); // another program may have added them meanwhile
        const std::shared_ptr<const ParameterSets> all = sets.get();
        for (const SqlParameters &row : statutorySetsAfter(all->empty() ? nullptr : &all->back())) {
            insertUnstamped(table, row);
            isChanged = true;
        }
    });
    if (isChanged)
        showChanges(table);
}

// --- The table

void DatedParameters::ParametrPolaSysTBeforeOpen() {
    RADOTable &table = *ParametrPolaSysT;
    placeDefinitions(table);
    // Before the sets had keys, a stored column marked the active one.
    const bool marked = upkeep::addColumn(table, u"X_I") && table.FieldExists(u"Aktywny"_s, false);
    const QString active = marked ? u"SELECT TOP 1 [X_I] FROM PARAM_PS WHERE [Aktywny]=1 ORDER BY [X_I]"_s
                                  : u"SELECT TOP 1 [X_I] FROM PARAM_PS ORDER BY [Od] DESC, [X_I] DESC"_s;
    if (!table.PermissionDeny())
        DefaultActParNum = selectValue(databaseOf(table), active).toInt();
    upkeep::addColumns(table);
}

void DatedParameters::ParametrPolaSysTNewRecord() {
    const TDateTime start = startAfter(latest.get());
    if (ParametrPolaSysT->_FromBufInsert)
        latest.reset(); // a copy has the amounts of its original
    ParametrPolaSysT[u"Od"].SetAsDateTime(start);
    ParametrPolaSysT[u"Do"].Clear(); // the end of the original would lie before the start of the copy
}

void DatedParameters::ParametrPolaSysTAfterPost() {
    if (ParametrPolaSysT->InsertState)
        endSetBefore(ParametrPolaSysT[u"X_I"].AsInteger());
    updateFields();
}

void DatedParameters::endSetBefore(int newSet) {
    const std::shared_ptr<const ParameterSets> all = sets.get();
    const auto added = std::ranges::find(*all, newSet, &ParameterSet::X_I);
    if (added != all->end() && added != all->begin() && added->Od > 0)
        endSet(*ParametrPolaSysT, std::prev(added)->X_I, added->Od - 1);
}
