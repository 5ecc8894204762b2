// What an employee declares or asks for about the advances on his income tax.

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/open_tables.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"

namespace {

DocumentContent taxStatement(int document) {
    return {.document = document, .tags = {{u"#P_PESEL#"}, {u"#P_NIP#"}}, .fill = [](BuiltInDocument &page) {
                openWithMasters(*PDM->PracDaneT);
                // Without a PESEL the page shows the tax number.
                page.set(u"#P_PESEL#", asUserMaySee(PDM->PracDaneT[u"PESEL"]), {});
                page.set(u"#P_NIP#", asUserMaySee(PDM->PracDaneT[u"NIP"]), {});
            }};
}

const DocumentContent::Registration incomeExemption{taxStatement(165)};
const DocumentContent::Registration noAdvancesOnContracts{taxStatement(166)};
const DocumentContent::Registration noMiddleClassRelief{taxStatement(167)};

} // namespace
