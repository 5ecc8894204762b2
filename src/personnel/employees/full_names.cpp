#include "personnel/employees/full_names.h"

#include "foundation/sql_helpers.h"
#include "platform/dataset/dataset.h"

using namespace Qt::StringLiterals;

QString decodedFullName(const TDataSet &employees) {
    const auto decoded = [](const TField &name) {
        return DecodeFieldSQL(u"dbo."_s, name.FieldName, name.DisplayWidth());
    };
    return u"concat( (%1),' ',(%2) )"_s.arg(decoded(employees[u"Nazwisko"]), decoded(employees[u"Imie"]));
}
