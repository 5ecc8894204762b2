// A penalty that the employer imposes, and what an employee consents to.

#include "benefits/benefits_module.h"
#include "documents/catalogue/built_in_document.h"
#include "documents/contracts/last_contract.h"
#include "documents/employment/place_of_work.h"
#include "documents/engine/html.h"
#include "documents/engine/open_tables.h"
#include "documents/engine/tag_modifiers.h"
#include "hr/administration_module.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

QString penaltyReason(const TField &reason) {
    const size_t code = size_t(reason.AsInteger()); // a negative one is past the end too
    return reason.IsNull() || code >= std::size(penaltyReasonsInGenitive)
               ? QString()
               : penaltyReasonsInGenitive[code].toString();
}

QString penaltyImposed(const TDataSet &penalty) {
    const TField &form = penalty[u"Rodzaj_Kary_Nagr"];
    if (form.IsNull())
        return {};
    switch (form.AsInteger()) {
    case reminder:
        return u"upomnienia"_s;
    case reprimand:
        return u"nagany"_s;
    case fine: {
        const TField &amount = penalty[u"Kwota"];
        return u"pieniężną w wysokości %1 zł"_s.arg(asUserMaySee(amount, currencyText(amount.AsCurrency())));
    }
    default:
        return {};
    }
}

void fillPenaltyNotice(BuiltInDocument &document) {
    const TDataSet &penalty = *BDM->NagrodyT;
    document.set(u"#PrzyczynaKary#", penaltyReason(penalty[u"Przyczyna_Kary"]));
    if (const QString description = asUserMaySee(penalty[u"Opis"]); !description.isEmpty())
        document.set(u"#OpisKary#", TagText::markup(u"polegającym na <b>%1</b>"_s.arg(html(description))));
    document.set(u"#RodzajKary#", penaltyImposed(penalty));
}

const DocumentContent::Registration penaltyNotice{{
    .document = 40,
    .tags = {{u"#PrzyczynaKary#"}, {u"#OpisKary#"}, {u"#RodzajKary#"}},
    .prepare = [](BuiltInDocument &) { openWithMasters(*BDM->NagrodyT); },
    .fill = fillPenaltyNotice,
    .around = withLastContract,
}};

const DocumentContent::Registration dataProcessingConsent{{.document = 154}};
const DocumentContent::Registration transferOfPayConsent{
    {.document = 135, .tags = withPlaceOfWork(), .fill = setPlaceOfWork}};
const DocumentContent::Registration cooperationAgreement{{
    .document = 158,
    .prepare = [](BuiltInDocument &) { goToEmployeeOf(*ZDM->UmowaWspolpracyT); },
}};

} // namespace
