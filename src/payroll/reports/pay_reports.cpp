#include "payroll/reports/pay_reports.h"

#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "payroll/components/component_definition.h"
#include "payroll/definition_tables.h"
#include "payroll/pay_list_module.h"
#include "platform/system/window_messages.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int firstSummaryCount = 16;
constexpr int componentItem = 0; // RODZAJ of an item
constexpr int tabularForm = 1;   // Forma

void bindReport(RADOTable &report, int scrolledMessage, int postedMessage) {
    showAsMark(report[u"Pokazywac"]);
    report.AfterScroll = tellsWindow(report, scrolledMessage);
    report.AfterPost = [&report, postedMessage](TDataSet &) {
        sendWindowMessage(report._LFormHandle, postedMessage);
        if (LDM)
            LDM->ResetKolSkl();
    };
}

// A table can't be printed without columns or height.
void sizeWhenTabular(RADOTable &report, std::vector<std::pair<QStringView, int>> sizes) {
    report[u"Forma"].OnChange = [&report, sizes](TField &form) {
        if (report.State() != TDataSetState::Edit || form.AsInteger() != tabularForm)
            return;
        for (const auto &[name, usual] : sizes)
            if (TField &size = report.FieldByName(name); size.AsInteger() == 0)
                size.SetAsInteger(usual);
    };
}

SqlParameters firstReport(int number, QStringView nameOfFirst) {
    return {{u"Nazwa"_s, u"%1.%2"_s.arg(QString::number(number), number == 1 ? nameOfFirst : u"")},
            {u"Pokazywac"_s, number == 1},
            {u"Forma"_s, 0},
            {u"Kolejnosc"_s, 0},
            {u"Il_kolumn"_s, 15}};
}

SqlParameters firstSummary(int number) {
    SqlParameters row = firstReport(number, u"Listy płac");
    row.insert(
        row.end(),
        {{u"Pomin_puste"_s, number == 1}, {u"Wg1"_s, true}, {u"Podzial"_s, u"1"}, {u"Wys_wiersza"_s, 3}});
    return row;
}

void listInEach(RADOTable &reports, RADOTable &items, int component, int bits) {
    reports.Reopen();
    items.Reopen();
    const QString isItem = u"[RODZAJ]=%1 AND [IDE]=:Component"_s.arg(componentItem);
    const auto rows = selectRows(
        databaseOf(reports),
        u"SELECT R.[X_I], (SELECT COUNT(*) FROM %1 WHERE [%2]=R.[X_I] AND %3) AS Listed "
        u"FROM %4 R ORDER BY R.[X_I]"_s.arg(items.TableName, items.DetailFields, isItem, reports.TableName),
        {{u"Component"_s, component}});
    bool changed = false;
    for (auto rest = quint32(bits); !rows->Eof(); rows->Next(), rest >>= 1) {
        const int report = rows->FieldByName(u"X_I").AsInteger();
        const bool wanted = rest & 1;
        if (wanted == (rows->FieldByName(u"Listed").AsInteger() > 0))
            continue;
        changed = true;
        if (wanted)
            insertRow(items,
                      {{items.DetailFields, report}, {u"RODZAJ"_s, componentItem}, {u"IDE"_s, component}});
        else
            changeRows(databaseOf(items),
                       u"DELETE FROM %1 WHERE [%2]=:Report AND %3"_s.arg(items.TableName, items.DetailFields,
                                                                         isItem),
                       {{u"Report"_s, report}, {u"Component"_s, component}});
    }
    if (changed)
        showChanges(items);
}

} // namespace

PayReports::PayReports() {
    bindSummaries();
    bindPayCards();
    bindCostStatements();
}

void PayReports::bindSummaries() {
    bindReport(*ZbiorowkaT, summaryScrolledMessage, summaryPostedMessage);
    limitToBits(*ZbiorowkaT, mostSummaries, u"zbiorówek");
    sizeWhenTabular(*ZbiorowkaT, {{u"Il_kolumn", 10}, {u"Wys_wiersza", 3}});
    ZbiorowkaT->AfterOpen = [this](TDataSet &) {
        PozZbiorT->Reopen();
        storeFirstRows(*ZbiorowkaT, firstSummaryCount, firstSummary);
    };
    ZbiorowkaT->AfterInsert = [this](TDataSet &) {
        ZbiorowkaT[u"Wg1"].SetAsBoolean(true);
        ZbiorowkaT[u"Wg2"].SetAsBoolean(false);
        ZbiorowkaT[u"Wg3"].SetAsBoolean(false);
        ZbiorowkaT[u"Podzial"].SetAsString(u"1"_s);
        ZbiorowkaT[u"Pomin_puste"].SetAsBoolean(true);
    };
    ZbiorowkaT->BeforePost = [this](TDataSet &) {
        if (ZbiorowkaT[u"Wg1"].AsBoolean() || ZbiorowkaT[u"Wg2"].AsBoolean() ||
            ZbiorowkaT[u"Wg3"].AsBoolean())
            return;
        ErrorMsg(u"Musi być wybrane któreś z pól \"Według\""_s);
        throw AbortException();
    };
}

void PayReports::bindPayCards() {
    bindReport(*WynagrodzeniaT, payCardScrolledMessage, payCardPostedMessage);
    limitToBits(*WynagrodzeniaT, mostPayCards, u"kartotek wynagrodzeń");
    sizeWhenTabular(*WynagrodzeniaT, {{u"Il_kolumn", 10}});
    WynagrodzeniaT->AfterOpen = [this](TDataSet &) {
        PozWynagrT->Reopen();
        storeFirstRows(*WynagrodzeniaT, mostPayCards,
                       [](int number) { return firstReport(number, u"Podstawowe"); });
    };
}

void PayReports::bindCostStatements() {
    bindReport(*ZestawieniaKosztoweT, costStatementScrolledMessage, costStatementPostedMessage);
    limitToBits(*ZestawieniaKosztoweT, mostCostStatements, u"zestawień");
    ZestawieniaKosztoweT->AfterOpen = [this](TDataSet &) { PozZestKosztT->Reopen(); };
    ZestawieniaKosztoweT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        ZestawieniaKosztoweT[u"Wg1"].SetAsBoolean(true);
        ZestawieniaKosztoweT[u"Inne"].SetAsInteger(0);
        ZestawieniaKosztoweT[u"Pomin_puste"].SetAsBoolean(true);
    }});
}

void PayReports::listInReports(const ComponentDefinition &component) {
    listInEach(*ZbiorowkaT, *PozZbiorT, component.X_I, component.Kod_WZB);
    listInEach(*WynagrodzeniaT, *PozWynagrT, component.X_I, component.Kod_WKW);
    listInEach(*ZestawieniaKosztoweT, *PozZestKosztT, component.X_I, component.Kod_WZK);
}
