// The termination of an employment contract.

#include "documents/contracts/contract_document.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView byAgreement = u"#PorozumienieStron#", withNotice = u"#ZWypowiedzeniem#",
                      withShortenedNotice = u"#ZeSkróconymWypowiedzeniem#",
                      withoutNotice = u"#BezWypowiedzenia#";

struct TerminationForm {
    QStringView title = {}, flag = {};
};

// Other ways than a dissolution have modes of their own, with the same numbers.
TerminationForm terminationForm(const TDataSet &contract) {
    constexpr int dissolution = 0;
    if (contract[u"Sposob_ustania_stos_pracy"].AsInteger() != dissolution)
        return {};
    switch (contract[u"Tryb_wypow_um"].AsInteger()) {
    case 0:
        return {u"ZA POROZUMIENIEM STRON", byAgreement};
    case 1:
        return contract[u"Skr_okres_wypow_um"].AsInteger() != 0
                   ? TerminationForm{u"Z ZASTOSOWANIEM SKRÓCONEGO OKRESU WYPOWIEDZENIA", withShortenedNotice}
                   : TerminationForm{u"ZA WYPOWIEDZENIEM", withNotice};
    case 2:
    case 3:
        return {u"BEZ WYPOWIEDZENIA", withoutNotice};
    default:
        return {};
    }
}

const DocumentContent::Registration termination{{
    .document = 4,
    .tags = contractTags({{withNotice, u"czy rozw. z zach. okresu wypow. (IF..ENDIF)"},
                          {withShortenedNotice, u"czy rozw. ze skórconym wypow. (IF..ENDIF)"},
                          {withoutNotice, u"czy rozw. bez zach. okresu wypow. (IF..ENDIF)"},
                          {byAgreement, u"czy rozw. za poroz. stron. (IF..ENDIF)"},
                          {u"#DniNaOdwołanie#"}}),
    .prepare = prepareContract,
    .fill =
        [](BuiltInDocument &document) {
            setContractTags(document);
            const TerminationForm form = terminationForm(*PDM->UmPracaT);
            document.set(u"#TytułDokumentu#",
                         form.title.isEmpty()
                             ? TagText()
                             : TagText::markup(u"ROZWIĄZANIE UMOWY O PRACĘ<br>%1"_s.arg(form.title)),
                         {});
            for (const QStringView flag : {byAgreement, withNotice, withShortenedNotice, withoutNotice})
                document.setFlag(flag, flag == form.flag);
            document.set(u"#DniNaOdwołanie#", u"21"_s);
        },
}};

} // namespace
