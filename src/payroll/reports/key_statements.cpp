#include "payroll/reports/key_statements.h"

#include "benefits/tables/benefit_kinds.h"
#include "foundation/lib_general.h"
#include "foundation/window_message_numbers.h"
#include "payroll/definition_tables.h"
#include "payroll/pay_component_module.h"
#include "platform/system/window_messages.h"
#include "tables/description/code_sample.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/tables/day_codes.h"
#include "worktime/worktime_module.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

constexpr int rightsOnKeyStatement = 1; // RODZAJ of UPRZEST
constexpr int firstBenefitKind = 100;   // X_I_DNI; below it the kinds of days, from 1
constexpr int namedBenefitKinds = 13;   // the first ones of their list
constexpr int inNominalHours = 127;     // X_I_GODZ; below 100 the rows of the work card

constexpr int highestSoughtCode = 999, noCode = 32767;

constexpr std::pair<QStringView, int> newKeyStatement[] = {
    {u"Forma_wydruku", 0}, {u"Orientacja", 0},     {u"Ilosc_kolumn_tabeli", 8},
    {u"Ilosc_kolumn", 3},  {u"Podzial", 1},        {u"Szerokosc_opisu", 50},
    {u"Inne", 1},          {u"Pomin_puste", true}, {u"Naglowki", false},
    {u"Wg1", false},       {u"Wg2", false},        {u"Wg3", false},
    {u"Wg4", false},       {u"Wg5", false},
};

QString nameOfDays(int kind, const QString &otherwise) {
    if (kind < firstBenefitKind) {
        const auto named = std::span(tables::dayNames).first(tables::dayNames.size() - 1); // those in a row
        return kind <= std::ssize(named) ? named[size_t(kind - 1)].text.toString() : QString();
    }
    for (const tables::Code &benefit : std::span(tables::benefitKinds).first(namedBenefitKinds))
        if (benefit.value == kind - firstBenefitKind)
            return benefit.text.toString();
    return otherwise;
}

QString nameOfCardRow(int row) {
    if (arrNazwy.empty() && dtmTabele)
        dtmTabele->WczytajParametry();
    return row <= std::ssize(arrNazwy) ? arrNazwy[size_t(row - 1)] : QString();
}

} // namespace

KeyStatements::KeyStatements() {
    KluczT->LoadDetailsAfterPost = true;
    KluczT->AfterOpen = [this](TDataSet &) {
        PozKluczT->Reopen();
        RightsKluczT->Reopen();
        FilterKluczT->Reopen();
    };
    KluczT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        for (const auto &[name, value] : newKeyStatement)
            KluczT->FieldByName(name).SetValue(value);
    }});
    KluczT->BeforeDelete = [this](TDataSet &) { deleteRowsOfMaster(*PozKluczT); };
    KluczT->AfterScroll = tellsWindow(*KluczT, keyStatementScrolledMessage);
    RightsKluczT->OnNewRecord = [this](TDataSet &) {
        RightsKluczT[u"RODZAJ"].SetAsInteger(rightsOnKeyStatement);
    };
    bindKeyColumns();
    bindKeyFilters();
}

void KeyStatements::bindKeyColumns() {
    PozKluczT->BeforeOpen = [this](TDataSet &) {
        placeDefinitions(*PozKluczT, KluczT);
        if (!PozKluczT->PermissionDeny())
            changeRows(databaseOf(*PozKluczT),
                       u"DELETE FROM POZKLUCZ WHERE [X_I_DEFKLUCZ] NOT IN (SELECT [X_I] FROM KLUCZE)"_s);
    };
    PozKluczT->BeforeInsert = [this](TDataSet &) {
        if (InKrtKlucz)
            throw AbortException();
    };
    PozKluczT->OnCalcFields = [this](TDataSet &) {
        if (SkladnikT->Active() && PolaSysT->Active())
            PozKluczT[u"Nazwa"].SetAsString(nameOfKeyColumn());
    };
}

