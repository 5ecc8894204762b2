// An employee's declaration that he no longer pays into the capital plan, about the row on which
// "PRACOWNICZE PLANY KAPITAŁOWE" stands.

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/open_tables.h"
#include "documents/official_forms/form_values.h"
#include "documents/values/firm_owner.h"
#include "documents/values/identity_document.h"
#include "main/document_names.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

void fillResignation(BuiltInDocument &document) {
    openWithMasters({&*PDM->PracDaneT, &*PDM->PPKT});
    document.set(u"#TytułDokumentu#", PobierzNazwe(document.Ide), {});
    document.set(u"#Obcokrajowiec#", hasIdentityCard() ? u"0"_s : u"1"_s);
    setLackOfPesel(document, PDM->PracDaneT[u"PESEL"]);
    const auto owner = firmOwner();
    document.set(u"#F_Seria_i_numer_dokumentu#", owner ? owner->document : QString());
    const TDateTime declared = PDM->PPKT[u"Data_dekl"].AsDateTime();
    document.set(u"#DataRezygnacji#", declared == 0 ? QString() : formatDateTime(u"dd-mm-yyyy", declared));
}

const DocumentContent::Registration resignation{{
    .document = 75,
    .tags = {{u"#Obcokrajowiec#", u"Czy Polak czy obcokrajowiec"},
             {u"#F_Seria_i_numer_dokumentu#"},
             {u"#BrakPesel#"},
             {u"#DataRezygnacji#"}},
    .fill = fillResignation,
}};

} // namespace
