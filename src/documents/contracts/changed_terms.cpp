// A change of an employment contract's terms, and the notice that offers new ones.

#include "documents/contracts/contract_components.h"
#include "documents/contracts/contract_document.h"
#include "documents/contracts/contract_wording.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/pay_rights.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

// "#UP_P_01Zadany#" and "#UP_P_01Wyliczony#" to 20: the pay of the terms before.
const std::vector<QString> &previousPayTags() {
    static const std::vector<QString> names = [] {
        std::vector<QString> all;
        for (int slot = 1; slot <= mostPayItems; ++slot)
            for (const QStringView value : {u"Zadany", u"Wyliczony"})
                all.push_back(u"#UP_P_%1%2#"_s.arg(slot, 2, 10, QChar(u'0')).arg(value));
        return all;
    }();
    return names;
}

std::vector<DocumentContent::Tag> tagsOfChange() {
    auto tags = contractTags({{u"#SkładnikiWynagrodzenia_2#"},
                              {u"#SkładnikiWynagrodzenia_3#"},
                              {u"#UP_P_Zawód#"},
                              {u"#UP_P_Stanowisko#"},
                              {u"#UP_P_Rodzaj_pracy#"},
                              {u"#UP_P_SkładnikiWynagrodzenia#"},
                              {u"#UP_P_Miejsce_wykonywania_pracy#"},
                              {u"#UP_P_Miejsce_wykonywania_pracy2#"},
                              {u"#UP_P_Miejsce_wykonywania_pracy3#"},
                              {u"#UP_P_Etat#"},
                              {u"#UP_P_Rodzaj_umowy#"},
                              {u"#UP_P_WymiarCzasuPracy#"},
                              {u"#UP_P_WymiarCzasuPracy_1#"},
                              {u"#UP_N_Etat#"},
                              {u"#NowyOkresUmowy#", u"Na jaki czas jest zawarta, jeżeli to się zmienia"}});
    for (const QString &name : previousPayTags())
        tags.push_back({name});
    return tags;
}

// "na czas określony do dnia 31-12-2026"
QString termOfContract() {
    const TDateTime end = PDM->UmPracaT[u"Data_zakonczenia_pracy"].AsDateTime();
    return end == 0 ? currentContractKind() : u"%1 do dnia %2"_s.arg(currentContractKind(), dateToStr(end));
}

void setPreviousPay(BuiltInDocument &document, const TDataSet &terms) {
    const bool isShown = maySeePayOf(terms);
    auto tag = previousPayTags().begin();
    for (int slot = 1; slot <= mostPayItems; ++slot) {
        const PayItem item = payItem(terms, slot);
        for (const TField *value : {&item.given, &item.computed})
            document.set(*tag++, isShown ? value->DisplayText() : QString());
    }
}

void setPreviousTerms(BuiltInDocument &document) {
    const RADOTable &terms = *PDM->UmPracaT;
    const QString work = asUserMaySee(terms[u"Rodzaj_pracy"]),
                  position = asUserMaySee(terms[u"Nazwa_stanowiska"]);
    document.set(u"#UP_P_Zawód#", work);
    document.set(u"#UP_P_Stanowisko#", position);
    document.set(u"#UP_P_Rodzaj_pracy#", TagText::markup(previousWorkText(work, position)));
    document.set(u"#UP_P_SkładnikiWynagrodzenia#", ListaSkladnikowUmowy());
    setPreviousPay(document, terms);
    document.set(u"#UP_P_Miejsce_wykonywania_pracy#", asUserMaySee(terms[u"Miejsce_wykonywania_pracy"]));
    document.set(u"#UP_P_Miejsce_wykonywania_pracy2#", asUserMaySee(terms[u"Miejsce_wykonywania_pracy2"]));
    document.set(u"#UP_P_Miejsce_wykonywania_pracy3#", asUserMaySee(terms[u"Miejsce_wykonywania_pracy3"]));
    document.set(u"#UP_P_Etat#", asUserMaySee(terms[u"Etat"]));
    document.set(u"#UP_P_Rodzaj_umowy#", terms[u"Rodzaj_umowy"].DisplayText());
    document.set(u"#UP_P_WymiarCzasuPracy#", PDM->WymiarCzasuPracy(0, 0, etoStandard, wcpUmowa, true));
    document.set(u"#UP_P_WymiarCzasuPracy_1#", PDM->WymiarCzasuPracy(0, 0, etoWords, wcpUmowa, true));
}

const DocumentContent::Registration changeOfTerms{{
    .document = 2,
    .tags = tagsOfChange(),
    .prepare = prepareContract,
    .fill =
        [](BuiltInDocument &document) {
            setContractTags(document);
            document.set(u"#SkładnikiWynagrodzenia_2#", ListaSkladnikowUmowy({.OnlyChanged = true}));
            document.set(u"#SkładnikiWynagrodzenia_3#", ListaSkladnikowUmowy({.UseDescription = true}));
            document.set(u"#UP_N_Etat#", asUserMaySee(PDM->UmPracaT[u"Etat"]));
            const QString term = termOfContract();
            readPreviousTerms([&] {
                setPreviousTerms(document);
                document.set(u"#NowyOkresUmowy#", term == termOfContract() ? QString() : term);
            });
        },
}};

const DocumentContent::Registration noticeOfTerms{{
    .document = 3,
    .tags = contractTags({{u"#DataPoOkresieWypowiedzenia#"}, {u"#DataPołowyOkresuWypowiedzenia#"}}),
    .prepare = prepareContract,
    .fill =
        [](BuiltInDocument &document) {
            setContractTags(document);
            const TDateTime end = PDM->UmPracaT[u"Data_konc_wypow_war"].AsDateTime();
            document.setDate(u"#DataPoOkresieWypowiedzenia#", end == 0 ? 0 : end + 1);
            document.setDate(u"#DataPołowyOkresuWypowiedzenia#",
                             end == 0 ? 0
                                      : PDM->GetHalfDataKoncowa(u"Okres_wypow_war", u"Data_konc_wypow_war"));
        },
}};

} // namespace
