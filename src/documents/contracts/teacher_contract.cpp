// The contract with a teacher.

#include "documents/contracts/contract_components.h"
#include "documents/contracts/contract_document.h"
#include "documents/contracts/contract_wording.h"
#include "documents/engine/tag_modifiers.h"
#include "personnel/contracts/pay_rights.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

QString titleByGrade(int grade) { // Stopien_awansu_zawodowego
    constexpr int appointed = 2, certified = 3;
    return grade < appointed    ? u"UMOWA O PRACĘ Z NAUCZYCIELEM"_s
           : grade == appointed ? u"NAWIĄZANIE STOSUNKU PRACY Z NAUCZYCIELEM MIANOWANYM"_s
           : grade == certified ? u"NAWIĄZANIE STOSUNKU PRACY Z NAUCZYCIELEM DYPLOMOWANYM"_s
                                : QString();
}

TagText basicPay(const TDataSet &contract) {
    if (!maySeePayOf(contract))
        return {};
    const auto items = payItemsOfContract();
    const auto basic = std::ranges::find_if(items, [](const ContractPayItem &item) {
        return item.component && item.component->Kod_RSK == ComponentKind::basicPay;
    });
    return basic == items.end()
               ? TagText::markup(u"<b>BŁĄD: nieznaleziono odpowiedniego składnika wynagrodzenia</b> "_s)
               : TagText(currencyText(basic->computed));
}

const DocumentContent::Registration teacherContract{{
    .document = 5,
    .tags = contractTags({{fullTime, u"czy pełny wymiar czasu pracy (IF..ENDIF)"},
                          {u"#RokSzkolny#"},
                          {u"#WynagrodzenieZasadnicze#"},
                          {u"#DodatekZaWysługęLat#"},
                          {u"#StażPracy#"},
                          {printPesel}}),
    .prepare = prepareContract,
    .fill =
        [](BuiltInDocument &document) {
            const RADOTable &contract = *PDM->UmPracaT;
            const TDateTime start = contract[u"Data_rozpoczecia_pracy"].AsDateTime();
            setContractTags(document);
            setFullTime(document);
            document.set(u"#TytułDokumentu#",
                         titleByGrade(contract[u"Stopien_awansu_zawodowego"].AsInteger()), {});
            document.set(u"#RokSzkolny#", schoolYear(start));
            document.set(u"#WynagrodzenieZasadnicze#", basicPay(contract));
            const auto seniority = PDM->seniorityOn(start);
            const int years = seniority ? seniority->Okres[stazStaz].Year : 0;
            document.set(u"#StażPracy#", QString::number(years));
            document.set(u"#DodatekZaWysługęLat#", QString::number(seniorityAllowance(years)));
        },
}};

} // namespace
