// Contracts of mandate, their annexes, and contracts for a specific work. What they print are common tags.

#include "documents/catalogue/built_in_document.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView instalmentCount = u"#IlośćRat#";

void setInstalmentCount(BuiltInDocument &document, RADOTable &instalments) {
    document.set(instalmentCount, QString::number(DetailRows(instalments, u"X_I"_s).size()));
}

const DocumentContent::Registration mandate{{
    .document = 11,
    .tags = {{instalmentCount}, {printPesel}},
    .prepare = [](BuiltInDocument &) { goToEmployeeOf(*PDM->UmZlecT); },
    .fill = [](BuiltInDocument &document) { setInstalmentCount(document, *PDM->RatyUmT); },
}};
const DocumentContent::Registration annex{{
    .document = 56,
    .tags = {{printPesel}},
    .prepare = [](BuiltInDocument &) { goToEmployeeOf(*PDM->UmZlecT); },
}};
const DocumentContent::Registration specificWork{{
    .document = 13,
    .tags = {{instalmentCount}, {printPesel}},
    .prepare = [](BuiltInDocument &) { goToEmployeeOf(*PDM->UmDzieloT); },
    .fill = [](BuiltInDocument &document) { setInstalmentCount(document, *PDM->RatyUmDzT); },
}};

} // namespace
