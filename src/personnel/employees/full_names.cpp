#include "personnel/employees/full_names.h"

#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "platform/dataset/dataset.h"

using namespace Qt::StringLiterals;

QString decodedFullName(const TDataSet &employees) {
    if (!sqlDialect().can.serverObjects) // the field that reads it decodes both
        return u"ISNULL([Nazwisko],'')+' '+ISNULL([Imie],'')"_s;
    const auto decoded = [](const TField &name) {
        return DecodeFieldSQL(u"dbo."_s, name.FieldName, name.DisplayWidth());
    };
    return u"concat( (%1),' ',(%2) )"_s.arg(decoded(employees[u"Nazwisko"]), decoded(employees[u"Imie"]));
}
