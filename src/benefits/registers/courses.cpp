#include "benefits/registers/courses.h"

#include "personnel/personnel_module.h"

Courses::Courses() {
    enum Type { course, school };
    const std::pair<RADOTable *, Type> tables[] = {
        {tblRodzKurs, course}, {tblKursy, course}, {tblRodzSzkola, school}, {tblSzkoly, school}};
    for (const auto &[table, type] : tables)
        table->OnNewRecord = [type](TDataSet &row) { row[u"X_Typ"].SetAsInteger(type); };
    // An education that is given up takes them along. A move would give it up while it has not changed.
    for (RADOTable *list : {&*tblKursy, &*tblSzkoly})
        list->AfterInsert = list->AfterEdit = [](TDataSet &) {
            if (const auto &education = PDM->WyksztalcenieT; education->Editing())
                education[u"Okres_do_urlopu"].SetValue(education[u"Okres_do_urlopu"].Value());
        };
}
