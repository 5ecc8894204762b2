// The contract of a temporary work agency.

#include "documents/contracts/contract_document.h"
#include "documents/engine/html.h"
#include "documents/engine/open_tables.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

// The tasks of the position, a line each.
QString duties(int position) {
    const TableWalk positions(*BDM->StanowiskaT, {.detailsFollow = true});
    if (!BDM->StanowiskaT->Locate(u"X_I"_s, position))
        return {};
    const TableWalk tasks(*BDM->OpisStanowiskaT);
    QString lines;
    for (BDM->OpisStanowiskaT->First(); !BDM->OpisStanowiskaT->Eof(); BDM->OpisStanowiskaT->Next())
        lines += u" - %1<br>"_s.arg(html(BDM->OpisStanowiskaT[u"Zadanie"].AsString()));
    return lines;
}

const DocumentContent::Registration temporaryWorkContract{{
    .document = 7,
    .tags = contractTags({{fullTime}, {u"#ZakresObowiązków#"}, {printPesel}}),
    .prepare =
        [](BuiltInDocument &document) {
            prepareContract(document);
            openWithMasters(*BDM->OpisStanowiskaT);
            BDM->StanowiskaT->Locate(u"X_I"_s, PDM->UmPracaT[u"X_IStanowiska"].AsInteger());
        },
    .fill =
        [](BuiltInDocument &document) {
            setContractTags(document);
            setFullTime(document);
            document.set(u"#HTMLTitle#", {}, {});
            document.set(u"#TytułDokumentu#", u"Umowa o pracę tymczasową"_s);
            document.set(u"#ZakresObowiązków#",
                         TagText::markup(duties(PDM->UmPracaT[u"X_IStanowiska"].AsInteger())));
        },
}};

} // namespace
