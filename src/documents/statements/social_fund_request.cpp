// An employee's request for a benefit from the social fund, about the row on which "EWIDENCJA ZFŚS" stands.

#include "documents/catalogue/template_body.h"
#include "documents/employment/place_of_work.h"
#include "documents/engine/html.h"
#include "documents/engine/open_tables.h"
#include "documents/values/code_word.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int socialFundRequest = 163;
constexpr int familyMembers = 5;

QString memberTag(QStringView what, int member) { return u"#%1%2#"_s.arg(what).arg(member); }

std::vector<DocumentContent::Tag> requestTags() {
    static QStringList names; // the tags point to them
    for (int member = 1; member <= familyMembers; ++member)
        for (const QStringView what : {u"Imie", u"Nazwisko", u"DataUrodzenia", u"Pokrewienstwo"})
            names += memberTag(what, member);
    std::vector<DocumentContent::Tag> tags = withPlaceOfWork({{u"#RodzajSwiadczenia#"},
                                                              {u"#OpisSwiadczenia#"},
                                                              {u"#DataWnioskuZFSS#"},
                                                              {u"#CzyDochody#"},
                                                              {u"#CzyRodzina#"}});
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
    return {.givenName = asUserMaySee(family[u"Imie"]).trimmed(),
            .surname = asUserMaySee(family[u"Nazwisko"]).trimmed(),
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
    document.set(u"#RodzajSwiadczenia#", asUserMaySee(request[u"NAZWA"]).trimmed());
    document.set(u"#OpisSwiadczenia#",
                 TagText::markup(
                     html(asUserMaySee(request[u"Opis"])).replace(u"<br>"_s, u"<br>&nbsp;&nbsp;&nbsp;"_s)));
    document.setDate(u"#DataWnioskuZFSS#", request[u"DATA_WPLYWU"].AsDateTime());
    document.setFlag(u"#CzyDochody#", request[u"CzyDochody"].AsBoolean());
    document.setFlag(u"#CzyRodzina#", request[u"CzyRodzina"].AsBoolean());
    setPlaceOfWork(document);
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
