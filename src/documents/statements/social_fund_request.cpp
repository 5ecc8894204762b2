// An employee's request for a benefit from the social fund, about the row on which "EWIDENCJA ZFŚS" stands.

#include "documents/catalogue/built_in_document.h"
#include "documents/catalogue/template_body.h"
#include "documents/engine/html.h"
#include "documents/engine/open_tables.h"
#include "documents/values/code_word.h"
#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int socialFundRequest = 163;
constexpr int familyMembers = 5;

// Where the employee works: the tag, and the column of "AKTUALNE ZATRUDNIENIE".
constexpr struct {
    QStringView tag, column;
} units[] = {{u"#P_Oddzial#", u"Oddzial"},
             {u"#P_Dzial#", u"Dzial"},
             {u"#P_Zespol#", u"Zespol"},
             {u"#P_Stanowisko#", u"Stanowisko"}};

QString memberTag(QStringView what, int member) { return u"#%1%2#"_s.arg(what).arg(member); }

std::vector<DocumentContent::Tag> requestTags() {
    static QStringList names; // the tags point to them
    for (int member = 1; member <= familyMembers; ++member)
        for (const QStringView what : {u"Imie", u"Nazwisko", u"DataUrodzenia", u"Pokrewienstwo"})
            names += memberTag(what, member);
    std::vector<DocumentContent::Tag> tags = {{u"#RodzajSwiadczenia#"},
                                              {u"#OpisSwiadczenia#"},
                                              {u"#DataWnioskuZFSS#"},
                                              {u"#CzyDochody#"},
                                              {u"#CzyRodzina#"}};
    for (const auto &unit : units)
        tags.push_back({unit.tag});
    for (const QString &name : names)
        tags.push_back({name});
    return tags;
}

// Without the number that the insurer gives it: "30 - matka" is " matka".
QString kinshipInWords(const QString &kinship) {
    constexpr int numberAndDash = 4;
    return kinship == u"brak" ? kinship : kinship.sliced(std::min<qsizetype>(numberAndDash, kinship.size()));
}

struct FamilyMember {
    QString givenName, surname, kinship;
    TDateTime born = 0;
};
FamilyMember familyMember(RADOTable &family, int ide) {
    if (ide < 1 || !family.Locate(u"X_I"_s, ide))
        return {};
    return {.givenName = family[u"Imie"].AsString().trimmed(),
            .surname = family[u"Nazwisko"].AsString().trimmed(),
            .kinship = kinshipInWords(codeWord(family[u"Rodzaj"])),
            .born = family[u"Data_urodzenia"].AsDateTime()};
}

void fillFamily(BuiltInDocument &document, const TDataSet &request) {
    const TableWalk walk(*PDM->DzieciT);
    for (int number = 1; number <= familyMembers; ++number) {
        const FamilyMember member =
            familyMember(*PDM->DzieciT, request.FieldByName(u"X_ICr%1"_s.arg(number)).AsInteger());
        document.set(memberTag(u"Imie", number), member.givenName);
        document.set(memberTag(u"Nazwisko", number), member.surname);
        document.setDate(memberTag(u"DataUrodzenia", number), member.born);
        document.set(memberTag(u"Pokrewienstwo", number), member.kinship);
    }
}

void fillRequest(BuiltInDocument &document) {
    RADOTable &request = *BDM->Kart_swiadczeniaT;
    openWithMasters(request);
    document.set(u"#RodzajSwiadczenia#", request[u"NAZWA"].AsString().trimmed());
    document.set(
        u"#OpisSwiadczenia#",
        TagText::markup(html(request[u"Opis"].AsString()).replace(u"<br>"_s, u"<br>&nbsp;&nbsp;&nbsp;"_s)));
    document.setDate(u"#DataWnioskuZFSS#", request[u"DATA_WPLYWU"].AsDateTime());
    document.set(u"#CzyDochody#", MyLib::BoolToStr(request[u"CzyDochody"].AsBoolean()));
    document.set(u"#CzyRodzina#", MyLib::BoolToStr(request[u"CzyRodzina"].AsBoolean()));
    for (const auto &unit : units)
        document.set(unit.tag, PDM->ZatrT->FieldByName(unit.column).AsString());
    fillFamily(document, request);
}

// Only some firms have branches and teams.
QStringList requestBody() {
    QStringList lines = templateBody(socialFundRequest);
    if (!MainVar::mainExDzial)
        lines.removeIf([](const QString &line) {
            return line.contains(u"#P_Oddzial#") || line.contains(u"#P_Zespol#");
        });
    return lines;
}

const DocumentContent::Registration request{{
    .document = socialFundRequest,
    .tags = requestTags(),
    .fill = fillRequest,
    .body = requestBody,
}};

} // namespace