void KeyStatements::bindKeyFilters() {
    const auto tellWindow = [this](auto &) {
        sendWindowMessage(KluczT->_LFormHandle, keyFilterChangedMessage);
    };
    FilterKluczT->AfterScroll = tellWindow;
    FilterKluczT[u"TABLENAME"].OnChange = PolaT[u"Pole"].OnChange = tellWindow;
    FilterKluczT->AfterOpen = [this](TDataSet &) { PolaT->Reopen(); };
    FilterKluczT->BeforePost = [this](TDataSet &) {
        if (PolaT->Editing())
            PolaT->Post();
    };
    PolaT->AfterPost = PolaT->AfterDelete = handler(this, &KeyStatements::CodeFilter);
}

// Each source that applies replaces the ones before it.
QString KeyStatements::nameOfKeyColumn() {
    QString name;
    const auto takeComponent = [&](const TField &source) {
        if (const auto component = MmDM->component(source.AsInteger()))
            name = component->Nazwa;
    };
    takeComponent(PozKluczT[u"X_I_SKL"]);
    if (const int field = PozKluczT[u"X_I_SYS"].AsInteger(); field > 0)
        name = MmDM->nameOfField(field);
    takeComponent(PozKluczT[u"X_I_ANG"]);
    takeComponent(PozKluczT[u"X_I_DAN"]);
    const int days = PozKluczT[u"X_I_DNI"].AsInteger(), hours = PozKluczT[u"X_I_GODZ"].AsInteger();
    if (days > 0)
        name = nameOfDays(days, name) + (hours == inNominalHours ? u" (ngp)"_s : QString());
    if (hours >= 1 && hours <= 99)
        name = nameOfCardRow(hours);
    if (const QString column = PozKluczT[u"X_KAD_POLE"].AsString(); !column.isEmpty())
        name = u"%1 [%2]"_s.arg(column, PozKluczT[u"X_KAD_TABLE"].AsString());
    return name;
}

// The search goes on past the gaps between codes. A text that none of them has becomes a number that is no
// code.
int KeyStatements::codeShownAs(const TField &column, const QString &text) {
    const CodeSample sample(*TempT, column);
    int firstWrong = noCode;
    for (int code = 0; code <= highestSoughtCode; ++code) {
        const std::optional<QString> shown = sample.textOf(code);
        if (shown == text)
            return code;
        if (!shown || *shown == u"<błędna wartość>")
            firstWrong = std::min(firstWrong, code);
    }
    return firstWrong;
}

void KeyStatements::CodeFilter() {
    const RADOTable *filtered = RADOTable::FindTableByName(FilterKluczT[u"TABLENAME"].AsString());
    if (!filtered)
        return;
    QString filter;
    const auto conditions = selectRows(
        databaseOf(*PolaT), u"SELECT * FROM CODEFLTKLUCZ WHERE [X_IFiltr]=:Filter ORDER BY [X_I]"_s,
        {{u"Filter"_s, FilterKluczT[u"X_I"].Value()}});
    for (const TDataSet &row : conditions) {
        const TField *column = FieldByDisplayLabel(*filtered, row[u"Pole"].AsString());
        if (!column)
            continue;
        QString value = row[u"Wart"].AsString();
        if (column->DataType() == TFieldType::SmallInt && column->OnGetText)
            value = QString::number(codeShownAs(*column, value));
        filter +=
            u" %1 [%2]%3%4"_s.arg(row[u"Op2"].AsString(), column->FieldName, row[u"Op"].AsString(), value);
    }
    static const QRegularExpression firstConnector(u"^ *(and |or )?"_s,
                                                   QRegularExpression::CaseInsensitiveOption);
    filter.remove(firstConnector);
    if (filter.isEmpty() && FilterKluczT[u"FILTER"].AsString().isEmpty())
        return;
    if (!FilterKluczT->Editing())
        FilterKluczT->Edit();
    FilterKluczT[u"FILTER"].SetAsString(filter);
}
