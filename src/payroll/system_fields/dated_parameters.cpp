#include "payroll/system_fields/dated_parameters.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "main/data_file.h"
#include "payroll/definition_tables.h"
#include "payroll/system_fields/missing_parameter.h"
#include "payroll/system_fields/system_field.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/description/upkeep.h"
#include "tables/select/rado_statements.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int freeParameterCount = 20; // P1 to P20

// A new set takes these and the free parameters from the active one; no system field would bring them.
constexpr QStringView carriedColumns[] = {
    u"Kwota_ulgi_roczna", u"Ryczalt_za_dojazdy", u"Dieta",          u"Ryczalt_za_nocleg",
    u"Wychow_dziecka",    u"Najn_emer",          u"Najn_macierz",   u"Wsp_ekwiwalentu",
    u"Min_godz",          u"Przec_wynagr_2",     u"Bazowa_radnego", u"Kwota_wolna_kom_1",
    u"Kwota_wolna_kom_2",
};

TDateTime lastDayOf(int year, int month) { return encodeDate(year, month, daysInMonth(year, month)); }

Money amountOrWarning(const ParameterSet *set, QStringView name, TDateTime day, bool conditional) {
    if (set)
        return (*set)[name];
    const QString warning = u"Brak parametru \"%1\" na dzień %2"_s.arg(name, dateToStr(day));
    if (conditional)
        CondWarnMsg(missingParameterWarning, warning);
    else
        WarningMsg(warning);
    return {};
}

bool holdsAmounts(const TField *field) {
    return field->DataType() == TFieldType::Currency || field->DataType() == TFieldType::BCD ||
           field->DataType() == TFieldType::Float;
}

DatedParameters::ParameterSets byPeriod(DatedParameters::ParameterSets sets) {
    std::ranges::sort(sets, {}, [](const ParameterSet &set) { return std::tuple(set.Od, set.Do, set.X_I); });
    return sets;
}

// The file has a line for each column of the table, and a column for each set.
SqlParameters statutorySet(const std::vector<QStringList> &lines, int number) {
    SqlParameters row;
    for (const QStringList &line : lines) {
        const QString &name = line.first(), cell = line.value(number);
        if (name == u"Od" || name == u"Do")
            row.emplace_back(name, Variant::dateTime(fromQDate(QDate::fromString(cell, Qt::ISODate))));
        else if (!cell.isEmpty())
            row.emplace_back(name, Money::fromText(cell));
    }
    return row;
}

} // namespace

DatedParameters::DatedParameters() {
    ParametrPolaSysT->BeforeOpen = handler(this, &DatedParameters::ParametrPolaSysTBeforeOpen);
    ParametrPolaSysT->OnCalcFields = [this](TDataSet &set) {
        set[u"Aktywny"].SetAsBoolean(!set[u"X_I"].IsNull() && set[u"X_I"].AsInteger() == activeSetIde());
    };
    ParametrPolaSysT->BeforeInsert = [this](TDataSet &) {
        lookForChangedParameters();
        carried = activeParameterSet();
        LastDateDo = carried ? byPeriod(*sets.get()).back().Do : 0;
        if (carried)
            CreateObjects(); // the new set begins with their amounts, not with rates of 0
    };
    ParametrPolaSysT->OnNewRecord = handler(this, &DatedParameters::ParametrPolaSysTNewRecord);
    ParametrPolaSysT->AfterPost = handler(this, &DatedParameters::ParametrPolaSysTAfterPost);
    showAsMark(ParametrPolaSysT[u"Aktywny"]);
}

// --- Look-ups

DatedParameters::ParameterSets DatedParameters::readSets() {
    const auto rows = ParseSQL(u"SELECT * FROM PARAM_PS ORDER BY [Od], [X_I]"_s, ParametrPolaSysT->_Bin, 60);
    std::vector<TField *> amountFields = rows->Fields();
    std::erase_if(amountFields, std::not_fn(holdsAmounts));
    const auto columns = std::make_shared<ParameterSet::Columns>();
    for (const TField *field : amountFields)
        columns->emplace(field->FieldName, columns->size());

    ParameterSets all;
    for (const TDataSet &row = *rows; !row.Eof(); rows->Next()) {
        all.push_back({row[u"X_I"].AsInteger(), row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), columns});
        for (const TField *field : amountFields)
            all.back().amounts.push_back(field->AsCurrency());
    }
    return all;
}

