// Papers about "EWIDENCJA WYPOSAŻENIA": what an employee was issued, and what he gets for items that he uses
// longer or instead of which he is paid.

#include "documents/catalogue/built_in_document.h"
#include "documents/contracts/last_contract.h"
#include "documents/engine/open_tables.h"
#include "documents/engine/tag_modifiers.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "hr/administration_module.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"
#include "tables/host_rows.h"
#include "tables/row_by_key.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView positionTag = u"#Stanowisko#", totalTag = u"#Razem#";

// --- One issue

// By the last contract that was in force on the day; without a day by the last one.
QString positionOn(TDateTime day) {
    const DetailRows contracts(*PDM->UmPracaT, u"OkresOd, X_I"_s);
    const auto *contract = contracts.last([day](const DetailRows::Row &row) {
        return row[u"Status"].toInt() == statusApproved &&
               CommonPeriods(row[u"OkresOd"].toDateTime(), row[u"OkresDo"].toDateTime(), day, day);
    });
    if (!contract)
        return {};
    return valueByKey(u"SELECT [Nazwa] FROM STANOW WITH (NOLOCK)"_s, (*contract)[u"X_IStanowiska"])
        .toString();
}

QString price(const TField &amount) {
    const Money value = amount.AsCurrency();
    return value == Money() ? QString() : asUserMaySee(amount, currencyText(value)) + u" zł"_s;
}

QString features(const TDataSet &issue) {
    QString text = asUserMaySee(issue[u"WarCechy1"]);
    for (const TField *feature : {&issue[u"WarCechy2"], &issue[u"WarCechy3"]})
        if (const QString value = asUserMaySee(*feature); !value.isEmpty())
            text += u", "_s + value;
    return text;
}

void fillIssueNote(BuiltInDocument &document) {
    const TDataSet &issue = *BDM->KartotekaT;
    if (issue[u"Wyposazenie"].IsNull())
        Lib::RaiseException(u"Nieznane wyposażenie"_s);
    document.set(u"#RodzajWypos#", asUserMaySee(issue[u"Wyposazenie"]));
    document.set(u"#Ilosc#", asUserMaySee(issue[u"Ilosc"]));
    document.set(u"#Uwagi#", asUserMaySee(issue[u"Uwagi"]));
    document.set(u"#Cena#", price(issue[u"Cena"]));
    document.set(u"#Wartosc#", price(issue[u"Wartosc"]));
    document.set(positionTag, positionOn(issue[u"Data_wydania"].AsDateTime()));
    document.set(u"#Jednostka#", issue[u"Jednostka"].DisplayText());
    document.set(u"#WarCechy#", features(issue));
}

const DocumentContent::Registration issueNote{{
    .document = 32,
    .tags = {{u"#DataWystawienia#"},
             {u"#RodzajWypos#"},
             {positionTag},
             {u"#Jednostka#"},
             {u"#Ilosc#"},
             {u"#Cena#"},
             {u"#Wartosc#"},
             {u"#Uwagi#"},
             {u"#WarCechy#"}},
    .prepare =
        [](BuiltInDocument &) {
            RADOTable &issue = *BDM->KartotekaT;
            openWithMasters(issue);
            if (!issue[u"X_IWyposazenia"].IsNull())
                refuseUnsavedRow(issue); // only then it shows the item's name
        },
    .fill = fillIssueNote,
}};

// --- The whole card

void setCurrentPosition(BuiltInDocument &document) {
    document.set(positionTag, asUserMaySee(PDM->UmPracaT[u"Stanowisko"]));
}

// Of the rows that the paper's loop prints, so behind a host's filter too.
Money totalToPay() {
    RADOTable &records = *BDM->KartotekaT;
    const TableWalk walk(records);
    Money total;
    for (records.First(); !records.Eof(); records.Next())
        total += records[u"Wartosc_razem"].AsCurrency();
    return total;
}

void fillEquivalents(BuiltInDocument &document) {
    setCurrentPosition(document);
    openWithMasters(*BDM->KartotekaT);
    document.set(totalTag, asUserMaySee(BDM->KartotekaT[u"Wartosc_razem"], currencyText(totalToPay())));
}

const DocumentContent::Registration jointIssueNote{{
    .document = 54,
    .tags = {{positionTag}},
    .fill = setCurrentPosition,
    .around = withLastApprovedContract,
}};
DocumentContent equivalents(int document) {
    return {.document = document,
            .tags = {{positionTag}, {totalTag}},
            .fill = fillEquivalents,
            .around = withLastApprovedContract};
}
const DocumentContent::Registration equivalentInMoney{equivalents(131)};
const DocumentContent::Registration longerUse{equivalents(132)};

} // namespace
