// What the firm holds of an employee, who entered it, and by which letters others got or gave his data.

#include "documents/catalogue/built_in_document.h"
#include "documents/catalogue/template_body.h"
#include "documents/data_protection/data_letters.h"
#include "documents/engine/open_tables.h"
#include "documents/shared_tags.h"
#include "hr/administration_module.h"
#include "hr/data_protection/consent_codes.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/description/table_data.h"
#include "tables/table_walk.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int personalDataInformation = 45;

// --- The rows of addresses

// Of the registered address, the residence and that for letters, as the labels of their columns begin.
constexpr QStringView addressKinds[] = {u"M", u"Z", u"K"};

QStringList addressRows() {
    QStringList rows;
    const auto columns = tables::columnsOf(*tables::findTable(u"ADRES"));
    for (const tables::Field &column : columns) {
        if (!column.label.startsWith(u"M "))
            continue;
        const QStringView name = column.label.sliced(1);
        QString row = u"<tr><td width=25%>#SON#%1#SOF#</td>"_s.arg(name.trimmed());
        for (const QStringView kind : addressKinds) {
            const QString label = kind.toString() + name.toString();
            const bool exists = std::ranges::find(columns, label, &tables::Field::label) != columns.end();
            row += u"<td width=25%>%1</td>"_s.arg(exists ? commonTagName(ctAdres, label) : QString());
        }
        rows += row + u"</tr>"_s;
    }
    return rows;
}

QStringList informationBody() {
    const QStringList lines = templateBody(personalDataInformation);
    const qsizetype place = lines.indexOf(u"<!-- adresy -->");
    return lines.first(place) + addressRows() + lines.sliced(place + 1);
}

// --- The values

DataStamp stampOf(const TDataSet &record, const QString &column) {
    return {DM->GetUserField(gfUserName, record.FieldByName(column).AsInteger()),
            record.FieldByName(column + u"DataCzas"_s).AsDateTime()};
}
DataStamp enteredBy(const TDataSet &record) { return stampOf(record, u"X_F7"_s); }
DataStamp changedBy(const TDataSet &record) { return stampOf(record, u"X_F6"_s); }

void setStamps(BuiltInDocument &document, QStringView section, const TDataSet &record) {
    const auto set = [&](QStringView which, const DataStamp &stamp) {
        document.set(u"#%1Uzytkownik%2#"_s.arg(section, which), stamp.user);
        document.set(u"#%1Data%2#"_s.arg(section, which),
                     stamp.moment > 0 ? dateTimeToStr(stamp.moment) : QString());
    };
    set(u"PW", enteredBy(record));
    set(u"OM", changedBy(record));
}

std::vector<DataLetter> lettersOf(int kind) {
    RADOTable &letter = *BDM->RodoDokumentyT;
    std::vector<DataLetter> letters;
    for (letter.First(); !letter.Eof(); letter.Next())
        if (const TField &status = letter[u"Status"]; !status.IsNull() && status.AsInteger() == kind)
            letters.push_back({.title = letter[u"NazwaPisma"].AsString(),
                               .party = letter[u"Podmiot"].AsString(),
                               .date = letter[u"Data"].AsDateTime(),
                               .isAgreedTo = letter[u"Zgoda"].AsBoolean(),
                               .entered = enteredBy(letter),
                               .changed = changedBy(letter)});
    return letters;
}

void fillInformation(BuiltInDocument &document) {
    document.set(u"#HTMLTitle#", u"Informacja o udostępnianiu danych osobowych pracownika"_s, {});
    setStamps(document, u"A", *PDM->PracDaneT);
    setStamps(document, u"B", *PDM->AdresT);
    const TableWalk walk(*BDM->RodoDokumentyT);
    document.set(
        u"#Udostępnienia#",
        TagText::markup(letterRows(lettersOf(dataPassedOn), u"Nazwa podmiotu, któremu udostępniono dane")));
    document.set(u"#Zebrania#", TagText::markup(letterRows(lettersOf(dataCollected),
                                                           u"Nazwa podmiotu, od którego zebrano dane")));
}

const DocumentContent::Registration information{{
    .document = personalDataInformation,
    .tags = {{u"#ADataPW#"},
             {u"#ADataOM#"},
             {u"#AUzytkownikPW#"},
             {u"#AUzytkownikOM#"},
             {u"#BDataPW#"},
             {u"#BDataOM#"},
             {u"#BUzytkownikPW#"},
             {u"#BUzytkownikOM#"},
             {u"#Udostępnienia#", u"Pisma, którymi udostępniono dane"},
             {u"#Zebrania#", u"Pisma, którymi zebrano dane"}},
    .prepare =
        [](BuiltInDocument &) {
            openWithMasters({&*PDM->PracDaneT, &*PDM->AdresT, &*BDM->RodoDokumentyT});
        },
    .fill = fillInformation,
    .body = informationBody,
}};

} // namespace