Money DatedParameters::PobierzWartParametru(QStringView Nazwa, TDateTime Data) {
    return amountOrWarning(setOn(*sets.get(), dateOf(Data)), Nazwa, Data, false);
}

Money DatedParameters::PobierzWartParametruOd(QStringView Nazwa, int Year, int Month, bool Cond) {
    const TDateTime day = encodeDate(Year, Month, 1);
    return amountOrWarning(setFrom(*sets.get(), day), Nazwa, day, Cond);
}

Money DatedParameters::PobierzWartParametruDo(QStringView Nazwa, int Year, int Month, bool Cond) {
    const TDateTime day = lastDayOf(Year, Month);
    return amountOrWarning(setUntil(*sets.get(), day), Nazwa, day, Cond);
}

bool DatedParameters::CheckParametryOd(int Year, int Month) {
    return setOn(*sets.get(), encodeDate(Year, Month, 1));
}

bool DatedParameters::CheckParametryDo(int Year, int Month) {
    return setOn(*sets.get(), lastDayOf(Year, Month));
}

QString DatedParameters::PobierzParametr(QStringView nazwa) const {
    const TField *field = ParametrPolaSysT->Active() ? ParametrPolaSysT->FindField(nazwa) : nullptr;
    return field ? field->AsString() : u"0"_s;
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
    const std::vector<QStringList> lines = rowsOfDataFile(u"statutory_parameters.tsv"_s);
    storeFirstRows(*ParametrPolaSysT, int(lines.front().size()) - 1,
                   [&](int number) { return statutorySet(lines, number); });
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
        DefaultActParNum = rado::firstValue(active, {}, table._Bin).value_or(0).toInt();
    upkeep::addColumns(table, {u"Min_godz", u"Kwota_wolna_kom_1", u"Kwota_wolna_kom_2", u"Bazowa_radnego",
                               u"Proc_skladki_Z_lin", u"Przec_wynagr_IV_kw"});
}

void DatedParameters::ParametrPolaSysTNewRecord() {
    if (!ParametrPolaSysT->_FromBufInsert) // a copy has the amounts of its original
        takeAmountsInForce();
    ParametrPolaSysT[u"Od"].SetAsDateTime(
        LastDateDo != 0 ? LastDateDo + 1 : encodeDate(MainVar::mainActYear, MainVar::mainActMonth, 1));
}

void DatedParameters::takeAmountsInForce() {
    for (const std::unique_ptr<TPrzodek> &field : tab_ob) {
        if (!field)
            continue;
        for (const TPole &row : std::span(field->rows()).subspan(TPrzodek::firstParameterRow)) {
            TField *column = ParametrPolaSysT->FindField((*row.key)->key);
            if (row.typ == ParameterKind::amount && column && row.wartosc.amount())
                column->SetAsCurrency(*row.wartosc.amount());
        }
    }
    const auto carry = [this](QStringView name) {
        ParametrPolaSysT->FieldByName(name).SetAsCurrency(carried ? (*carried)[name] : Money());
    };
    std::ranges::for_each(carriedColumns, carry);
    for (int number = 1; number <= freeParameterCount; ++number)
        carry(u"P%1"_s.arg(number));
}

void DatedParameters::ParametrPolaSysTAfterPost() {
    if (ParametrPolaSysT->InsertState)
        endSetBefore(ParametrPolaSysT[u"X_I"].AsInteger());
    updateFields();
}

void DatedParameters::endSetBefore(int newSet) {
    const ParameterSets ordered = byPeriod(*sets.get());
    const auto added = std::ranges::find(ordered, newSet, &ParameterSet::X_I);
    if (added == ordered.end() || added == ordered.begin() || added->Od <= 0)
        return;
    const TableWalk walk(*ParametrPolaSysT);
    if (!ParametrPolaSysT->Locate(u"X_I"_s, std::prev(added)->X_I))
        return;
    ParametrPolaSysT->Edit();
    const Finally giveUp([this] { ParametrPolaSysT->Cancel(); });
    ParametrPolaSysT[u"Do"].SetAsDateTime(added->Od - 1);
    ParametrPolaSysT->Post();
}
