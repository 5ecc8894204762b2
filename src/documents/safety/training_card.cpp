// The card of the first safety training, about the course on which "KURSY BHP" stands.

#include "documents/catalogue/built_in_document.h"
#include "documents/contracts/last_contract.h"
#include "personnel/personnel_module.h"

namespace {

// Whether the instruction at the workplace was on other days than the course. Without both dates it wasn't.
bool hadOtherDays(TDateTime from, TDateTime to, TDateTime course) {
    return from != 0 && to != 0 && (dateOf(from) != dateOf(course) || dateOf(to) != dateOf(course));
}

const DocumentContent::Registration trainingCard{{
    .document = 55,
    .tags =
        {
            {u"#BHP_Rozne_daty#", u"Różne daty"},
            {u"#BHP_Instruktaz_od#", u"Instruktaż od"},
            {u"#BHP_Instruktaz_do#", u"Instruktaż do"},
        },
    .fill =
        [](BuiltInDocument &document) {
            const TDataSet &course = *PDM->KursyBHPT;
            const TDateTime from = course[u"Instr_stan_od"].AsDateTime(),
                            to = course[u"Instr_stan_do"].AsDateTime();
            document.setDate(u"#BHP_Instruktaz_od#", from);
            document.setDate(u"#BHP_Instruktaz_do#", to);
            document.setFlag(u"#BHP_Rozne_daty#", hadOtherDays(from, to, course[u"Data_kursu"].AsDateTime()));
        },
    .around = withLastApprovedContract,
}};

} // namespace
