#include "benefits/registers/courses.h"

Courses::Courses() {
    enum Type { course, school };
    const std::pair<RADOTable *, Type> tables[] = {
        {tblRodzKurs, course}, {tblKursy, course}, {tblRodzSzkola, school}, {tblSzkoly, school}};
    for (const auto &[table, type] : tables)
        table->OnNewRecord = [type](TDataSet &row) { row[u"X_Typ"].SetAsInteger(type); };
}
